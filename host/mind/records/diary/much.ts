import { AMOUNT, NUMBER, numberOf } from '../../sentence/numbers'

/** As the forms write them; what is counted has a word of its own only where it's a medicine. */
const units: Record<string, string> = { g: 'g', 克: 'g', ml: 'ml', 毫升: 'ml' }

const large: Record<string, [many: number, as: string]> = {
  升: [1000, 'ml'],
  公斤: [1000, 'g'],
  千克: [1000, 'g'],
  kg: [1000, 'g'],
  斤: [500, 'g'],
  两: [50, 'g'],
}

/** "三顿每顿20克" is 60 grams, and "四管，一管5毫升" 20 millilitres. */
const EACH = new RegExp(
  `(${NUMBER})(顿|餐|次|个|份|碗|管|针|支|包).*?[每一]\\2\\s*(${NUMBER})\\s*(g|克|ml|毫升|[罐包根碗])`,
  'i',
)
/** Nobody knows how much these are. */
const VAGUE =
  /口(?=\s|$)|(?<!十)[两二三四五六七八][三四五六七八九](?=[只个颗粒根片条包勺百十])|不到|[大小多]半|半[多来]/
/** "三颗" and "两勺" are portions, but small ones. */
const PIECES = /[颗粒勺把块片撮口]$/

interface Amount {
  /** -1 where nobody said. */
  quantity: number
  unit: string
}

/** "80" leaves out what everybody takes for granted. */
function amountIn(said: string, usual = ''): Amount {
  // "俩鸡心"
  const text = said
    .replace(/^俩小?$/, '两个')
    .replace(/^仨$/, '三个')
    // "喝水大概两百"
    .replace(/^(?:大概|差不多|大约|估计)(?:[是有])?/, '')
    // "一个85克的罐头"
    .replace(/^[一1][个罐包盒袋](?=\d+(?:克|g))/i, '')
  const [each = '', times, , much, measure] = EACH.exec(text) ?? []
  if (each) return { quantity: numberOf(times!) * numberOf(much!), unit: units[measure!.toLowerCase()] ?? measure! }
  const [whole = '', number, unit = ''] = (!VAGUE.test(text) && AMOUNT.exec(text)) || []
  // "一罐半"
  const half = number !== '半' && text.slice(text.indexOf(whole) + whole.length).startsWith('半') ? 0.5 : 0
  const [many, as] = large[unit.toLowerCase()] ?? []
  if (many) return { quantity: (numberOf(number!) + half) * many, unit: as! }
  if (number) return { quantity: numberOf(number) + half, unit: units[unit.toLowerCase()] ?? unit }
  const [bare] = /^(?:\d+(?:\.\d+)?|[一二两三四五六七八九十百]{2,})$/.exec(text) ?? []
  // "掺了四分之一" is no quarter of a gram.
  return usual && bare && numberOf(bare) >= 1 ? { quantity: numberOf(bare), unit: usual } : { quantity: -1, unit: '' }
}

/** What each of several had of an amount. */
export function partOf(said: string, among: number) {
  const { quantity, unit } = amountIn(said)
  return quantity > 0 ? `${Number((quantity / among).toPrecision(3))}${unit}` : undefined
}

const MUCH =
  /^多|[贼真太老挺可]能喝|不老少|老多了|贼多|可多|很多|好多|[挺蛮太老]多|特别多|非常多|比.{1,6}多|[吃喝给喂倒]多(?!少)|多了点|大量|(?<!没有?)不少|一大[碗盘罐袋]|一整(?![天晚夜根条颗片支])/
const LITTLE =
  /^少|(?:特别|[很好真])少|^点|一点|少量|没[几多][颗粒口少]|(?<!十)[几一两三四五]小?[口啖](?![气闷吞])|[几一两]下|小[把撮块勺口碗]|(?<![大多个只罐盒包袋碗勺根条片升])半(?![斤升])|[没不]怎么|[没不]咋|没太|不太|没动|几乎没|不到|少许|少得|(?<!差)不多|[吃喝]得?少/
/** "剩了一点点" was a full meal but for that. */
const CRUMBS = '(?:没[几多][颗粒口少]|不多|一?点|[几一两][小]?[粒颗口]|一?个?碗?底|一丢|一丁)'
/** What was left over was no full meal. */
const LEFT = new RegExp(
  String.raw`(?:胃口|食欲)[^，]{0,2}(?:差|不好|不振|不佳)|[只就]舔|[只就光]喝了?点?汤|[舔闻]了[舔闻](?![我手嘴碗盘爪])|没吃[完光]|碗里还有|舔了点|有点少|比.{1,6}少|[吃喝]得(?:很|有点|比较)?少|平时的?(?:一半|[一二三四五六七]成)|(?:没怎么|没咋)(?!动[弹就]|睡|玩|叫|理|精神)|[好很]少|(?<![没不未无][^，,]{0,3})剩(?![饭菜下的]|了?${CRUMBS})|(?<!十|剩了?)[几一两三四五]小?口(?!气|闷|吞|[都也]?没)`,
)

/** What "少量" or "大量" says as well. */
const PLAIN =
  /^(?:[吃喝只就也还倒]*(?:了|得)?(?:一?点[点儿]?|少量|少许|很少|不多|没怎么|没咋|没太|很多|好多|挺多|蛮多|不少|特别多|非常多|多|少|适量|正常))$/

export interface Much extends Amount {
  /** "少量", "适中" or "大量". */
  rough: string
  /** What was said and is neither a number nor such a word. */
  rest: string
}

/** How much it was, by all that was said of it: "喝水好少，大概20毫升" tells both. */
export function muchOf(said: readonly string[], remark: string, usual = ''): Much {
  // "吃了根猫条"
  const amounts = [...new Set(said)].map(each => each.replace(/^(?=[根条包勺块颗粒片罐碗袋盒支滴把口]$)/, '一'))
  // "两顿都是40" tells how much each time.
  // "喝了好几次，加起来大概一百五": so does that how much it was.
  const isCounted = amounts.some(each => /^\d{2,}$|[十百]/.test(each) && !each.endsWith('次'))
  const told = amounts.filter(each => !/[顿餐]$/.test(each) && !(isCounted && /^[好几两三四五六\d]+次$/.test(each)))
  // "一勺，大概三十克": what is measured says more.
  const measured = told.filter(each => /(?:克|g|毫升|ml)$/i.test(each))
  const all = amounts.join(' ')
  const much = EACH.test(all) ? all : (measured.length ? measured : told.length ? told : amounts).join(' ')
  const { quantity, unit } = amountIn(much, usual)
  const rough = told.filter(each => !measured.includes(each)).join(' ') || much
  return {
    quantity,
    unit,
    rough:
      MUCH.test(rough + remark) && !/剩|还有/.test(rough + remark)
        ? '大量'
        : // "年糕没怎么吃，剩下的布丁吃了"
          (LITTLE.test(rough) && !/^剩下的(?:$|，)/.test(remark)) || LEFT.test(remark) || (quantity > 0 && quantity < 1)
          ? '少量'
          : '适中',
    // "两顿，每顿40克" are two meals.
    rest:
      numberOf(EACH.exec(all)?.[1] ?? '1') > 1
        ? amounts.join('，')
        : (quantity < 0 && !PLAIN.test(much)) || (measured.length ? [much] : told).some(each => PIECES.test(each))
          ? much
          : '',
  }
}

const COUNT = new RegExp(`^(${NUMBER})(.*)$`)
/** "每只三颗，小黑多抢了一颗" makes four, and "每只40克，布丁少给了10克" 30. */
export function sumOf(had: string[], rest: string[], isLess = false) {
  const [one, other] = [had, rest].map(amounts => COUNT.exec(amounts.join('，')))
  const much = other && numberOf(other[1]!) * (isLess ? -1 : 1)
  return one && much && one[2] === other[2]
    ? `${Number((numberOf(one[1]!) + much).toFixed(3))}${one[2]}`
    : [...had, ...rest].join(isLess ? '，少' : '，多')
}

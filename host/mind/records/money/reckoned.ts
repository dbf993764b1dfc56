import { NUMBER, numberOf } from '../../sentence/numbers'
import type { Named } from '../../sentence/pets'
import { MEASURE, PIECE } from '../prices'
import { thingsIn } from './goods'

const N = String.raw`(\d+(?:\.\d+)?)(?:元|块)?`
const SUM = String.raw`(\d+(?:\.\d+)?|[一二两三四五六七八九]?[十百千][一二三四五六七八九十百]*)`
const OFF = String.raw`(?:打?了?([一二三四五六七八九]{1,2}|\d(?:\.\d)?)折|(?<!第二.?)(?:打?对折|半价))`
const cut = (price: string, tenths = '五') => {
  const many = numberOf(tenths.length > 1 && !tenths.includes('.') ? Array.from(tenths, numberOf).join('.') : tenths)
  return `${Math.round(numberOf(price) * many * 10) / 100}元`
}
const sumOf = (one: string, more: string) =>
  String(Math.round((Number(one) + (Number(more) || numberOf(more))) * 100) / 100)
const LISTED = /^(.*?)([^，,。；;\d]{2,}?)分别(?:是|花了?)?\s*(\d[\d.元块、和跟，,\s]*\d)(?:元|块)?$/
/** "粮12号、砂15号买的，一个200一个45" */
const ONE_BY_ONE = new RegExp(
  `^(.*?)((?:[^，,。；;、和跟]+[、和跟])+[^，,。；;、和跟]+)[，,\\s]+((?:[一1][个样种只包袋]${SUM}(?:元|块)?[，,\\s]*){2,})$`,
)
/** "猫砂 猫粮分别是40 200" tells each with its price, and so does "布丁和小黑洗澡分别是90和100". */
function paired(text: string, pets: readonly Named[]) {
  const [, before = '', said = '', prices = ''] = LISTED.exec(text) ?? ONE_BY_ONE.exec(text) ?? []
  const sums = [...prices.matchAll(new RegExp(SUM, 'g'))].map(([sum]) => numberOf(sum))
  const things = said.split(/[和跟、\s]+/).filter(Boolean)
  // "买了三件衣服分别是35 42 和50"
  const [, alike] = new RegExp(`${NUMBER}${PIECE}([^，,。；;\\s\\d]{1,8})$`).exec(said) ?? []
  if (things.length === 1 && alike && sums.length > 1)
    return `${before}${said}${sums.map(sum => `${sum}元`).join(`，${alike}`)}`
  if (things.length < 2 || things.length !== sums.length) return text
  const isName = (thing: string) => pets.some(({ petname }) => petname === thing)
  const last = pets.find(({ petname }) => things.at(-1)!.startsWith(petname))?.petname
  const ofAll = last && things.slice(0, -1).every(isName) ? things.at(-1)!.slice(last.length) : ''
  return before + things.map((thing, at) => `${thing}${isName(thing) ? ofAll : ''}${sums[at]}元`).join('，')
}

/** "猫砂三包，12.9 13.5 15.9", "猫窝我买了三个，分别是45、60、88" */
const EACH_PRICED = new RegExp(
  `^(.*?)([^，,。；;\\s\\d]{1,8}?)(我|又|就)*([买囤拿要]了)?(${NUMBER})(${PIECE})[，,\\s]+(?:分别|各自)?(?:是|花了?)?((?:${SUM}(?:元|块)?[、，,\\s和]+)+${SUM})(?:元|块)?$`,
)
function eachPriced(text: string) {
  const [said, before = '', thing = '', , , many = '', piece = '', prices = ''] = EACH_PRICED.exec(text) ?? []
  const sums = prices.match(new RegExp(SUM, 'g')) ?? []
  return said && sums.length > 1 && sums.length === numberOf(many)
    ? before + sums.map(sum => `一${piece}${thing}${numberOf(sum)}元`).join('，')
    : text
}

/** "猫窝猫碗猫爬架，99 15 240", "这周买了三次罐头，45、52、38" */
const LAST_PRICES = new RegExp(`^([^\\d]+?)[，,\\s]+((?:${SUM}(?:元|块)?[、，,\\s]+)+${SUM})(?:元|块)?$`)
function inOrder(text: string) {
  const [said, before = '', prices = ''] = LAST_PRICES.exec(text) ?? []
  const sums = prices.match(new RegExp(SUM, 'g')) ?? []
  const things = said ? thingsIn(before, []).toSorted((a, b) => before.indexOf(a) - before.indexOf(b)) : []
  const [first = ''] = things
  const [, times = ''] = new RegExp(`(${NUMBER})${PIECE}`).exec(before) ?? []
  const named = things.length === 1 && numberOf(times) === sums.length ? sums.map(() => first) : things
  return named.length > 1 && named.length === sums.length
    ? before.slice(0, before.indexOf(first)) + named.map((thing, at) => `${thing}${numberOf(sums[at]!)}元`).join('，')
    : text
}

const THINGLESS =
  /^(?:[今昨前]天|[早中晚]上|这[次回]|给猫咪?|买了?|东西|一?共|总共|合计|花了?|用[了掉]*|网上|淘宝|京东|超市|宠物店|在|[\d.元块钱，,\s一二两三四五六七八九十百千])*$/
/** "给猫花了两百整，猫粮一百五剩下的是零食" */
const WHOLE_FIRST =
  /^([^，,。；;]*?(?:花了|一共|总共|用了)(?:\d+|[一二两三四五六七八九十百千]+)(?:元|块钱?)?)整?[，,\s]+(?!其中)(?=.*\d|.*[十百].*)(?=.*(?:剩下|其余|剩余|余下)的?(?:都|全)?是[^\d，,。；;\s]+$)/
const MUCH = /\d+(?:\.\d+)?|[一二两三四五六七八九]?[十百千][一二两三四五六七八九十百]*/g
/** "总共412，其中猫粮300，剩下是零食" tells what each was. */
function detailed(said: string) {
  const text = said.replace(WHOLE_FIRST, '$1，其中')
  const at = text.indexOf('其中')
  const before = text.slice(0, Math.max(at, 0))
  const whole = before.match(MUCH)?.at(-1)
  if (!whole || !THINGLESS.test(before)) return said
  const told = (text.slice(at).match(MUCH) ?? []).reduce((sum, each) => sum + numberOf(each), 0)
  const left = Math.round((numberOf(whole) - told) * 100) / 100
  const isAllTold = /(?:剩下|其余|剩余|余下)/.test(text) || left <= 0
  return (
    // "超市花了137，其中猫粮52": the rest was something else.
    (isAllTold ? before : before.replace(whole, String(left))) +
    text.slice(at + 2).replace(/[，,\s]*(?:剩下|其余|剩余|余下)的?(?:都|全)?是([^\d，,。；;\s]+)$/, `，$1${left}元`)
  )
}

/** "100是小黑看病，100是买罐头" */
const SUM_FIRST = new RegExp(`(?<=^|[，,。；;\\s])${SUM}(?:元|块)?是(?:买|给)?([^\\d，,。；;\\s]+)`, 'g')
/** "花了50买猫零食、20打车、30挂号", but not "2包猫粮、3包猫砂" */
const SUM_BEFORE = new RegExp(
  `^(?:[今昨]天|一共|花了?|用了?)*(\\d+(?:\\.\\d+)?)(?:元|块钱?)?(?!${PIECE}|${MEASURE}|[月日号点岁折多几来年])买?([一-龥]{2,8})$`,
)
function sumsLast(text: string) {
  if ([...text.matchAll(SUM_FIRST)].length > 1) return text.replace(SUM_FIRST, '$2$1元')
  const pieces = text.split(/[，,、；;\s]+/)
  return pieces.length > 1 && pieces.every(piece => SUM_BEFORE.test(piece))
    ? pieces.map(piece => piece.replace(SUM_BEFORE, '$2$1元')).join('，')
    : text
}

/** "49.8*2", "6罐*8元", but not "24罐*85g" */
const PRODUCT = new RegExp(
  `(\\d+(?:\\.\\d+)?)\\s*(?:元|${PIECE})?\\s*[*×x]\\s*(\\d+(?:\\.\\d+)?)(?![\\d.]|\\s*(?:k?g|克|公?斤|ml|毫升|cm|厘米|寸))`,
  'gi',
)
/** "花了三百多" asks nothing: it's three hundred, as well as anybody remembers. */
const ROUGHLY =
  /(?<=\d0|[十百千万])(?:多一?点儿?|多|出头|左右|上下)(?=(?:元|块钱?)?(?:了?(?:$|[，,。；;\s])|的?[一-龥]{1,3}费))/g
/** "来回打的三十二", but not "打的疫苗" */
const TAXI = /(?<=来回)打的|打的(?=去(?!年)|到医|回[来家]|费)/g
/** "花了两百多，具体是215", "三百多块，准确讲是三百五十九", "五百多吧，我看看啊，539" */
const EXACTLY =
  /(?:\d+|[一二两三四五六七八九十百千]+)(?:[多几来]|出头|左右)?(?:元|块钱?)?[吧呢]?[，,\s]+(?:(?:具体|确切|准确|精确)(?:地|点儿?|来)?[说讲]?(?:是|花了?)?|(?:让?我)?看(?:看|一?下)[啊哈哦]?[，,\s]+(?:是)?)(?=\d|[一二两三四五六七八九十百])/g
/** "10块钱三个，买了九个" */
const SO_MANY_FOR = new RegExp(
  `(${NUMBER})(?:元|块钱?)(${NUMBER})(${PIECE})([，,\\s]*(?:我|就|又)?[买拿要来囤]了?)(${NUMBER})\\3`,
)
/** "猫粮一百三十五一大袋", "上门喂猫六十一趟", where nothing else tells a price */
const OF_ONE = new RegExp(`(?<=[二三四五六七八九百千]十[二三四五六七八九]?|百)(?=一[大小]?${PIECE.replace('块', '')})`)
const WEIGHT = new RegExp(`${NUMBER}${MEASURE}`, 'gi')
const priced = (text: string) => {
  const [whole = '', before = ''] = /^(.*?[十百][二三四五六七八九]?)一/.exec(text) ?? []
  const rest = before.replace(/[一二两三四五六七八九十百千]+$/, '') + text.slice(whole.length)
  return !whole || /\d|[十百千]/.test(rest.replace(WEIGHT, '')) ? text : text.replace(OF_ONE, '元')
}
/** "两箱罐头一箱八袋，一袋12块5": how many of what the price is told of */
const PACKED = new RegExp(
  `(${NUMBER})([箱盒包提件袋])([^，,。；;\\d\\s]{1,8})[，,\\s]*[一每]\\2(?:里面?)?(?:有|是|装)?(${NUMBER})(${PIECE})(?=(?:装|的)?[，,\\s]*[一每]\\5)`,
)
/** "第二件半价，猫粮一包100拿了两包", "剪指甲一只20，三只都剪了，第三只免费" */
const SECOND = new RegExp(`第([二三四五])${PIECE}(半价|免费|不要钱|没收钱|0元|([一二三四五六七八九])折)`)
const ONE_AND_COUNT = new RegExp(
  `[一每]?${PIECE}?${SUM}(?:元|块钱?)?[一每]?${PIECE}?[，,\\s]*(?:(?:我|就|又|一共)*[买拿要囤]了?(?:(${NUMBER})${PIECE}|俩)|(${NUMBER})${PIECE}都[一-龥]了)`,
)
function secondLess(text: string) {
  const [said, nth, way, tenths] = SECOND.exec(text) ?? []
  const [bought, one, some, many = some ?? '两'] = (said && ONE_AND_COUNT.exec(text)) || []
  if (!said || !bought) return text
  const [price, count] = [numberOf(one!), numberOf(many)]
  const left = tenths ? numberOf(tenths) / 10 : way === '半价' ? 0.5 : 0
  const less = Math.floor(count / numberOf(nth!))
  const all = price * (count - less + less * left)
  return text
    .replace(bought, `一共${Math.round(all * 100) / 100}元`)
    .replace(new RegExp(`[，,\\s]*${said}[，,\\s]*`), '，')
}
/** "化毛膏一支49.9两支89，我拿了两支", "猫粮199两袋350，要了两袋" */
const PACKS = new RegExp(
  `(?:[一1][包袋罐盒瓶支条个])?${SUM}(?:元|块)?[，,\\s]*(${NUMBER})([包袋罐盒瓶支条个])${SUM}(?:元|块)?[，,\\s]*(?:我|就|最后)*[买拿要囤]了?\\2\\3`,
)
/** "9块9三包的猫条买了两份" */
const SETS = new RegExp(
  `${N}((?![一1每]${PIECE})${NUMBER}${PIECE})(?:的([^，,。；;\\s\\d]{1,8}?))?[，,\\s]*(?:我|就|又)*[买拿要囤抢拍]了?(${NUMBER})[份组套单]`,
)
/** "原来那包289，今天买成315了": what it was before */
const BEFORE = new RegExp(
  `(?:原来|以前|之前|上[次回])(?:那?[一每]?${PIECE})?(?:的|买|价格?|才|是|卖|只要?|要)*${SUM}(?:元|块钱?)?[，,\\s]*(?=[^，,。\\d]{0,4}(?:现在|今天|这[次回]|如今|涨到|变成|买成)[^，,。]{0,6}(?:\\d|[一二两三四五六七八九]?[十百]))`,
)
/** "原价399的饮水机我85拿下" */
const LISTED_AT = new RegExp(
  `(?:原价|标价|市场价|定价)${SUM}(?:元|块)?的(?=[^，,。；;\\s\\d]{1,8}[，,\\s]*(?:我|就|最后|被我)*\\d+(?:\\.\\d+)?(?:元|块)?(?:拿下|入手|到手|买|抢|淘|收))`,
)
/** "商家退了我一半，原来是88" */
const HALF_OF = new RegExp(`退了?(?:给)?我?一半[，,\\s]*(?:原来|原价|本来|买的时候)(?:是|花了)?${SUM}(?:元|块)?`)
/** "一种168一种239", "第一天180第二天150" */
const EACH_SORT = new RegExp(`一[种款](?=${SUM}.*一[种款]${SUM})|(?<=一[种款]${SUM}.*)一[种款](?=${SUM})`, 'g')
const EACH_NTH = new RegExp(`[，,\\s]*第[一二三四五六七][天次针晚](?:是|花了?)?(?=${SUM})`, 'g')
const TREATED = /打[^，,。\d]{0,6}针|输液|吊水|寄养|住院|雾化|换药/
function nth(text: string) {
  const treated = TREATED.exec(text)?.[0].replace(/打.*针/, '打针')
  return treated && (text.match(EACH_NTH) ?? []).length > 1 ? text.replace(EACH_NTH, `，${treated}`) : text
}
/** "梳子25块指甲剪18块磨爪棒9块，总共付了50，抹零了" */
const ROUNDED = new RegExp(
  `[，,\\s]+(?:[总一]共|合计|最后|就|只|实际?)*[付给收]了?(\\d+)(?:元|块)?(?:[，,\\s]*抹了?零了?)?$`,
)
const EXPLAINED = /减\d|券|折|优惠|返|抵|省|原价|本来|[定订押]金|充|[一每]/
function rounded(text: string) {
  const [said = '', paid] = ROUNDED.exec(text) ?? []
  const prices = said ? (text.slice(0, text.indexOf(said)).match(/\d+(?:\.\d+)?(?=元|块|$|[，,\s])/g) ?? []) : []
  const less = Math.round((prices.reduce((sum, each) => sum + Number(each), 0) - Number(paid)) * 100) / 100
  const isOfAll = prices.length > 1 && less > 0 && Number(paid) > Number(prices.at(-1))
  return isOfAll && !EXPLAINED.test(text.slice(0, text.indexOf(said))) ? text.replace(said, `，用券减${less}`) : text
}
/** "上周200今天又付了260" */
const THEN_PAID = /(?<=上周|上个?月|昨天|前天|上次)(?=\d{2,}(?:\.\d+)?(?:元|块)?(?:[，,\s]*(?:今天|昨天|这次|又)))/g
/** "手术1500减会员优惠200" */
const LESS_THEN = new RegExp(
  `(?<=\\d(?:元|块)?)[，,\\s]*减(?:去|掉|了)*(?:会员|新人|店铺|满减)?(?:优惠券?|券|红包|折扣)(?=\\d)`,
  'g',
)
/** "猫粮便宜了10块，139" */
const CHANGED = new RegExp(`(?<=^\\D{1,12})(?:又|也)?(?:便宜|贵|涨|降)了${NUMBER}(?:元|块钱?)[，,\\s]+(?=\\D*\\d)`)
/** "猫粮一公斤45，称了三公斤" */
const WEIGHED = new RegExp(`[一1每/](公斤|kg)${SUM}(?:元|块)?[，,\\s]*(?:我|就)*[称买要来拿]了?(${NUMBER})\\1`)
/** "先买了一包15，觉得不错又买了三包" */
const MORE = new RegExp(
  `[一1]([包袋罐盒瓶支条个])${SUM}(?:元|块)?[，,\\s]+([^，,。；;\\s\\d]{0,6}又[买拿囤]了)(${NUMBER})\\1(?=$|[，,。；;\\s])(?!.*\\d)`,
)
/** "只花了3毛" */
const TENTHS = /(?<=[了付只才要收返])([\d一二两三四五六七八九])[毛角]钱?(?=$|[，,。；;\s的])/g
/** "35，比平时便宜10块": what it was compared with. */
const COMPARED = new RegExp(
  `[，,\\s]*比(?:平时|去年|上个?月|昨天|原来|以前|之前|上[次回]|网上|店里|超市|别家)[^，,。\\d]{0,3}(?:便宜|贵|省|多|少)了?${NUMBER}(?:多|来)?(?:元|块钱?)?`,
)
/** "用了满60减15的券" */
const COUPON = new RegExp(`用了?[一张个]*满${NUMBER}减(${NUMBER})的?(?:优惠)?(?:券|红包)`)
/** "新项圈二十出头，22吧": what it was after all. */
const ROUGH_FIRST = new RegExp(
  `(?:(?:小|将近|快)(?:\\d+|[一二两三四五六七八九十百千]+)|(?:\\d+|[一二两三四五六七八九十百千]+)(?:多|来|出头|左右))(?:元|块钱?)?[吧呢]?[，,\\s]+(?:好像|应该|就?是)?(?=${SUM}(?:元|块钱?)?吧?(?:$|[，,。；;\\s]))`,
  'g',
)
/** "四块半" */
const HALF_YUAN = /(\d+|[一二两三四五六七八九十百]+)块半/g
/** "本来要1500，医生便宜了200", "手术3000少收了200" */
const LESS = new RegExp(
  `(?:(?:本来|原本|原来|本该)(?:要|是|得|收)*${N}[^\\d。]{0,8}(?:便宜|优惠|少收|减免?|抹)|${N}[^\\d，,。\\s]{0,6}少收)[了我掉]*${N}(?=$|[，,。；;\\s])(?!.*(?:付|到手|花了))`,
  'g',
)
/** "给了一百找了我二十三" */
const CHANGE = new RegExp(
  `(?:给了?(?:他|她|老板)?|[付花掏给]了?(${NUMBER})张)(${NUMBER})(?:元|块|的)*[，,\\s]*找(?:了|回|给|我|来)*(${NUMBER})`,
  'g',
)
/** "一箱24罐均价5块2" */
const ON_AVERAGE = new RegExp(`(?<=${NUMBER}(${PIECE}))[，,\\s]*(?:均价|平均)(?=\\d)`, 'g')
/** "猫粮两百三买的，结果今天看到一百九": what others ask now. */
const SEEN_LATER =
  /(?<=[\d元块十百千一二三四五六七八九]买的)[，,\s]+(?:结果|后来|没想到)[^，,。；;]*(?:看到|看见|发现)[^，,。；;]*$/
/** "办了张洗澡卡，充1000送200": what was given on top wasn't paid. */
const CHARGED = new RegExp(
  `(充值?了?张?)${N}(?:的[^，,。\\d]{0,4}卡)?[，,\\s]*[送返]了?${N}(?=$|[，,。；;\\s])(?!.*\\d)`,
)
const SORTED = '(?:[大中小][号袋包罐盒份]?|\\d+(?:\\.\\d+)?(?:kg|公斤|斤|g|克|l|升))的'
const CHOICE = new RegExp(`[，,\\s]+(?:我|就|最后|还是)*[要选买拿挑]了(${SORTED})(?:那[个款袋包])?$`, 'i')
/** "猫粮1.5kg的89，3kg的162，要了3kg的": the other one stayed in the shop. */
function chosen(text: string) {
  const [tail = '', sort = ''] = CHOICE.exec(text) ?? []
  const prices = text.slice(0, text.length - tail.length)
  return tail && prices.includes(sort)
    ? prices.replace(new RegExp(`(${SORTED})${N}[，,\\s]*`, 'gi'), (said, each: string) => (each === sort ? said : ''))
    : text
}

/** "猫粮+猫砂=236" */
const added = (text: string) =>
  text.replace(/(?<=[一-龥])\s*[+＋]\s*(?=[一-龥])/g, '和').replace(/\s*=\s*(?=\d)/g, '一共')
/** "打车去28回来31" */
const THERE_AND_BACK = new RegExp(`去(?:的?时候?)?${N}[，,\\s]*回来?(?:的?时候?)?${N}`, 'g')
/** "花了73买滤芯，不是73是78", "冻干一百零八，不是一百八啊，是一百零八" */
const INSTEAD = new RegExp(
  `[，,\\s]不是(${NUMBER})(?:元|块)?[啊呀哦]?[，,\\s]*而?是(${NUMBER})(?:元|块)?(?=$|[，,。；;\\s])`,
)
function instead(text: string) {
  const [whole = '', wrong = '', right = ''] = INSTEAD.exec(text) ?? []
  const before = text.slice(0, text.indexOf(whole))
  if (!whole || !(before.includes(wrong) || before.includes(right))) return text
  return before.replace(wrong, right) + text.slice(before.length + whole.length)
}

const POINTED = /(?<=^|[，,。；;\s])(1[0-2]|[1-9])\.(3[01]|[12]\d|0[1-9])(?=\s*[一-龥][^\s\d]*\s*\d)/g
/** "12.5买猫条30，12.18买冻干66", but not "9.9买猫条1包，6.6买猫砂2包" */
const ALL_POINTED = new RegExp(
  `(?<=^|[，,。；;\\s])(1[0-2]|[1-9])\\.(3[01]|[12]\\d|0?[1-9])(?=[买花付给]?了?[一-龥]{2,8}\\d+(?:\\.\\d+)?(?:元|块)?(?:$|[，,。；;\\s]))`,
  'g',
)
/** "12.20猫砂39 12.25罐头88": where a sentence begins with a day written so, the next ones are days as well. */
function dated(text: string) {
  const days = [...text.matchAll(ALL_POINTED)]
  const pattern = days.length > 1 && days[0]!.index === 0 ? ALL_POINTED : POINTED
  return text.trim().search(pattern) === 0 ? text.replace(pattern, '$1月$2日') : text
}

/** "疫苗一针八十三只都打了": eighty each, and three cats. */
const ALL_OF_THEM = new RegExp(`(?<=[一每]${PIECE}[^\\d，,。；;\\s]{0,4}[十百])(?=[两三四仨]只都)(?!.*[总一]共)`, 'g')

/** One after the other, each writes more as most people do. */
const ways: ((text: string) => string)[] = [
  // "罐头（24罐）168"
  text => text.replace(/[（(]([^（）()]*)[）)]/g, '$1'),
  rounded,
  nth,
  secondLess,
  chosen,
  instead,
  text => text.replace(ALL_OF_THEM, '，'),
  priced,
  added,
  dated,
  eachPriced,
  inOrder,
]

/** Writes "49.8*2", "九块九加二十五" and "打八折原价50" as what they make. */
export const reckoned = (text: string, pets: readonly Named[]) =>
  sumsLast(
    detailed(
      paired(
        ways.reduce((said, way) => way(said), text),
        pets,
      ),
    ),
  )
    .replace(TAXI, '打车')
    .replace(EXACTLY, '')
    .replace(ROUGH_FIRST, '')
    .replace(PACKS, '$2$3一共$4元')
    .replace(BEFORE, '')
    .replace(THEN_PAID, '付了')
    // "加起来340，打完306"
    .replace(/打完折?(?=\d)/g, '折后')
    // "行为训练课一节200上了两节"
    .replace(/(?<=课[^。；;]*[一每两三四五六七八九十\d])节/g, '次')
    .replace(LISTED_AT, '')
    .replace(EACH_SORT, '一份')
    .replace(LESS_THEN, '，用券减')
    .replace(HALF_OF, (_, price: string) => `退了我${numberOf(price) / 2}元`)
    // "每次60，打了一次针"
    .replace(/打了一次针/g, '打针')
    .replace(/[买花]成(?=\d)/, '花了')
    .replace(CHANGED, '，')
    .replace(
      SETS,
      (_, price: string, pieces: string, thing = '', many = '') =>
        `${pieces}${thing}，${many}份一共${Math.round(Number(price) * numberOf(many) * 100) / 100}元`,
    )
    .replace(
      WEIGHED,
      (_, _unit, price: string, many: string) => `一共${Math.round(numberOf(price) * numberOf(many) * 100) / 100}元`,
    )
    .replace(
      MORE,
      (_, piece: string, price: string, again: string, many: string) =>
        `一${piece}，${again}${many}${piece}，一共${Math.round(numberOf(price) * (numberOf(many) + 1) * 100) / 100}元`,
    )
    .replace(TENTHS, (_, tenths: string) => `0.${numberOf(tenths)}元`)
    .replace(COMPARED, '')
    .replace(COUPON, '用券减$1')
    .replace(
      PACKED,
      (_, packs: string, _pack, thing: string, pieces: string, piece: string) =>
        `${numberOf(packs) * numberOf(pieces)}${piece}${thing}`,
    )
    .replace(ROUGHLY, '')
    .replace(
      SO_MANY_FOR,
      (_, price: string, count: string, piece: string, then: string, bought: string) =>
        `${then}${bought}${piece}一共${Math.round((numberOf(price) / numberOf(count)) * numberOf(bought) * 100) / 100}元`,
    )
    .replace(SEEN_LATER, '')
    .replace(CHARGED, '$1$2元')
    .replace(HALF_YUAN, (_, yuan: string) => `${numberOf(yuan)}.5元`)
    .replace(ON_AVERAGE, '每$1')
    .replace(LESS, (_, listed?: string, price?: string, less = '0') => `花了${sumOf(listed ?? price!, `-${less}`)}元`)
    .replace(
      CHANGE,
      (_, notes = '一', given: string, back: string) =>
        `花了${sumOf(String(numberOf(notes) * numberOf(given)), String(-numberOf(back)))}元`,
    )
    .replace(THERE_AND_BACK, (_, there: string, back: string) => `来回${sumOf(there, back)}元`)
    .replace(new RegExp(`${OFF}[^\\d，,。]{0,3}原价${N}(?!.*折)`, 'g'), (_, tenths: string, price: string) =>
      cut(price, tenths),
    )
    .replace(
      new RegExp(`原价${SUM}(?:元|块)?[^\\d。]{0,10}?${OFF}(?![^\\d]{0,4}\\d)`, 'g'),
      (_, price: string, tenths: string) => cut(price, tenths),
    )
    .replace(
      new RegExp(`(\\d+(?:\\.\\d+)?)(?:元|块)?加(${NUMBER})(?=$|[，,。；;\\s])`, 'g'),
      (_, one: string, more: string) => sumOf(one, more),
    )
    .replace(PRODUCT, (_, price, count) => String(Math.round(price * count * 100) / 100))

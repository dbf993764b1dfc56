/*
 * Settles the kind and the name of a marked part, and may change the kind. Medicines and tins are
 * decided first and return early; past them only amounts go on, which the words before them turn
 * into stool, urine, drink, medicine or food. An empty name means that only the kind is known.
 */
import type { Part } from '../../parts'
import { marksIn } from '../../sentence/marks'
import { meatsIn } from '../../supplies'

const medicineBefore = (text: string, at: number) => marksIn(text.slice(0, at)).findLast(mark => mark.is === 'medicine')

/** What it is and what names it; of "抗生素没吃，刚才补上一颗" only an amount tells. */
export function namedBy(text: string, { is, said: marked, at }: Part): [is: string, name: string] {
  // "一人一根猫条😂"
  const said = marked.replace(/\p{Extended_Pictographic}+$/u, '')
  if (/^(?:补|喂$)/.test(said) && is === '药') return [is, medicineBefore(text, at)?.said ?? '药']
  // "喂了点温水化开的药粉", "继续滴耳肤灵"
  if (is === '药' && /^[吃喂塞灌上]药$/.test(said)) return [is, '药']
  // "耳朵滴了药"
  const [, organ] = (is === '药' && said === '药' && /([眼耳])[^，,。；;\s]{0,4}滴了?$/.exec(text.slice(0, at))) || []
  if (organ) return [is, organ === '眼' ? '眼药' : '耳朵药']
  // "左耳滴了四滴"
  if (is === '药' && /^[左右双两]?[只边]?[耳眼][朵睛]?$/.test(said))
    return [is, said.includes('眼') ? '眼药' : '耳朵药']
  // Takes the verb off "滴耳肤灵", which leaves "耳肤灵", but not off "滴眼液", where it belongs to the
  // name.
  if (is === '药') return [is, said.replace(/^(?:点|[滴涂抹](?![眼耳鼻]?[液剂药水朵睛]))(?=.{2})/, '')]
  // "开了罐金枪鱼的", "那罐是鸭肉的", but not "半罐鸡肉慕斯"
  const isTin =
    is === '吃' &&
    (said === '罐' || (/(?<![大小\d一两二三四半])罐是?$/.test(text.slice(0, at)) && meatsIn(said).length > 0))
  if (isTin) return [is, `${said.replace(/罐$/, '')}罐头`]
  if (is !== '量') return [is, is === '水' ? '水' : said]
  // "早上尿了一大坨，晚上又一坨"
  if (/[坨泡]$/.test(said))
    return [said.endsWith('泡') || /尿[^便屎拉粑铲]*$/.test(text.slice(0, at)) ? '尿' : '便', '']
  // "刚铲完，布丁粑粑软，年糕两条正常"
  if (said.endsWith('条') && /[铲屎粑拉]|便便/.test(text.slice(0, at)) && !/[猫肉鱼]条/.test(text)) return ['便', '']
  // "往罐头里兑了两勺"
  if (/里面?(?:又|还|再)*[兑掺]了?点?$/.test(text.slice(0, at))) return ['喝', '']
  // "水碗打翻了，又倒了一碗"
  // and "刚添的水布丁一口气喝了小半碗"
  const isWater =
    said.endsWith('碗') &&
    (/喝掉?了$/.test(text.slice(0, at)) ||
      (/水碗|水(?:打翻|洒)|饮水/.test(text.slice(0, at)) && !/[粮饭罐]/.test(text)))
  const isMeasured = /(?:毫升|ml)$/i.test(said)
  // "记恨那支喂药的针筒，今晚的两毫升还是喂进去了"
  const isDose = isMeasured && !/[水奶汤喝]/.test(text)
  // Only a dose in millilitres or something counted in 颗, 片 or 粒 looks back for a medicine. "两颗"
  // behind an antibiotic takes its name; without one before it, it falls through to food.
  const medicine = (isDose || /[颗片粒]$/.test(said)) && medicineBefore(text, at)
  if (isWater || (isMeasured && !medicine)) return ['喝', '']
  return medicine ? ['药', medicine.said] : ['吃', /罐半?$/.test(said) ? '罐头' : '']
}

import { unreadIn } from '../../parts/doubts'
import type { Part, Place } from '../../parts'
import { isSmallTalk } from '../smallTalk'
import { NO_PLACE, aroundOf } from './parts'

/** "没牙了", "不吃鱼", "怕吹风机": even so short, it tells something of the pet; "没病" and "不清楚" don't. */
const TELLS =
  /^(?:[不怕断咬]|没(?!病|有?过敏|[起取]名|了|事|问题))(?!知道|清楚|确定|错|对|大$|胖$).{1,2}$|^(?:.过[^敏]|..过)$|^怕.{1,5}$/
/** "喜欢鸡肉但是[吃多了会拉肚子]", "四岁[怀孕了]": told in one breath with what has a place. */
const ASIDE = /[吃喝]多了?[^，,。\s爱喜]{1,8}|(?<!媳妇|老婆|我|[姐妹嫂])怀(?:孕|崽|小?宝宝)[^，,。\s]{0,3}/
const VACCINATED =
  /打[了过完][^，,。\s]{0,2}(?:狂犬|[三四五六八]联)|没打过?疫苗|打[过了完]疫苗|疫苗(?:都|也|已经|还)?(?:没打|[打做]?[了完过齐全]+)(?:[\d一二两三]针)?/

/** "从我们诊所领养了一只老猫", "跟了我三条街": how it came is told, but nothing of the pet. */
const ORIGIN =
  /领养|收养|送养|弃养|没人要|送人|蹭饭|[挑选][了中]|捡[来到的了回]|托[我付]|跟[着了]我|[抱接领带]回[来家]|送给?我/
const OF_PET = /病|伤|瘸|瞎|聋|怕|不[能吃]|过敏|绝育|疫苗|驱虫|怀孕|[\d一二两三四五六七八九十半][个]?(?:公?斤|岁|月)/
const isOrigin = (piece: string) => ORIGIN.test(piece) && !OF_PET.test(piece)
/** "布丁和年糕有新朋友了" */
const isFriend = (piece: string) => /有(?:了?新)?(?:朋友|伙伴|同伴|室友|弟弟|妹妹)了?$/.test(piece)
/** "现在胖成球了" */
const isFat = (piece: string) => /胖/.test(piece) && !/减|病|[\d一二两三四五六七八九十]公?斤/.test(piece)

/** What was said besides: the form has no place for it, or it wasn't understood. */
export function besidesIn(text: string, parts: readonly Part[], other: readonly Place[]) {
  const places = [...parts, ...other]
  const short = [...text.matchAll(/[^\s，,。；;！!？?、…]{2,6}/g)].flatMap(({ 0: said, index }) => {
    const isWhole = !/[^\s，,。；;！!？?、…]/.test((text[index - 1] ?? '') + (text[index + said.length] ?? ''))
    const isKnown = places.some(({ at, end }) => end > index && at < index + said.length)
    return isWhole && !isKnown && TELLS.test(said) ? said : []
  })
  const unread = [
    ...unreadIn(text, places).filter(
      piece => !isSmallTalk(piece, []) && !isOrigin(piece) && !isFat(piece) && !isFriend(piece),
    ),
    ...short,
    ...parts.flatMap(part => (part.is === NO_PLACE ? aroundOf(text, part, parts) : [])),
  ]
  const isNew = (said: string) => !unread.some(each => each.includes(said))
  const [vaccinated] = VACCINATED.exec(text) ?? []
  if (vaccinated && isNew('疫苗')) unread.push(vaccinated)
  const [aside] = ASIDE.exec(text) ?? []
  if (aside && isNew(aside)) unread.push(aside)
  // "肠胃弱不能喝牛奶，一直在吃药"
  const isIll = parts.some(({ is, said }) => (is === '病史' || is === '过敏') && said.includes('吃药'))
  if (/(?:一直|[每天]天|还|在)(?:要|在)?吃药|[每天]天[^，,。]{0,4}药/.test(text) && isNew('吃药') && !isIll)
    unread.push('在吃药')
  return unread
}

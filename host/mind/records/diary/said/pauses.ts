import { anyNameOf, type Named } from '../../../sentence/pets'
import { breathed } from './breaths'
import { plainer } from './plainer'

const DO = '[吃喝喂刷洗梳剪玩拉尿称打驱换擦滴涂抹铲加倒放]'
const DONE = `${DO}(?:[了过完])[^，,。；;！!？?、\\s没不忘]{0,8}?`
/** Nobody finished it, which says how much it was. */
const NOT = `没(?:有|再|全|给[^，,。]{1,4})?${DO}(?!完|光|几|多少|动|怎么|咋)`
/** What wasn't done can stand before it: "滤芯没换", "晚上那顿没吃". */
const WHAT =
  '(?:(?:[早晚]上|中午|下午|今天|晚饭|早饭|午饭)?(?:的|[这那][一半]?[顿次颗粒片包只])?|一口|[前后][爪脚]|[左右][边耳眼脚爪]朵?|指甲|(?:饮水机)?滤芯|猫?砂|[药水牙]|耳朵)'
const BUT = '(?:但是?|可是?|不过|就|也|还|却)*'
const SO = '(?:所以|结果|然后)?我?'
const WHEN =
  '(?:今天|昨天|前天|今晚|昨晚)?(?:早上|上午|中午|下午|傍晚|晚上|睡前|刚才|(?!一点(?![半钟]))[\\d一二两三四五六七八九十]{1,2}点(?:半|多|左右)?)'
const ENDS = '(?=$|[了呢啊吧完成下等明中怕，,。；;！!\\s])'

/** With what something new begins, after something that was done. */
function beginnings(pets: readonly Named[]) {
  const name = anyNameOf(pets)
  const somebody = `(?:${name}|[那另]?[两俩]只|我|他|她)`
  return [
    // "洗了澡晚上喂了罐头"
    `(?<![在到从等那这是])(?:然后|后来|接着)?${WHEN}[^，,。；;！!\\s]{0,10}?(?:${DO}[了过]|[补喂]的)`,
    // "吃了罐头没吃粮", "都喂了药布丁还没喂", "拉了一条昨天没拉"
    `${SO}(?:${WHEN}|[今昨前]天)?${BUT}${somebody}?${BUT}${NOT}(?!${ENDS})`,
    `${SO}(?:${WHEN})?${BUT}(?:${somebody}的?)?${WHAT}${BUT}(?<![了过完，])${NOT}${ENDS}`,
    // "都放了粮布丁没怎么吃"
    `${name}(?:就|只|也)?(?:[没不]怎么|没咋|剩了?(?!下?的)|只[吃喝舔]|舔了)`,
    // "年糕喝了羊奶小黑不喝"
    `${SO}(?:${WHEN})?${name}(?:就|也|还是|还|死活)*不(?:肯|爱|想|愿意|给|让)?${DO}`,
    // "给布丁刷了毛又给小黑刷了"
    `[又再也]给${name}${DO}了`,
  ]
}

/** Who dictates makes no commas: each thing gets a piece of its own. */
export const paused = (text: string, pets: readonly Named[]) =>
  beginnings(pets)
    .reduce(
      (all, next) => all.replace(new RegExp(`(${DONE})(?=${next})`, 'gi'), '$1，'),
      breathed(plainer(text, pets), pets),
    )
    // "布丁吃了半碗年糕一样小黑多吃了点"
    .replace(new RegExp(`(?<=${anyNameOf(pets)}(?:也是|也?一样|同样))(?=${anyNameOf(pets)})`, 'gi'), '，')
    // "大前天换的猫砂忘了记", "早上换的水晚上又换了一次"
    .replace(/(?<=[换梳洗剪铲]的[^，,。；;！\s]{1,4})(?=忘(?:了|记)*[记写录]了?(?:$|[，,。；;]))/, '，')
    .replace(/([换喂铲洗拉]的[^，,。；;\s]{0,2})(?=(?:中午|下午|傍晚|晚上)又)/g, '$1，')
    // "拉了一次尿了两次"
    .replace(/(?<=[拉尿]了[一两三四五\d][次坨泡条])(?=[拉尿玩]了)/g, '，')
    // "昨天没拉今天拉了两条", "没怎么吃就喝了点水"
    .replace(
      /([没不][吃喝拉尿](?:饭|东西)?)(?=(?:[今昨前][天早晚]|[早晚]上|中午|下午)[^，,。；;\s没不]{0,4}(?:[吃喝拉尿][了过]|\d))/g,
      '$1，',
    )
    .replace(/([没不]怎么[吃喝拉尿玩])(?=[就只但光]+[吃喝拉尿玩舔睡])/g, '$1，')
    // "早饭没吃午饭吃了一点晚饭全吃光了"
    .replace(/([没不]吃|吃[了完光][^，,。；;\s没不]{0,4}?)(?=[早午中晚]饭[没不又也就全都只]*[吃剩])/g, '$1，')
    // "早饭年糕30克晚饭年糕20克"
    .replace(/(\d(?:克|g|毫升|ml))(?=(?:早饭|午饭|晚饭|早上|中午|下午|晚上|[今昨前]天))/gi, '$1，')

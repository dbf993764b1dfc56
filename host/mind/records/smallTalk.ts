import type { RecordKind } from '../../../api/diary'
import type { PetRow } from '../../pets'
import { timeWords } from '../sentence/clock'
import { marksIn, type Mark } from '../sentence/marks'
import { NUMBER, numberOf } from '../sentence/numbers'
import { petsIn } from '../sentence/pets'
import { plainOf } from '../sentence/read'
import { signs } from '../sentence/words/signs'
import { AS_EVER } from './diary/mistaken/words'

const COUNTED = new RegExp(
  `(?<![第头])${NUMBER}\\s*(?:克|g|毫升|ml|公斤|kg|[斤两片颗粒勺罐包根条袋碗度次回顿泡坨团针滴支])|[吃喝剩倒喂][^，,。]{0,2}[一大小]半`,
  'i',
)
/** "打针那里鼓了个小包", "剪出了点血", "十点38度5" */
const HURT =
  /(?<![满回热狗])血(?![条槽量糖压])|(?:一直|老是?|总|拼命|不停)[地在]?[挠舔抓蹭甩](?![我门沙窗床])|破了?点?皮|(?:耳朵?|鼻子?|爪子?|嘴)[^，,。]{0,3}破|[红发消]肿|肿[了起]|有点红|红了|脓|掉了?[^，,。]{0,2}牙|鼓了?[起个]|伤|摔|瘸|嘴[里巴]*有?味|被[^，,。]*[咬抓]|\d度/
const REFUSED =
  /没(?:有|能)?[吃动碰](?![完光饱成])|没(?:看|见)[到见]?[她他它]?[吃喝]|不(?:太?肯|太?愿|太?想)?(?:意)?[吃喝动碰]|[没不]怎么(?![撸玩抱陪睡])|一[口粒点]都?[没不](?!剩)|闻了?[一又]?闻?[^，,。]{0,4}走|啥[也都]?[没不]要|不(?:感兴趣|买账|赏脸|搭理)/

/** "看了下喂食器", "称了一下", "量了体温", "具体多少没称" */
const LOOKED =
  /^(?:顺便|先|又|给[^，,。]{1,4})*量了?(?:[一个下]*|[一两三四\d]次)(?:体温|血压|血糖|心率|呼吸)$|^(?:体温|血压|血糖|体重)[也都刚]?[量测称]了$|^(?:自动)?喂食[器机](?:又|今天)?卡[住粮了]+$|^(?:我|[^，,。它]{2,3}帮忙)?(?:刚|才|回来|又)*[看称量数瞧]了?一?[下眼遍](?:喂食[器机]|监控|碗|秤|粮|猫)?$|(?:多少|几[克颗])[^，,。]{0,3}没[称数量看]|^(?:我|今天|[水粮饭]|[也都])*没[称量数]$/

/** "胃口好" */
const WELL = /^(?:胃口|食欲|精神|状态)[都也还很挺蛮]*(?:好|不错|可以|行)[的得]?$/
/** "小黑吓得在床底下躲了两个钟头", "又拉浴室地垫上了" and "撅着屁股嚎了一晚上" are worth to know. */
const ODD =
  /发情|嚎了[一半整]|又[^，,。]{0,2}挠|[天夜]没出来|[拉尿](?!着)[^，,。肚稀]{1,8}[上里]了|吓[^，,。]*(?:躲|藏|尿|吐|抖)|(?:躲|藏)了?[^，,。]{0,8}(?:[天夜]|小时|钟头|[上下]午|晚上)/
/** "今天蹭了我八百回" */
const TIMES = new RegExp(`${NUMBER}\\s*[次回遍]`, 'g')
/** "我发烧躺了一天", "害我手上五道口子", "手抖死了" are about whoever writes. */
const OWN =
  /^手[都也快]*[抖酸麻疼]|^(?:累|困|忙|笑|气)死了?|^(?:害得?|搞得|弄得|结果)?我(?!们?家|妈|爸|姐|哥|的?猫|的?娃|[给帮把喂看])[^它他她猫]*$/
/** "今天跨年我们煮火锅", "孩子们吃火锅" */
const PEOPLE =
  /^(?:[今昨][天晚]|跨年|元旦|过年|晚上|中午|下午)*(?:我们|咱们?|孩子们?|娃们?|老公|老婆|全家|一家人|客人|朋友们?)(?!家|的猫)[^它他她猫给喂]*$/
/** "我那会儿在上课", "邻居帮忙看了眼猫" */
export const isAboutPeople = (said: string, pets: PetRow[]) =>
  (OWN.test(said) || PEOPLE.test(said) || LOOKED.test(said)) && !petsIn(said, pets).length
/** "没开罐头": what was had besides is no meal that was missed. */
const NO_TREAT = /没(?:开|加|给)[^，,。]{0,3}(?:罐|零食|猫条|冻干|餐)/
/** "看来上礼拜那药管用", "想着每周称一次的", "我妈老说猫吃剩饭就行" */
const THOUGHT = /^(?:看来|看样子|难怪|怪不得|想着)|^我?[^，,。]{1,2}(?:老|总|非要?|一直)说/
/** "喂了两次，早一次晚一次": so many are written down. */
const FED = new RegExp(`^(?:今天|一共|总共)*[喂吃]了(${NUMBER})[次顿]$`)
/** "居然一滴血没出", "今天没人吐也没人拉稀": all went well. */
const NOTHING =
  /一[滴点]血[都也]?没[有出流见]?|没(?:有|怎么)?(?:[出流见]血|受伤|伤[着到]?|破皮|流鼻涕)|没(?:有?人|谁|再|有)?(?:吐(?!出)(?:也?没拉)?|拉稀|拉肚子|打?喷嚏|咳嗽?)/g
/** "新买的激光笔年糕看都不看" */
const IGNORED = /(?:看|理|碰|瞅|瞧|玩)(?:都|也)[不没懒](?:得)?(?:看|理|碰|瞅|瞧|玩)|不(?:感兴趣|稀罕|买账|搭理)|没兴趣/
/** "猫粮没了，今天吃的罐头" */
const USED_UP =
  /^[^，,。它他她]{0,4}(?:粮|砂|罐头|冻干|猫条|零食)[都也快又刚好]*(?:没了|[吃用]完了|见底了?)$|^(?:家里)?没(?:有)?(?:猫?粮|猫砂|罐头|冻干|猫条|零食)了$/
/** "医生说一天两次" */
const PRESCRIBED = /[一每]天[^，,。]{0,3}[一二两三四\d][次回顿]/
const GAINED = new RegExp(`[胖瘦轻重涨长掉减]了${NUMBER}(?:克|g|斤|两|公斤)半?$`, 'i')
/** "看来上礼拜那药管用" */
const WORKS = /管用|有用|见效|有效果?|起作用/
/** "估计着凉了" */
const GUESS = /^(?:我?(?:估计|估摸|猜)|可能|大概|八成|怕(?=是|[它他她])|应该是)/

/** "本来想给小黑洗澡", "没开罐头": whoever says so expects no record of it. */
const LEFT_OUT =
  /^(?:今[天晚]|我)?(?:本来|原本|原来想|本想|想着|说好|打算|计划)|^(?:今天|昨天|我|还|就|也)*没(?:顾上|来得及|空)?(?:再|给)?(?:开|铲|换|刷|洗|剪|梳|称|加|动|滴|倒)[^，,。]{0,3}$/
export const isLeftOut = (said: string) => LEFT_OUT.test(said)

/** Whether it names a cat of which nothing is told, unless to say that nothing was done. */
const isOfAnother = (said: string, pets: PetRow[], known: readonly PetRow[]) =>
  !/除了|[没不]/.test(said) && petsIn(said, pets).some(pet => !known.includes(pet))

/**
 * What nobody misses in a diary: it names no amount, nothing that was given or done, and no sign of illness. "喂药成功" only says
 * once more what is `told` already.
 */
export function isSmallTalk(heard: string, pets: PetRow[], told?: { kinds: readonly RecordKind[]; pets: PetRow[] }) {
  // "医生说" by itself tells nothing.
  const said = heard.replace(/^(?:医生|大夫)说$/, '').replace(NOTHING, '')
  const isOwn = told && (OWN.test(said) || PEOPLE.test(said)) && !petsIn(said, pets).length
  const isTold = (mark: Mark) => {
    if (!told || isOfAnother(said, pets, told.pets)) return false
    if (mark.is === 'medicine') return told.kinds.includes('medication') || WORKS.test(said)
    // "便便一个没有" and "早饭没给吃" tell of the cat itself.
    const isHealth =
      mark.is === 'deed' &&
      (mark.kind === 'pupuniao' || (mark.kind === 'eat' && /没/.test(said) && !NO_TREAT.test(said)))
    return mark.is === 'deed' && !isHealth && (mark.kind === 'weight' || told.kinds.includes(mark.kind))
  }
  const marks = marksIn(plainOf(told ? said.replace('玩具', '') : said, pets))
  const isSick = HURT.test(said) || marks.some(mark => mark.is === 'worry' && mark.worry in signs)
  if (LOOKED.test(said) || WELL.test(said)) return true
  const [, times] = FED.exec(said) ?? []
  if (times && told?.kinds.filter(kind => kind === 'eat').length === numberOf(times)) return true
  if (told && ((THOUGHT.test(said) && !isSick) || AS_EVER.test(said))) return true
  // "这周掉了一百克，今天4.1": the weight tells that.
  if (told?.kinds.includes('weight') && GAINED.test(said)) return true
  // "今天还没动" tells of no bowl where only the litter was spoken of.
  if (told?.kinds.every(kind => kind === 'cleaningdisinf') && /^(?:今天|今晚)?还?没[动弄]$/.test(said)) return true
  const isHarmless = (mark: Mark) =>
    ['verb', 'question', 'turn'].includes(mark.is) || (mark.is === 'worry' && !(mark.worry in signs))
  const counted = told || !marks.every(isHarmless) ? said : said.replace(TIMES, '')
  const isToy = marks.some(mark => mark.is === 'deed' && mark.kind === 'playplay')
  if (told?.kinds.includes('playplay') && isToy && IGNORED.test(said)) return true
  if (told && USED_UP.test(said) && !petsIn(said, pets).length) return true
  return (
    !COUNTED.test(counted.replace(told?.kinds.includes('medication') ? PRESCRIBED : /$^/, '').replace(timeWords, '')) &&
    (isOwn || !HURT.test(said)) &&
    !REFUSED.test(said) &&
    // "布丁40克，小黑多吃了一点"
    !(petsIn(said, pets).length && /[多少][吃喝]了/.test(said)) &&
    !ODD.test(said) &&
    marks.every(
      mark =>
        isHarmless(mark) ||
        // What people eat is no cat's.
        (isOwn && mark.is === 'edible' && mark.verdict !== 'poison') ||
        (mark.is === 'worry' && (isOwn || (told && GUESS.test(said)))) ||
        isTold(mark),
    )
  )
}

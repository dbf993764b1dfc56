import { dangerIn, isWeather, urgencyOf } from '../sentence/danger'
import { isWorry, marksIn, type Mark, type MarkOf } from '../sentence/marks'
import type { Sentence } from '../sentence/read'
import { normal } from '../sentence/words/normal'
import { PRESCRIBED } from '../sentence/words/medicines'
import { signs, unmistakable, type Sign } from '../sentence/words/signs'
import type { Question } from '../sentence/words/talk'
import { waysOf, type Way } from '.'

/** How sure it takes: where words tell nothing, and where they tell something else. */
const SURE = { alone: 0.25, against: 0.35 }
/** What can't wait counts together, whatever it is: rather once too often. */
const URGENT = { alone: 0.3, against: 0.45 }
/** And to pass over what single words would mean, unless they are grave. */
const CERTAIN = 0.65
/** Above this, the whole says more than a few single words. */
const CLEAR = 0.65
/** And so much is enough for what is called by its name. */
const NAMED = 0.03
/** So near to the likeliest, another is as likely. */
const CLOSE = 0.65
/** Below this, nothing urgent was meant, whatever a word among others seems to say: "冻干没封好，变软了". */
const MISTAKEN = 0.03
/** These mean what they say, beside anything that is asked: "洗牙打的麻药，到现在还叫不醒". */
const PLAINLY = /[叫喊]不[醒应]|抽搐|没有?(?:呼吸|心跳)|还有一?点儿?(?:呼吸|气)/
/** And to explain grave signs: "睡着了一抽一抽" is a dream. */
const GRAVELY = 0.97
/** Grave words belong to these: "快不行了，什么时候该放手" needs comfort, no ambulance. */
const solemn = ['告别', '伤口']

/** "数一下12月总共吐过几回" is about what is over, however often it was. */
const COUNTS = /(?:数一?下|统计|一共|总共).*几[次回]|过几[次回]/
/** "上周拉了几回稀" asks how often, not what to do. */
const looksUp = ({ label, sure }: Way) => label.worries[0]!.startsWith('查') && sure > SURE.against
/** "化毛膏一周喂几次" and "猫体重多少算胖" want no diary, but "它一周吃几次" and "一周吃了几次" do. */
const GENERALLY =
  /^(?!.*[它了过我]).*(?:[一每]个?(?:天|日|周|礼拜|星期|月)|多久).{0,3}[喂吃喝用洗剪梳刷驱铲换].{0,2}(?:几|多少|一)[次回顿]|^(?!.*[它我]).*多少算/
/** What somebody wants to have looked up, by its heading; nothing where they don't. */
export function lookedUp({ plain }: Pick<Sentence, 'plain'>) {
  const [way] = waysOf(plain)
  return looksUp(way!) && !GENERALLY.test(plain) ? way!.label.worries[0] : undefined
}

const hasSign = ({ marks }: Pick<Sentence, 'marks'>) => marks.some(mark => mark.is === 'worry' && mark.worry in signs)
/** Whoever tells of a sign doesn't ask how one gets to the vet: "呕吐什么时候要去医院". */
const isVague = ({ label }: Way) => label.worries[0] === '去医院'

/** "一剪指甲就咬我" is about the claws, whatever its single words say. */
export function isClear({ plain, marks }: Pick<Sentence, 'plain' | 'marks'>) {
  const [way] = waysOf(plain) as [Way]
  const { label, sure } = way
  // Lists know more of a food, and of how often is too often: "吃了蟑螂", "吐了五次".
  const isKnown = marks.some(({ is }) => is === 'edible') || dangerIn({ plain, marks }, [], '').urgency !== 'calm'
  // "又打了" may be anything.
  // "为啥老踩奶": the word for it says more than how it is asked.
  const isNamed = marks.some(
    mark =>
      mark.is === 'worry' &&
      mark.worry !== label.worries[0] &&
      waysOf(plain).some(other => other.sure > NAMED && other.label.worries[0] === mark.worry),
  )
  // "被小黑挠破手，要不要打针" tells of no cat's wound, and "新猫粮闻一闻就走" of no illness.
  if (/^(?:被猫抓伤|换粮)$/.test(label.worries[0]!) && sure > CLEAR) return true
  const isLess =
    (isNamed && label.kind === 'life') ||
    (label.kind === 'urgent' && (isKnown || plain.length < 6)) ||
    ((isVague(way) || label.kind === 'life') && hasSign({ marks }))
  return label.kind !== 'other' && sure > CLEAR && !isLess
}

export const isQuestion = ({ plain, marks }: Pick<Sentence, 'plain' | 'marks'>) =>
  /[吗么嘛呢没不?？]\s*$|吗[，,。\s]|干嘛|还是|真的假的|([^时动])[不没]\1|[买要选]多[高大长宽厚重]/.test(plain) ||
  marks.some(({ is }) => is === 'question')

/** The same of a piece of a text: "公猫几个月绝育" asks, too. */
export const asksIn = (piece: string) =>
  isQuestion({ plain: piece, marks: marksIn(piece) }) || /几个?月|几岁/.test(piece)

/** "晚饭就年糕没吃完对吧" tells of no diabetes, nor does "打了疫苗针不肯吃饭": nobody leaves that out who means it. */
const isUnnamed = ({ label }: Way, text: string) =>
  label.worries[0] === '糖尿病不吃' && !/糖|胰岛|(?<!疫苗|狂犬|三联)针|笔|单位/.test(text)

/** Adds what the way of asking tells, for whoever says it in words of their own. */
export function heard<Said extends Pick<Sentence, 'plain' | 'marks'>>(sentence: Said): Said {
  const ill = hasSign(sentence)
  const tells = !isQuestion(sentence) && ill
  const isGeneral = GENERALLY.test(sentence.plain)
  // Whoever tells of an illness wants nothing looked up.
  const possible = waysOf(sentence.plain).filter(
    way =>
      !((tells || isGeneral) && way.label.worries[0]!.startsWith('查')) &&
      !(ill && isVague(way)) &&
      !isUnnamed(way, sentence.plain),
  )
  const all = possible.reduce((sum, { sure }) => sum + sure, 0)
  const ways = possible.map(way => ({ ...way, sure: way.sure / all }))
  const urgent = ways.filter(({ label }) => label.kind === 'urgent')
  const beside = sentence.marks.some(({ is }) => is === 'worry') ? 'against' : 'alone'
  const urgently = urgent.reduce((sum, { sure }) => sum + sure, 0)
  const isUrgent = urgently > URGENT[beside]
  const [likeliest] = isUrgent ? urgent : ways
  // Of two that are as likely, single words tell which: "嘴里挂着一点线头". The more of them, the less it takes.
  const wordsFor = ({ label }: Way) =>
    sentence.marks.filter(mark => mark.is === 'worry' && mark.worry === label.worries[0]).length
  const named = urgent.find(
    each => wordsFor(each) && each.sure * (1 + 1.5 * wordsFor(each)) > 2 * CLOSE * likeliest!.sure,
  )
  const way = (isUrgent && named) || likeliest!
  if (!isUrgent && way.sure < SURE[beside]) return sentence
  if (way.label.worries[0] === '高烧' && isWeather(sentence.plain)) return sentence
  // "它吐了还没精神" asks for no list.
  const { urgency } = dangerIn(sentence, [], '')
  const isMistaken =
    urgency !== 'calm' &&
    urgently < MISTAKEN &&
    (way.label.kind === 'harmless' || (way.label.kind === 'life' && !PLAINLY.test(sentence.plain)))
  const isCalm = urgency === 'calm' || isMistaken
  // Whose words are clear needs no guess.
  if (isUrgent && urgency === 'now' && likeliest!.sure < SURE.against) return sentence
  const isCount = looksUp(way) && COUNTS.test(sentence.plain)
  if (looksUp(way) && !isCalm && !isCount) return sentence
  // Grave signs aren't explained away by a guess.
  if (!isCalm && way.label.kind === 'harmless' && way.sure < GRAVELY) return sentence

  const ofKind = ways.reduce((sum, { label, sure }) => sum + (label.kind === way.label.kind ? sure : 0), 0)
  // Whatever exactly it is, it's one of what is harmless.
  const certain =
    way.sure > CERTAIN || (way.sure > SURE.against && ['harmless', 'life'].includes(way.label.kind) && ofKind > CERTAIN)
  // "一天喂两顿够吗" wants no diary.
  const general = certain && way.label.kind === 'life'
  const { kind, worries: about } = way.label
  const own = sentence.marks.filter(mark => mark.is === 'worry' && about.includes(mark.worry))
  /** Whether what single words speak of counts beside what the whole is about. */
  function counts({ worry, at, end }: MarkOf<'worry'>) {
    if (unmistakable.includes(worry as Sign)) return true
    if (isMistaken && urgencyOf(worry) !== 'calm') return false
    const same = own.some(each => each.at < end && each.end > at)
    if (isCount) return false
    if (isUrgent && (named || way.sure > SURE.against))
      // Together they may be worse: a thread, and it retches.
      return worry in signs && !same && urgencyOf(about[0]!) !== 'now'
    if (isUrgent) return !(worry in normal)
    // Whoever tells of one sign may well tell of another.
    if (kind === 'ill' && worry in signs) return true
    if (certain && (isCalm || solemn.includes(about[0]!))) return false
    // What seems harmless may not be, with something else beside it.
    if (worry in signs) return urgencyOf(worry) !== 'calm' || !(looksUp(way) || (certain && kind === 'life'))
    const explains = worry in normal && (ill || kind === 'harmless')
    return explains || way.sure < SURE.against
  }
  function stays(mark: Mark) {
    if (mark.is === 'worry') return counts(mark)
    // "用我的洗发水给猫洗澡行不行" asks of no food.
    if (general && mark.is === 'edible') {
      // Whoever asks how to get it down has it from the vet.
      const isOwn = about[0] === '喂药' && PRESCRIBED.test(mark.said)
      return (mark.verdict === 'poison' && !isOwn) || about[0] === '能不能吃'
    }
    return !(general && mark.is === 'turn' && mark.turn === 'past')
  }
  const place = { at: 0, end: sentence.plain.length, said: sentence.plain, size: sentence.plain.length }
  const worries = about.filter(isWorry).map((worry): Mark => ({ ...place, is: 'worry', worry }))
  const asks = (question: Question): Mark => ({ ...place, is: 'question', question })
  // "上次看病医生咋说的" wants no advice.
  const advice = (mark: Mark) => mark.is === 'question' && ['may', 'how', 'why'].includes(mark.question)
  const marks = [...sentence.marks.filter(mark => stays(mark) && !(looksUp(way) && advice(mark))), ...worries]
  if (['价钱', '查花费'].includes(about[0]!)) marks.push(asks('cost'))
  if (looksUp(way)) marks.push(asks('howMuch'), { ...place, is: 'turn', turn: 'past' })
  return { ...sentence, marks }
}

import type { Told } from './manner'
import { exactAnswer } from './questions'
import { petsIn, type Named } from './sentence/pets'
import type { Sentence } from './sentence/read'
import { waysOf } from './ways'
import { asksIn, lookedUp } from './ways/heard'

/** "上回买猫粮是几号 多少钱", "看看我记的这些，它是不是胖了": what only asks goes on about the same. */
const ONLY_ASKS =
  /^(?:[翻查看]+一?下?我记的[这那]?些?|[一总]共|大概|合适|正常|[一每][天次顿周根袋包罐盒瓶个斤箱件支]|多少|几[个天号次块根条粒勺顿克]|哪天|什么时?候?|多久|[还是要花剩分有够了用吃买钱吗没不该])+$/
/** So does "可以吃鸡胸肉吗，要不要放盐", "我咋觉得又胖了", "三只都帮我看一下". */
const GOES_ON =
  /呢$|^(?:还是|隔|那|要不要[放加])|[办带准备]{1,2}(?:什么|啥)|牌子|分开养|也[会能可]|觉得|感觉|不知道|我怎么|帮我看|[翻查看][翻查看]?(?:一下)?(?:记录|日记)/
const PRICE = /^(?:大概|一般|一共|要|得|花|需要)*(?:多少钱|贵不贵|贵吗|什么价)/
/** "猫砂还有吗上次多少钱" */
const STOCKED = /^(.{2,6}?)(?:还有|还剩|够)/

/** "坑不坑" says nothing by itself. */
const LEAST_SAID = 4

/** So sure it has to be of a part, which says less than a whole question. */
const SURELY = 0.8
const ONE = 0.9

/** What a question is about, if it says so by itself: "是不是缺爱" doesn't. */
function topicOf(sentence: Sentence) {
  if (!asksIn(sentence.plain)) return
  const about = waysOf(sentence.plain)[0]!.label.worries
  return (
    lookedUp(sentence) ??
    sentence.marks.find(mark => mark.is === 'edible')?.food ??
    exactAnswer(sentence.plain, SURELY) ??
    about.find(worry => sentence.marks.some(mark => mark.is === 'worry' && mark.worry === worry))
  )
}

/** "猫能吃鸡蛋吗，牛奶能喝吗": each gets its own answer, if each says by itself what it is about. */
export function bothAnswers(
  whole: Told,
  text: string,
  pets: Named[],
  ask: (text: string) => { sentence: Sentence; told?: Told },
): Told | undefined {
  const parts = text.split(/[，,。；;？?\s]+|(?<=.{4}吗)(?=.{5})/).filter(Boolean)
  const [first, second, ...others] = parts
  if (!first || !second || others.length) return
  // "罐头开了没吃完，放冰箱能放几天" is one question, and surely that one.
  const one = exactAnswer(text, ONE)
  if (one && whole.says.includes(one)) return
  // "体检查什么项目，大概多少钱"
  const before = PRICE.test(second) ? exactAnswer(first, SURELY) : undefined
  if (before && !whole.says.includes(before)) return { ...whole, says: `${before}\n\n${whole.says}` }
  if (GOES_ON.test(second) || parts.some(part => part.length < LEAST_SAID || ONLY_ASKS.test(part))) return

  const [name = '', ...more] = petsIn(text, pets).map(({ petname }) => petname)
  const [, thing] = STOCKED.exec(first) ?? []
  const withName = (part: string) => (more.length || part.includes(name) ? part : name + part)
  const answers = [withName(first), thing && /^上[次回]/.test(second) ? thing + second : withName(second)].map(ask)
  const topics = answers.map(({ sentence }) => topicOf(sentence))
  const told = answers.flatMap(each => each.told ?? [])
  if (!topics.every(Boolean) || topics[0] === topics[1] || told.length < 2) return
  if (told.some(({ urgency }) => urgency !== 'calm') || told.every(({ says }) => whole.says.includes(says))) return
  const says = parts.map((part, index) => `“${part}”：${told[index]!.says}`).join('\n\n')
  const all = (of: (each: Told) => string[] | undefined) => [...new Set(told.flatMap(each => of(each) ?? []))]
  return {
    urgency: 'calm',
    says,
    never: all(({ never }) => (never ? [never] : [])).join('\n\n'),
    notes: all(({ notes }) => notes).filter(note => !says.includes(note)),
    home: all(({ home }) => home),
    vet: all(({ vet }) => vet),
  }
}

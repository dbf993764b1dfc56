import type { PetRow } from '../pets'
import { marksIn } from './sentence/marks'
import { petsIn } from './sentence/pets'
import { plainOf } from './sentence/read'
import { signsIn } from './sentence/words/signs'
import { aboutOf, ASKS, goesOn, SURE, type Topic } from './topics'
import { urgencyOf } from './topics/urgency'

/** What a message means: in full, "猫能吃葡萄吗" for "那葡萄呢", and with what it tells more of, "布丁吐了一次，还没精神". */
type Meant = Record<'text' | 'story', string>
const alone = (text: string): Meant => ({ text, story: text })

/** What the last of some messages means, all of them by the same person. */
export const inTalk = ([first = '', ...others]: readonly string[], pets: PetRow[], today: string) =>
  others.reduce((last, text) => follow(last, text, pets, today), alone(first))

function follow(last: Meant, text: string, pets: PetRow[], today: string): Meant {
  // "在睡觉呢" asks nothing.
  const [, other] = /^那?(?!然后|怎么|为什么|.*[在还正][^呢])(.{1,12})呢[?？]?$/.exec(text) ?? []
  if (other) return alone(askedAgain(other, last.text, pets))
  const { topics } = aboutOf(plainOf(text, pets))
  const { label, sure } = topics[0]!
  if (sure > SURE && goesOn(topics)) return last
  const [named, others] = [petsIn(text, pets), petsIn(last.story, pets)]
  if (named.length && others.length && !named.some(pet => others.includes(pet))) return alone(text)
  const isDanger = (said: string) => urgencyOf(plainOf(said, pets), pets, today).urgency !== 'calm'
  const inDanger = isDanger(last.story)
  const isVague = sure < SURE || label.name === '没事'
  const isMore = inDanger ? tellsMore(text, label, named.length > 0) : isIll(label) && /^(?:还|也|又|而且)/.test(text)
  if (!isVague && !isMore) return alone(text)
  // Nothing harmless takes from a danger.
  const story = inDanger && !isDanger(text) ? last.story : `${last.story}，${text}`
  // "那一周能吃几次" asks of what was told, too.
  return { text: isVague && text.startsWith('那') ? story : text, story }
}

const isIll = ({ kind }: Topic) => ['illness', 'emergencies', 'normal'].includes(kind)
/** What comes of no danger. */
const SLIGHT = ['感冒', '喝得少', '眼睛', '耳朵', '跳蚤']
/** Whether a message tells more of an animal in danger, as "它三岁了" and "吐了" do, but not "谢谢" and "猫打喷嚏". */
function tellsMore(text: string, topic: Topic, isNamed: boolean) {
  const isCat = text.startsWith('猫')
  if (SLIGHT.includes(topic.name) && (isNamed || isCat)) return false
  // "猫五岁了" and "早上吃过了" tell something, "猫绝育" and "最近的体重" ask for it.
  const asks =
    ASKS.test(text.replace(/呢$/, '')) || ((isCat || topic.kind === 'records') && !/[了过没是在有岁斤]/.test(text))
  return isIll(topic) || topic.name === '记下来' || (!asks && !['talk', 'none'].includes(topic.kind))
}

/** How much, when, made how or for whom: "一点点呢", "现在呢", "煮熟的呢" and "那狗呢" ask of the same food. */
const SAME = /的$|^[一几两半少每现]|[早晚熟生它猫狗兔]/
/** "那葡萄呢", "那年糕呢" and "那今天呢" ask the same as before, with that in the place of its like. */
function askedAgain(other: string, last: string, pets: PetRow[]) {
  const foodIn = (said: string) => marksIn(plainOf(said, pets)).find(mark => mark.is === 'edible')?.said
  const likes = [
    (said: string) => petsIn(said, pets)[0]?.petname,
    (said: string) => /[今昨前明]天|[这上]个?(?:月|周|星期)/.exec(said)?.[0],
    foodIn,
    (said: string) => signsIn(said)[0]?.said,
    (said: string) => marksIn(plainOf(said, pets)).at(-1)?.said,
  ]
  const isFood = ASKS.test(last) && !SAME.test(plainOf(other, pets))
  const like = likes.find(each => each(other) && each(last)) ?? (isFood ? foodIn : undefined)
  const place = like?.(last)
  return place ? last.replace(place, other) : other + last
}

import { timeWords } from './clock'
import { daysNamed } from './days'
import { marksIn } from './marks'
import { AMOUNT, NUMBER, plainNumbers } from './numbers'
import { anyNameOf, petsIn } from './pets'
import { asMeant } from './sounds'
import { common } from './words/dialect'
import { turns } from './words/talk'

const corrects = new RegExp(
  `[，,。；;！!…\\s]*(?:[哦啊噢]不是(?=[，,]\\s*是)|${turns.correction.replaceAll(' ', '|')}|(?<=[，,])不(?=[，,][\\d一二两三四五六七八九十])|(?<!是[^，,\\s]{0,8})不是(?=[，,\\s]+[\\d一二两三四五六七八九十半])|(?<=[…—])不是(?=[，,]\\s*是))(?!劲|称|齐)了?[，,。；;！!\\s]*(?:[看说记写听]错了?[，,。；;！!\\s]*|[^，,。；;！!\\s\\d]{2,6}[，,]\\s*(?=应该是\\d))?(?:应该)?是?\\s*([^，,。；;！!\\s]+)`,
)

const OF_ALL = /一人|每[只个]|各|[三仨两俩](?:只|个)?都/
const MEASURE = /(?:毫升|ml|克|g|公斤|千克|kg|斤)$/i

type Piece = [at: number, end: number] | undefined
const last = (found: { at: number; end: number }[]): Piece => {
  const latest = found.toSorted((a, b) => a.at - b.at).at(-1)
  return latest && [latest.at, latest.end]
}
const matches = (text: string, pattern: RegExp) =>
  [...text.matchAll(new RegExp(pattern, 'g'))].map(({ 0: said, index }) => ({ at: index, end: index + said.length }))

/** Where a piece of a sentence says whom, when, how much and what. */
const finders = (pets: { petname: string }[], today: string): ((text: string) => Piece)[] => [
  text => {
    const pet = petsIn(text, pets).at(-1)
    const at = pet ? text.toLowerCase().lastIndexOf(pet.petname.toLowerCase()) : -1
    return pet && [at, at + pet.petname.length]
  },
  text => last(daysNamed(text, today)),
  text => last(matches(text, timeWords)),
  // "半岁，哦不对七个月了"
  text => last(matches(text, new RegExp(`${NUMBER}(?:周?岁半?|个半?月)`))),
  // "七斤二"
  text =>
    last(
      matches(
        text,
        new RegExp(
          `${AMOUNT.source}(?:(?<=斤|kg)[\\d一二三四五六七八九半]两?)?|\\d+(?:\\.\\d+)?|[一二两三四五六七八九]?[十百千][零一二三四五六七八九十百]*`,
          'i',
        ),
      ),
    ),
  text => {
    const things = marksIn(text).filter(({ is, said }) => (is === 'deed' || is === 'medicine') && said.length > 1)
    // "鸡肉罐头" is one thing, "罐头和猫条" are two.
    const end = things.at(-1)?.end
    if (end === undefined) return
    let at = end
    for (const thing of things.toReversed()) if (thing.end >= at) at = Math.min(at, thing.at)
    return [at, end]
  },
]

const TOPIC =
  /^([^\d一二两三四五六七八九十百半，,。]{2,8}?)(?:的|应该|其实|才|就)*(?:是|花了?)?\s*(?=[\d一二两三四五六七八九十百半])/

/** Which piece was wrong: the last, or that which speaks of the same as the right word. "猫粮128，猫砂60，不对，猫粮是138" */
function wrongIn(head: string, right: string): [from: number, to: number] {
  const pieces = [...head.matchAll(/[^，,。；;！!\n]+/g)].map(({ 0: said, index }) => ({ said, from: index }))
  const [, topic] = TOPIC.exec(right) ?? []
  const last = pieces.at(-1)
  const meant = (topic && pieces.findLast(({ said }) => said.includes(topic))) || last
  return meant ? [meant.from, meant.from + meant.said.length] : [head.length, head.length]
}

/** "吃了猫粮30g，不对，是年糕" means what it says with the other name: the right word takes the place of the wrong one. */
function corrected(sentence: string, pets: { petname: string }[], today: string): string {
  const found = corrects.exec(sentence)
  if (!found) return sentence
  // "不对不对是四公斤八"
  const once = sentence.replace(/(不对|错了)(?:[，,\s]*\1)+/g, '$1')
  if (once !== sentence) return corrected(once, pets, today)
  const [whole, right] = found as unknown as [string, string]
  // "刻度看错了，打成了二十个单位" tells what happened by mistake.
  if (/^[打喂给吃抹滴灌]成/.test(right)) return sentence
  // "都喂了，哦不对小黑没吃" and "一人一勺，不对，布丁是半勺" tell something else.
  const isOfOne = petsIn(right, pets).length && OF_ALL.test(sentence.slice(0, found.index))
  if (/[没不]/.test(right) || isOfOne)
    return corrected(
      `${sentence.slice(0, found.index)}，${right}${sentence.slice(found.index + whole.length)}`,
      pets,
      today,
    )
  // "65，哦看错了，是56"
  const head = sentence.slice(0, found.index).replace(/[，,\s]+(?:哦|噢|啊|呃|嗯|额|诶|哎呀?)$/, '')
  const tail = sentence.slice(found.index + whole.length)
  const [from, to] = wrongIn(head, right)
  let wrong = head.slice(from, to)
  let known = false
  let rest = right
  for (const find of finders(pets, today)) {
    const better = find(rest)
    if (!better) continue
    const said = rest.slice(...better)
    rest = rest.slice(0, better[0]) + ' '.repeat(said.length) + rest.slice(better[1])
    const worse = find(wrong)
    // "两百毫升，不对，是一百二"
    const unit =
      worse && /[\d一二两三四五六七八九十百]$/.test(said) ? (MEASURE.exec(wrong.slice(...worse))?.[0] ?? '') : ''
    if (worse) wrong = wrong.slice(0, worse[0]) + said + unit + wrong.slice(worse[1])
    else wrong = known ? wrong + said : said + wrong
    known = true
  }
  return known ? corrected(head.slice(0, from) + wrong + head.slice(to) + tail, pets, today) : sentence
}

const AMENDS =
  /^[^，,。\d]{0,10}记错了|^[^，,。]{0,4}(?:刚才|刚刚|刚|昨天|前天|前面|上面|之前|上一?[条次回]|那笔|那条)[^，,。]{0,8}(?:(?:[说记写录输弄搞打填][错反]|多记|多[写打输]了?[个一]*零))了?/
/** Whether it is about something that was told before: "刚才记错了，是79不是97". */
export const amends = (text: string) => AMENDS.test(text)

/** A sentence as it would be written with care: each word by its sound, numbers in one form. */
export function spelled(said: string, pets: { petname: string }[]) {
  const names = pets.map(({ petname }) => petname)
  // A name stays as it is written.
  const bare = names.some(name => /\p{Emoji_Presentation}/u.test(name))
    ? said
    : said.replace(/\p{Emoji_Presentation}+/gu, ' ')
  const text = names.some(name => common(name) !== name) ? bare : common(bare)
  return plainNumbers(asMeant(text, names))
}

/** "吃了三十克不对是三十五克猫粮": in one breath, the wrong number is dropped. */
const AT_ONCE = new RegExp(
  `(?<![\\d.斤一二三四五六七八九十])${NUMBER}\\s*(克|g|毫升|ml|公斤|斤|元|块|[片颗粒包条根勺罐碗])?[一二三四五六七八九半]?(?:哦|啊|呃|嗯)?(?:不对)+(?:应该)?是(${NUMBER})(?=(\\s*(?:克|g|毫升|ml|公斤|斤|元|块|[片颗粒包条根勺罐碗]))?)`,
  'gi',
)
const atOnce = (_: string, unit = '', right: string, own = '') => right + (own ? '' : unit)

/** "刚刚年糕，啊不是，布丁" */
const notHim = (pets: { petname: string }[]) =>
  new RegExp(`[哦啊噢哎诶呃]+不是(?=[，,\\s]+(?:那?是)?(?:${anyNameOf(pets)}))`, 'gi')

/** The same with what was corrected in its place. */
export const meant = (said: string, pets: { petname: string }[], today: string) =>
  corrected(spelled(said, pets).replace(notHim(pets), '不对').replace(AT_ONCE, atOnce), pets, today)

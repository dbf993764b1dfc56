import type { RecordKind } from '../../../api/diary'
import { edible, inedible, type Edible } from '../../lists/edible'
import { phraseReader, type Found, type WordList } from './phrases'
import { deeds, verbs } from './words/deeds'
import { groups } from './words/groups'
import { medicineWords, purposes } from './words/medicines'
import { normal, type Normal } from './words/normal'
import { harmless, signs, type Sign } from './words/signs'
import { questions, turns, type Question } from './words/talk'
import { topics, type Topic } from './words/topics'

/** What owners worry or wonder about. */
export type Worry = Sign | Normal | Topic

/** What stands at one place of a sentence. */
export type Mark = { at: number; end: number; said: string } & (
  | { is: 'worry'; worry: Worry; size: number }
  /** Something that a diary holds: its kind and, where days hold each such thing once, its name. */
  | { is: 'deed'; kind: RecordKind; name?: string }
  /** A medicine by its name in the app's list, or what it is for. */
  | { is: 'medicine'; name?: string; purpose?: string }
  /** What people have at home and a cat may get. */
  | ({ is: 'edible'; food: string } & Omit<Edible, 'names' | 'as'>)
  | { is: 'verb'; verb: keyof typeof verbs }
  | { is: 'question'; question: Question }
  | { is: 'turn'; turn: keyof typeof turns }
)
export type MarkOf<Is extends Mark['is']> = Extract<Mark, { is: Is }>

const worryWords = {
  ...(Object.fromEntries(Object.entries(signs).map(([name, [, words]]) => [name, words])) as WordList<Sign>),
  ...(Object.fromEntries(Object.entries(normal).map(([name, [words]]) => [name, words])) as WordList<Normal>),
  ...topics,
  '': harmless,
}
export const isWorry = (name: string): name is Worry => Object.hasOwn(worryWords, name) && name !== ''
const readers = {
  worry: phraseReader<Worry>(worryWords, groups, /(?:没有?|不)$/),
  deed: phraseReader<string>({
    ...deeds,
    ...Object.fromEntries(Object.entries(medicineWords).map(([name, words]) => [`medicine:${name}`, words])),
    ...Object.fromEntries(Object.entries(purposes).map(([name, words]) => [`purpose:${name}`, words])),
  }),
  edible: phraseReader<string>({
    '': inedible,
    ...Object.fromEntries(edible.map(({ names }, index) => [index, names])),
  }),
  verb: phraseReader(verbs),
  question: phraseReader(questions),
  turn: phraseReader(turns),
}

/** "没有吐" and "不痒了" tell of no sign; "有没有吐血" and "是不是中暑" ask for one. */
const denied =
  /(?:(?<!有)没有?人?|(?<!是)不是?|(?<!会)不会|未|没再|不再|并没有?|会不会把|(?:怕|担心)(?!是)(?:[它他她]们?|猫|狗)?会?)$/

const asDeed = (name: string) => {
  const [kind, rest] = name.split(':') as [string, string]
  if (kind === 'medicine') return { is: 'medicine' as const, name: rest }
  if (kind === 'purpose') return { is: 'medicine' as const, purpose: rest }
  return { is: 'deed' as const, kind: kind as RecordKind, ...(rest && { name: rest }) }
}

/** "我的降压药" is a person's medicine, and "降压药" says which. */
const innermost = (found: Found<string>[]) =>
  found.filter(
    (outer, index) =>
      !found.some((each, at) => {
        const same = each.at === outer.at && each.end === outer.end
        return each !== outer && each.at >= outer.at && each.end <= outer.end && (!same || at < index)
      }),
  )

/** "打完针回来不肯吃饭" swallowed no needle. */
const SHOT = /(?:打|扎|疫苗|消炎|止吐|退烧)[了完过]?[一二两三几第]*$/

/** "舔了根猫条" and "吞了块冻干" name what it was. */
const isBare = (said: string) => /^(?:.{1,2}了根|吞)$/.test(said)
const NOT_EATEN = /^的?(?:包装|袋|皮|壳|签|棍|棒|绳|线|钩|刺|骨)/

const within = ({ at, end }: Pick<Mark, 'at' | 'end'>, others: Pick<Mark, 'at' | 'end'>[]) =>
  others.some(other => other.at <= at && other.end >= end && other.end - other.at > end - at)

/** Marks all that the word lists know, in order. Names of pets are no words: `text` has "它" in their place. */
export function marksIn(text: string): Mark[] {
  /** What lists know of a thing says more than that it was swallowed: "干燥剂咬破了，吃了几颗透明小珠子". */
  const edibles = readers.edible(text)
  const known = edibles.filter(({ name }) => edible[Number(name)]!.so)
  const isFoodAfter = (end: number) => (each: Found<string>) =>
    /^了?.{0,3}$/.test(text.slice(end, Math.max(end, each.at))) &&
    each.at >= end &&
    ['good', 'little'].includes(edible[Number(each.name)]!.verdict) &&
    !NOT_EATEN.test(text.slice(each.end))
  const place = ({ at, end }: Found<string>) => ({ at, end, said: text.slice(at, end) })
  return [
    ...readers.worry(text).flatMap((found): Mark[] => {
      const { name, at, end, size } = found
      const isShot = name === '吞了硬物' && text[at] === '针' && SHOT.test(text.slice(0, at))
      const swallowed =
        isShot ||
        (name === '吞了线' && isBare(text.slice(at, end)) && edibles.some(isFoodAfter(end))) ||
        ((name === '吞了线' || name === '吞了硬物') && known.some(each => each.at < end && each.end > at))
      // "喘都不喘"
      const isDenied = denied.test(text.slice(0, at)) || /^都[不没]/.test(text.slice(end))
      return swallowed || (name in signs && isDenied) ? [] : [{ ...place(found), is: 'worry', worry: name, size }]
    }),
    ...readers.deed(text).map((found): Mark => ({ ...place(found), ...asDeed(found.name) })),
    ...innermost(edibles)
      // "黑乎乎跟咖啡末似的"
      .filter(
        ({ at, end }) =>
          !/^[末渣粉汤]?(?:似的|一样|色|般)/.test(text.slice(end)) &&
          // "三文鱼刺身", "教我的那个喂药法子"
          !/鱼刺身|我.*喂药/.test(text.slice(at, end + 1)) &&
          // "饺子馅没放葱姜"
          !/(?:(?:像|如同)(?:[沾蹭撒掉][了着])?|(?<!有)没有?[放加搁含用]|(?<![放加搁含用])不[放加搁含用])$/.test(
            text.slice(0, at),
          ),
      )
      .map((found): Mark => {
        const { verdict, why, so, after, as } = edible[Number(found.name)]!
        const said = text.slice(found.at, found.end).replace(/^[喝了用舔到踩]+(?:[^，,。]*的)?/, '')
        // "狗用的那个滴脖子的" is no name for anything, "降压药" is one.
        const food = as && !/^.{2,5}[药灵素甲]$/.test(said) ? as : said
        return { ...place(found), is: 'edible', food, verdict, why, so, after }
      }),
    ...readers.verb(text).map((found): Mark => ({ ...place(found), is: 'verb', verb: found.name })),
    ...readers
      .question(text)
      // "好几片" tells, "几片" asks, and "剩饭" is food. "沙发抓花了" costs nothing, and neither does "抓出棉花了".
      .filter(
        ({ at, end }) =>
          !(text[at] === '几' && text[at - 1] === '好') &&
          !(text[at] === '花' && /[抓挠刮哭摔咬棉]$/.test(text.slice(0, at))) &&
          !within({ at, end }, edibles),
      )
      .map((found): Mark => ({ ...place(found), is: 'question', question: found.name })),
    ...readers
      .turn(text)
      .filter(found => !within(found, edibles))
      .map((found): Mark => ({ ...place(found), is: 'turn', turn: found.name })),
  ].sort((a, b) => a.at - b.at)
}

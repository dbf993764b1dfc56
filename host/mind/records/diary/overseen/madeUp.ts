/*
 * Finds what was first missed and then given after all. `madeUpIn` goes through verbs that may
 * tell this, ties each to the last 没 or 后 part before it, and asks `missedIn` what that was. It
 * gives up when another deed already follows the missed one. `overseenIn` leaves out `dosesIn` as
 * soon as this finds anything.
 */
import type { Part } from '../../../parts'
import { marksIn } from '../../../sentence/marks'
import { clauseOf } from '../../clauses'
import { heads, kinds } from '../kinds'
import { surely, within } from './found'

/** What was missed, by the words that tell it. */
const missable: [is: string, words: RegExp][] = [
  ['药', /药/],
  ['保', /保/],
  ['苗', /狂犬|[三四五]联|疫?苗/],
  ['虫', /驱虫药?|虫药/],
  ['洗猫砂盆', /铲/],
  ['吃', /粮|[饭餐罐顿]|出来|来吃/],
]

/** What it was, and its name; "化毛膏昨晚忘了给布丁吃" tells that before. */
function missedIn(
  text: string,
  { said, at, end }: Part,
  read: readonly Part[],
): [is?: string, name?: string | undefined] {
  // The first row that matches wins, so the order of `missable` matters. An empty result goes on
  // to the clause and then to earlier parts.
  const [is, words] = missable.find(([, words]) => words.test(said)) ?? []
  // Only scooping, vaccines and worming get a name here. For the others `madeUpIn` picks the
  // words.
  if (is) return [is, is === '洗猫砂盆' ? '铲屎' : '苗虫'.includes(is) ? words!.exec(said)![0] : undefined]
  const clause = text.slice(...clauseOf(text, { at, end }))
  // "驱虫药年糕死活不吃，碾碎拌罐头里吃掉了"
  const [worms] = /驱虫药?/.exec(clause) ?? []
  if (worms) return ['虫', worms]
  const marks = marksIn(clause)
  const supplement = marks.find(mark => mark.is === 'deed' && mark.kind === 'health')
  const medicine = marks.findLast(mark => mark.is === 'medicine')
  // "早上滴的眼药水，晚上忘了，刚补上"
  const last = read.findLast(part => '药保'.includes(part.is) && part.end <= at)
  // "关节粉没喂"
  const [powder] = /^[^没忘不]*[粉膏油]/.exec(said) ?? []
  // From the surest to the vaguest: a supplement or medicine in the clause, then a powder, paste
  // or oil in the missed words themselves, and last a medicine or supplement read earlier.
  return supplement
    ? ['保', supplement.said]
    : medicine
      ? ['药', medicine.said]
      : powder
        ? ['保', powder]
        : last
          ? [last.is, last.said]
          : []
}

/**
 * "早上的药忘了，晚上才补的", "中午没出粮，七点补了80克", "昨天的药没吃，今天吃了两片", "不肯吃药，最后拌猫条里咽下去了",
 * "不肯吃药，硬塞进去的"
 */
const MADE_UP =
  /补(?:上|了|喂|吃|滴|打|的)+|才肯?[喂吃滴]|(?:才|最后|后来|终于|总算|好不容易|重新|硬|强行|按着|掰|碾碎|拌|裹|[又自][^，,。；;\s没]{0,3}[回过起]来)[^，,。；;\s没]{0,8}[喂吃咽吞灌塞开骗哄舔][光完掉干净]*[了下进]去?|[喂吃滴给打]了|[喂滴](?=的(?:$|[，,。；;\s]))|[骗哄]着?[下进]去|又开始[喂吃滴]/g
/** With nothing before it but an hour, it's of what was missed: "晚上的药还没吃，早上的吃了". */
function isOfMissed(text: string, at: number, read: readonly Part[]) {
  const hour = read.findLast(part => part.is === '时' && part.end <= at)
  // The hour must follow a comma or space, so one that opens the text doesn't count. Between hour
  // and verb only fillers such as 的 or 照常 may stand: "，早上的吃了" passes.
  return (
    hour &&
    /[，,\s](?:早上|上午|中午|下午)?$/.test(text.slice(0, hour.at)) &&
    /^(?:的|各|都|按[^，,。；;\s]{1,6}|照常|正常)?$/.test(text.slice(hour.end, at))
  )
}
export const madeUpIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(MADE_UP)].flatMap(({ 0: said, index: at }) => {
    // The nearest one before the verb, so with several missed things each verb belongs to the
    // latest.
    const missed = read.findLast(({ is, ...part }) => (is === '没' || is === '后') && part.at < at)
    const isTold = read.some(
      part =>
        heads.has(part.is) &&
        !'没后'.includes(part.is) &&
        part.end > (missed?.end ?? 0) &&
        // "今天补了一片，晚上再喂今天的": that one is still to come.
        (part.is in kinds || part.at <= at),
    )
    // "该喂赖氨酸了，喂了，一勺"
    // "益生菌我忘了，老妈喂的"
    const isByOther =
      text[at + said.length] === '的' &&
      /[，,\s][^，,。；;\s]{0,2}(?:[妈爸姨姐哥]|老[公婆]|媳妇|室友)$/.test(text.slice(0, at))
    // Only fillers such as 已经 or 刚 may stand between what was due and the verb, as in "该喂赖氨酸了，喂了".
    const isDueNow = missed?.is === '后' && /[，,\s](?:已经|都|刚|也|我)*$/.test(text.slice(missed.end, at))
    // A plain 喂了 has no word for making up, so it counts only if it was just due, someone else did
    // it or an hour sets it apart.
    if (!/[补才最终总好重来硬强按掰碾拌裹]/.test(said) && !isDueNow && !isByOther && !isOfMissed(text, at, read))
      return []
    // "小黑的消炎药昨晚忘了喂，今天早上补了半片" names it already.
    if (missed && within(text, missed, read, ({ is, end }) => /[药保虫]/.test(is) && end <= missed.at)) return []
    const [is, name] = missed ? missedIn(text, missed, read) : []
    const part = is && surely(is, at, said)
    // The missed words must end before the verb starts, or the match could be part of them.
    // Without a name, 补了 stays for a medicine but becomes 喂 for a meal.
    return missed && missed.end <= at && !isTold && part
      ? [{ ...part, said: name ?? (is === '吃' || !said.startsWith('补') ? '喂' : said) }]
      : []
  })

/*
 * Searches the raw text for deeds that the parts already read leave out, and returns them as new
 * parts. Each detector takes its matches, makes parts with `surely`, and drops what `read` already
 * tells, often clause by clause through `within`. The detectors see `read` but not each other's
 * finds, so a new one has to do its own check against it. `overseenIn` runs them and sorts the
 * finds into lists. The shared g patterns keep no position between calls, because matchAll works
 * on a copy.
 */
import { marksIn } from '../../sentence/marks'
import type { Part } from '../../parts'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { ABOUT } from './amountsOf'
import { caredIn, dosesIn } from './cared'
import { heads, kinds } from './kinds'
import { AS_EVER, EXAMINED, ROMPS } from './mistaken/words'

/**
 * The end follows from the length of `said`, not from what was matched. Where a part should bear
 * another name than the words in the text, `said` is replaced afterwards so that the end stays
 * right.
 */
const surely = (is: string, at: number, said: string): Part => ({
  is,
  at,
  end: at + said.length,
  said,
  sure: 1,
  chance: () => 1,
})
const within = (text: string, { at, end }: Part, read: readonly Part[], isMeant: (part: Part) => boolean) => {
  const [from, to] = clauseOf(text, { at, end })
  // Overlap is enough, and a part that merely touches the border of the clause doesn't count.
  return read.some(part => isMeant(part) && part.at < to && part.end > from)
}

/** What was done to what stands before it. */
const byVerb = ({ is, at, said }: Pick<Part, 'is' | 'at' | 'said'>) => ({ ...surely(is, at, said), end: at + 1 })

/** No note should lose it. */
const STOOL = /(?<![没不])(?:拉肚子|拉稀|腹泻|便血|软便)/g
/**
 * Drops a match only where a part already covers some of it. Another part in the same clause is no
 * reason to, unlike in the detectors that use `within`.
 */
const stools = (text: string, read: readonly Part[]) =>
  [...text.matchAll(STOOL)]
    .map(({ 0: said, index }) => surely('便', index, said))
    .filter(({ at, end }) => !read.some(part => part.at < end && part.end > at))

/** "年糕吃了四十克，小黑没怎么吃", "小黑刚吃完又来要" */
const HARDLY = /(?<=[没不]怎么)吃(?!药)|(?<=刚[才刚]?)吃(?=[完过])/g
const hardly = (text: string, read: readonly Part[]) =>
  [...text.matchAll(HARDLY)]
    .map(({ 0: said, index }) => surely('吃', index, said))
    .filter(part => {
      // But of "三只都吃过了，年糕没怎么吃" it's told already.
      const [name] = read.filter(({ is, at }) => is === '谁' && at < part.at).slice(-1)
      // Looks for a group before the nearest name. In "三只都吃过了，年糕没怎么吃" the name is 年糕 and 三只 stands
      // before it, so the meal is told. In "年糕吃了四十克，小黑没怎么吃" only 年糕 does, and 小黑 gets a part.
      const isFed = read.some(({ is, at, said }) => is === '谁' && at < (name?.at ?? 0) && /[只人们猫都大]/.test(said))
      return name && !isFed && !within(text, part, read, ({ is }) => is === '吃' || is === '没')
    })

/** "年糕剩了一小半没吃完", "除了小黑都吃完了", "小黑就舔了点汤": how a meal went tells of one. */
const OUTCOME =
  /^(?:[还就只又全都也]|今天|碗里)*(?:剩(?!饭|下的$|[一两二三四\d]只)|没有?吃[完光]|没怎么[吃动]$|吃得?[完光干]|吃干净|光盘|[一半]口没|吃饱了?$|舔了|[只就光][吃舔]|还有[一大小]*半)|(?<!水)碗里还有|[肉粮饭][都还全]*剩/
/**
 * Any part about food, drink or medicine silences this altogether. What is left has empty words
 * and no length: it marks a place, not a verb. Of several outcomes, those after the first need a
 * name in their clause.
 */
const outcomes = (text: string, read: readonly Part[]) =>
  read.some(({ is, said }) => '吃喝保药虫水后问'.includes(is) || (is === '没' && /[吃喝粮饭罐条干]/.test(said)))
    ? []
    : read
        .filter(({ is, said }) => is === '况' && OUTCOME.test(said))
        // "没怎么动，睡了一天" tells of no bowl.
        .filter(({ said }) => !(said.endsWith('动') && /睡|躺|趴/.test(text)))
        // "布丁40克，年糕35克，都吃完了" tells of the meals before.
        .filter(part => !read.some(({ is, end }) => is === '量' && end <= clauseOf(text, part)[0]))
        // "年糕舔了舔汤，肉都剩着" was one meal.
        .filter((part, index) => !index || within(text, part, read, ({ is }) => is === '谁'))
        .map(({ at }) => surely('吃', at, ''))

/** "水盆滑溜溜的我给刷干净了", "冲了下饮水机" */
const WASHED =
  /(?:[水饭食粮猫]盆|碗|饮水机|盆子)[^，,。；;\s没不砂]{1,10}?[刷洗冲](?=干净|了)|[刷洗冲]了一?[下遍](?:饮水机|[水饭食粮猫]?[盆碗])/g
const washed = (text: string, read: readonly Part[]) =>
  [...text.matchAll(WASHED)]
    .map(({ 0: said, index }) => surely('洗碗', index, said))
    .filter(part => !within(text, part, read, ({ is }) => /[洗刷没后问]/.test(is)))

/** "铲屎喂猫拖地" */
const FED = /(?<![没不忘该要][^，,。；;\s]{0,3})(?:喂了?猫(?=[铲换洗梳拖扫])|(?<=[屎水砂毛碗])喂了?猫)/g
const fed = (text: string, read: readonly Part[]) =>
  [...text.matchAll(FED)]
    .map(({ index }) => surely('吃', index, '喂'))
    .filter(part => !within(text, part, read, ({ is }) => /[吃喝没后问]/.test(is)))

/** "小黑玩了会球", "逗猫喂粮铲屎" */
const PLAYED_WITH =
  /(?<![没不])玩了(?:一?会儿?)?([^，,。；;\s了]{0,3}?(?:球|棒|笔|老鼠|纸箱|毛线))|(?<![没不忘该要])(逗了?猫)(?=$|[喂铲换洗，,。\s])/g
/**
 * The toy closes the match, so its place is counted back from the end: in "小黑玩了会球" the match
 * starts at 2 and is 4 long, which puts 球 at 5. 逗猫 has no toy and is marked at its start as 玩.
 */
const playedWith = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PLAYED_WITH)]
    .map(({ 0: whole, 1: toy, index }) => surely('玩', index + whole.length - (toy ?? whole).length, toy ?? '玩'))
    .filter(part => !within(text, part, read, ({ is }) => is === '玩'))

/** "小黑在箱子里玩了一下午" */
const PLAYED_IN = /(?<=在)[^，,。；;\s]{1,4}(?=[里上]玩了)/g
/**
 * The place itself becomes the words of the part, 箱子 for instance. A name has to stand in the
 * clause, and no other head may.
 */
const playedIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PLAYED_IN)]
    .map(({ 0: place, index }) => surely('玩', index, place))
    .filter(
      part => within(text, part, read, ({ is }) => is === '谁') && !within(text, part, read, ({ is }) => heads.has(is)),
    )

/** "睡前刷了牙小黑梳毛砂盆铲了", "打扫了猫砂盆" */
const SCOOPED =
  /(?<![没不忘该要给][^，,。；;\s]{0,3})(?:铲(?:屎|干净|了|完|好)|(?:打扫|清理|收拾)(?:了|完)?猫?(?:[砂沙]盆|厕所))/g
/**
 * Whatever begins with 铲 is named 铲屎, while the end still follows the matched words; "打扫了猫砂盆"
 * keeps its own.
 */
const scooped = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SCOOPED)]
    .map(({ 0: said, index }) => ({
      ...surely('洗猫砂盆', index, said),
      ...(said.startsWith('铲') && { said: '铲屎' }),
    }))
    .filter(part => !within(text, part, read, ({ is }) => /铲|砂|没|后|问/.test(is)))

/** "喂了粮，陪小黑玩", but not "没空陪小黑玩" */
const PLAYED = /(?<!(?:没|不|想|忘|该)[^，,。；;\s]{0,6})(陪[^，,。；;\s]{1,6})玩(?=$|[，,。；;\s了]|会儿?)/g
const played = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PLAYED)]
    .map(({ 1: before, index }) => surely('玩', index + before!.length, '玩'))
    .filter(part => !within(text, part, read, ({ is }) => is === '玩'))

/** "给布丁刷了毛，又给小黑刷了", "布丁刷牙，年糕也刷了", "刚滴了眼药水，昨天也滴了": the same for another, or again. */
const SAME = /(?:(?:又|再|也|还)给[^，,。；;\s]{1,4}?|[又也])([刷洗剪梳滴打抹擦喂])了(?=$|[，,。；;\s]|忘)/g
const again = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SAME)].flatMap(({ 0: said, 1: verb, index }) => {
    // The match ends in the verb and 了, so the verb is second to last. In "给布丁刷了毛，又给小黑刷了" the
    // match starts at 7 and is 6 long, and 刷 stands at 11.
    const at = index + said.length - 2
    // The verb may stand up to three characters before the marked words, as 刷 does where only 毛
    // was marked in "刷了毛".
    const before = read.findLast(
      part => heads.has(part.is) && part.end <= index && text.slice(Math.max(0, part.at - 3), part.end).includes(verb!),
    )
    // Kind and name come from the earlier deed, place and length from the verb here.
    const part = before && { ...surely(before.is, at, verb!), said: before.said }
    // Without 给, a name or a time must end right where the match begins, as 年糕 does in "年糕也刷了".
    // Otherwise nothing says that it was for another, or again.
    const isOther = said.includes('给') || read.some(({ is, end }) => '谁时'.includes(is) && end === index)
    return part && isOther && !within(text, part, read, ({ is }) => heads.has(is)) ? [part] : []
  })

/** "七点喂了布丁，小黑是我妈九点喂的" */
const BY_ANOTHER = /[刷洗剪梳滴打喂](?=的(?:$|[，,。；;！\s]))/g
const byAnother = (text: string, read: readonly Part[]) =>
  [...text.matchAll(BY_ANOTHER)].flatMap(({ 0: verb, index }) => {
    const isNamed = (part: Part) => within(text, part, read, ({ is }) => is === '谁')
    // Stricter than in `again`: the words of the earlier deed must themselves begin with the verb.
    const before = read.findLast(({ is, said, end }) => heads.has(is) && end <= index && said.startsWith(verb))
    const part = before && { ...surely(before.is, index, verb), said: before.said }
    // Both clauses need a name, or it could be the same deed told twice. "七点喂了布丁，小黑是我妈九点喂的" has 布丁
    // in one and 小黑 in the other.
    const isOther = part && isNamed(before) && isNamed(part) && !within(text, part, read, ({ is }) => heads.has(is))
    return isOther ? [part] : []
  })

/** "去年12月打的狂犬今天又去补了一针" */
const SHOT = /(?<=又(?:去)?)[补打]了(?=一针)/g
const shots = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SHOT)].flatMap(({ 0: said, index }) => {
    const before = read.findLast(({ is, end }) => is === '苗' && end <= index)
    // A time between the two makes it a second shot; without one, 补了 may still speak of the first.
    // The new part takes over the name of the vaccine, 狂犬 in the example.
    const hasDay = before && read.some(({ is, at }) => is === '时' && at >= before.end && at < index)
    return hasDay ? { ...surely('苗', index, said), said: before.said } : []
  })

/** "月初4.1，现在4.3": what was weighed, right behind its day. */
const WEIGHED = /\d{1,2}\.\d+(?![\d.]|\s*(?:度|元|块|点))/g
/**
 * Works only where some weight was read already, since a bare decimal could be anything. In
 * "月初4.1，现在4.3" the time 现在 ends at 8, just where 4.3 begins.
 */
const weighed = (text: string, read: readonly Part[]) =>
  read.some(({ is }) => is === '重')
    ? [...text.matchAll(WEIGHED)]
        .map(({ 0: said, index }) => surely('重', index, said))
        .filter(({ at }) => read.some(({ is, end }) => is === '时' && end === at) && !read.some(part => part.at === at))
    : []

/** "洗了三只猫" */
const BATHED = /(?<![没不忘该要][^，,。；;\s]{0,3})洗了?(?=(?:[一两三四几\d]只)?猫(?![砂沙盆窝碗粮]))/g
const bathed = (text: string, read: readonly Part[]) =>
  [...text.matchAll(BATHED)]
    .map(({ 0: said, index }) => surely('洗澡', index, said))
    .filter(part => !within(text, part, read, ({ is }) => heads.has(is)))

/** "洗完布丁我就累趴了" */
const washedUp = (text: string, read: readonly Part[]) =>
  read
    .filter(({ is, at }) => is === '谁' && /(?:^|[，,。；;\s])洗完$/.test(text.slice(0, at)))
    .map(({ at }) => surely('洗澡', at - 2, '洗'))
    .filter(part => !within(text, part, read, ({ is }) => heads.has(is)))

/** "年糕和布丁打着玩" */
const romped = (text: string, read: readonly Part[]) =>
  [...text.matchAll(new RegExp(ROMPS, 'g'))]
    .map(({ index }) => surely('玩', index, '追逐打闹'))
    .filter(part => !within(text, part, read, ({ is }) => heads.has(is)))

/** "牵绳带小黑下楼转了一圈", "带布丁散步", but not "想带小黑出去遛弯" */
const WALKED =
  /(?<![没不想忘该要][^，,。；;\s]{0,6})(?:遛弯|遛猫|散步|溜达|遛了|(?<=[带牵抱推][^，,。；;]{0,8}(?:下楼|楼下|出门|外面|花园|公园|小区|院子)[^，,。；;\s]{0,4})[转走逛])/g
const walked = (text: string, read: readonly Part[]) =>
  [...text.matchAll(WALKED)]
    .map(({ 0: said, index }) => ({
      ...surely('玩', index, said),
      said: text.includes('推车') ? '坐猫推车' : '牵绳散步',
    }))
    .filter(({ at, end }) => {
      // "我散步回来给布丁开了个罐头"
      const [from] = clauseOf(text, { at, end })
      // The name must stand before the walk in the same clause. Failing that, a verb of leading or
      // carrying there will do, so that a walk of the writer's own doesn't count.
      const isCat = read.some(part => part.is === '谁' && part.at >= from && part.end <= at)
      return isCat || /[带牵抱推遛]/.test(text.slice(from, end))
    })
    .filter(() => !read.some(({ is }) => is === '玩' || is === '后' || is === '问'))
    .slice(0, 1)

/** Each of what went as ever. */
const asEver = (text: string, read: readonly Part[]) =>
  [...text.matchAll(new RegExp(AS_EVER, 'g'))].flatMap(({ 0: said, 1: drinks, 2: stool, 3: too, index }) =>
    (drinks || stool || too) && !within(text, surely('', index, said), read, ({ is }) => heads.has(is))
      ? [
          surely('吃', index, '吃'),
          ...(drinks ? [surely('喝', index + 1, '喝')] : []),
          ...(stool || too ? [surely('便', index + 2, '便便')] : []),
        ]
      : [],
  )

/** "被子湿了，小黑干的": whoever did it peed there. */
export const ACCIDENT = /[^，,。；;\s]{1,12}?(?:湿了|湿透|尿味)/
/**
 * Needs something wet or smelling in the text and no urine read yet. In "被子湿了，小黑干的" the 干 at 7 is
 * marked, because its clause names 小黑.
 */
const accidents = (text: string, read: readonly Part[]) =>
  ACCIDENT.test(text) && !read.some(({ is }) => is === '尿')
    ? [...text.matchAll(/干(?=的(?:好事)?(?:$|[，,。；;！\s]))/g)]
        .map(({ 0: said, index }) => surely('尿', index, said))
        .filter(part => within(text, part, read, ({ is }) => is === '谁'))
    : []

/** "带布丁去了医院，今天就拍了个片子": what was looked at there. */
const examined = (text: string, read: readonly Part[]) =>
  [...text.matchAll(new RegExp(EXAMINED, 'gi'))].flatMap(({ 0: said, index }) => {
    const part = surely('况', index, said)
    const isTold = read.some(({ at, end }) => at < part.end && end > part.at)
    // Counts only beside a visit that was read, and is marked as a remark so that it makes no
    // second visit.
    return !isTold && read.some(({ is }) => is === '病') ? [part] : []
  })

/** "布丁喝了100毫升水，年糕喝了80" */
const DRANK = /喝(?=了?\d+(?:ml|毫升)?(?:$|[，,。；;！\s]))/g
const drunkIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(DRANK)]
    .map(({ index }) => surely('喝', index, '喝'))
    .filter(part => !within(text, part, read, ({ is }) => heads.has(is)))

/** "母的那只洗了澡", "今天公猫打了疫苗", "我们家三位祖宗今晚吃了一盘水煮鸡" */
const SEXED =
  /(?<=^|[，,。；;\s家]|[今昨前]天|[早晚]上|给)(?:[公母]的(?:那[只个])?|[公母]猫|[两三四][个位]小?(?:祖宗|主子|毛孩子|家伙))/g
/**
 * Checked against names alone: a deed that covers the same words doesn't keep it out.
 */
const sexedIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(SEXED)]
    .map(({ 0: said, index }) => surely('谁', index, said))
    .filter(({ at, end }) => !read.some(part => part.is === '谁' && part.at < end && part.end > at))

/** What was missed, by the words that tell it. */
const missable: [is: string, words: RegExp][] = [
  ['药', /药/],
  ['保', /保/],
  ['苗', /苗/],
  ['虫', /虫/],
  ['洗猫砂盆', /铲/],
  ['吃', /粮|[饭餐罐顿]|出来/],
]

/** What it was, and its name; "化毛膏昨晚忘了给布丁吃" tells that before. */
function missedIn(
  text: string,
  { said, at, end }: Part,
  read: readonly Part[],
): [is?: string, name?: string | undefined] {
  // The first row of the table that fits wins, so words with both 药 and 饭 are a medicine.
  const [is] = missable.find(([, words]) => words.test(said)) ?? []
  if (is) return [is, is === '洗猫砂盆' ? '铲屎' : undefined]
  const marks = marksIn(text.slice(...clauseOf(text, { at, end })))
  const supplement = marks.find(mark => mark.is === 'deed' && mark.kind === 'health')
  const medicine = marks.findLast(mark => mark.is === 'medicine')
  // "早上滴的眼药水，晚上忘了，刚补上"
  const last = read.findLast(part => '药保'.includes(part.is) && part.end <= at)
  // The clause is asked before anything earlier in the text. If that fails too, the pair is empty
  // and `madeUpIn` makes no part of it.
  return supplement ? ['保', supplement.said] : medicine ? ['药', medicine.said] : last ? [last.is, last.said] : []
}

/** "早上的药忘了，晚上才补的", "中午没出粮，七点补了80克", "昨天的药没吃，今天吃了两片", "不肯吃药，最后拌猫条里咽下去了" */
const MADE_UP =
  /补(?:上|了|喂|吃|滴|打|的)+|才肯?[喂吃滴]|(?:才|最后|终于|总算|好不容易|重新|[又自][^，,。；;\s没]{0,3}[回过起]来)[^，,。；;\s没]{0,8}[喂吃咽吞灌塞开][光完]?[了下进]去?|[喂吃滴给]了/g
/** With nothing before it but an hour, it's of what was missed: "晚上的药还没吃，早上的吃了". */
function isOfMissed(text: string, at: number, read: readonly Part[]) {
  const hour = read.findLast(part => part.is === '时' && part.end <= at)
  // In "晚上的药还没吃，早上的吃了" the hour 早上 follows a comma, and only 的 lies between it and 吃了. Any other
  // word in between would give the verb something else to speak of.
  return hour && /[，,\s]$/.test(text.slice(0, hour.at)) && /^(?:的|各|都)?$/.test(text.slice(hour.end, at))
}
const madeUpIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(MADE_UP)].flatMap(({ 0: said, index: at }) => {
    const missed = read.findLast(part => part.is === '没' && part.at < at)
    // Asks whether a deed after the miss is marked already. One whose kind is in `kinds` counts
    // wherever it stands, even behind the match; others count only up to it.
    const isTold = read.some(
      part =>
        heads.has(part.is) &&
        part.is !== '没' &&
        part.end > (missed?.end ?? 0) &&
        // "今天补了一片，晚上再喂今天的": that one is still to come.
        (part.is in kinds || part.at <= at),
    )
    // A plain 吃了 or 喂了 says nothing of making up for it, so it has to pass `isOfMissed`; words
    // with 补, 才 or 终于 need not.
    if (!/[补才最终总好重来]/.test(said) && !isOfMissed(text, at, read)) return []
    // "小黑的消炎药昨晚忘了喂，今天早上补了半片" names it already.
    if (missed && within(text, missed, read, ({ is, end }) => '药保虫'.includes(is) && end <= missed.at)) return []
    const [is, name] = missed ? missedIn(text, missed, read) : []
    const part = is && surely(is, at, said)
    // In "中午没出粮，七点补了80克" the miss is a meal without a name, so the part at 8 says 喂. A name from
    // `missedIn` goes first, and other kinds keep words that start with 补.
    return missed && missed.end <= at && !isTold && part
      ? [{ ...part, said: name ?? (is === '吃' || !said.startsWith('补') ? '喂' : said) }]
      : []
  })

/** "给小黑煮的南瓜他不吃，倒是年糕吃了两口": what one refused is what the other had. */
function refusedBefore({ at: until }: Part, read: readonly Part[]) {
  const before = read.filter(({ is, at }) => (is === '吃' || is === '没') && at < until)
  // Only what was refused since the last meal counts. With no meal before, findLastIndex gives -1
  // and the slice starts at 0, so every refusal is looked at.
  const refused = before.slice(before.findLastIndex(({ is }) => is === '吃') + 1)
  return refused.flatMap(({ said }) => marksIn(said).find(({ is }) => is === 'edible')?.said ?? [])[0]
}

/** "布丁昨天吃了30克，今天吃了40克", "年糕吃了半罐，小黑吃了一点点" */
const ATE =
  /(?<![又再])[吃喂](?=了(?:\d+(?:克|g)|[一两三四五半\d]+[罐包碗盒]|一?点点?儿?|[一两几]口)(?:$|[，,。；;！\s]))|(?<=全)吃(?=[完光]?了(?:$|[，,。；;！\s]))/gi
/**
 * Something earlier has to explain why this is a meal of its own: a refused food, a medicine
 * followed by an amount of two digits or more, or another meal where this clause has its own name.
 * An hour will do instead of a name if that meal was marked by a bare 吃 or 喂. Food told before for
 * all, with neither name nor amount in its clause, rules it out. A refused food then lends its
 * name.
 */
const eatenIn = (text: string, read: readonly Part[]) =>
  [...text.matchAll(ATE)]
    .map(({ 0: said, index }) => surely('吃', index, said))
    .filter(
      part =>
        !within(text, part, read, ({ is }) => heads.has(is)) &&
        // "晚饭换成生骨肉了，年糕吃了80克，小黑吃了120克" names it for all.
        !read.some(
          food =>
            food.is === '吃' &&
            food.at < part.at &&
            !/^[吃喂]/.test(food.said) &&
            !within(text, food, read, ({ is }) => is === '谁' || is === '量'),
        ) &&
        read.some(
          ({ is, said, at }) =>
            at < part.at &&
            ((is === '没' && refusedBefore(part, read) !== undefined) ||
              // "吃完药，一小时后喂了30克"
              (is === '药' && /^.了\d{2,}/.test(text.slice(part.at))) ||
              (is === '吃' &&
                within(text, part, read, ({ is }) => is === '谁' || (is === '时' && /^[吃喂]$/.test(said))))),
        ),
    )
    .map(part => ({ ...part, said: refusedBefore(part, read) ?? part.said }))

/** "出了两份，一份大概15克", "喂两顿，每顿每只25克": how many came. */
const PORTIONS = new RegExp(
  `${NUMBER}([份顿次餐])(?=[，,\\s]*[每一]\\1(?:[每一][只个人猫])?${ABOUT}${NUMBER}(?:克|g|毫升|ml))`,
  'gi',
)
/**
 * The count is marked, not the measure: "两份" in "出了两份，一份大概15克". The measure behind it must repeat
 * the same word, here 份.
 */
const portions = (text: string, read: readonly Part[]) =>
  [...text.matchAll(PORTIONS)]
    .map(({ 0: said, index }) => surely('量', index, said))
    .filter(({ at, end }) => !read.some(part => part.at < end && part.end > at))

export interface Overseen {
  /** What goes with the last name and hour before it. */
  overseen: Part[]
  /** What was drunk, eaten or washed, of which only its own words tell. */
  drunk: Part[]
  /** A meal of which only how it went is told. */
  outcomes: Part[]
  /** How many there were of what is measured next. */
  counted: Part[]
  /** What was missed, and then made up for. */
  madeUp: Part[]
}

/** What nobody marked in a text, and can be nothing else. */
export function overseenIn(text: string, read: readonly Part[]): Overseen {
  // Worked out first because it decides about the doses below: where something was made up for,
  // they are left out, so that one pill isn't told twice.
  const madeUp = madeUpIn(text, read)
  return {
    overseen: [
      ...stools(text, read),
      ...hardly(text, read),
      ...scooped(text, read),
      ...washed(text, read),
      ...playedWith(text, read),
      ...fed(text, read),
      ...played(text, read),
      ...again(text, read),
      ...byAnother(text, read),
      ...shots(text, read),
      ...examined(text, read),
      ...weighed(text, read),
      ...bathed(text, read),
      ...romped(text, read),
      ...caredIn(text, read).map(byVerb),
      ...playedIn(text, read),
      ...walked(text, read),
      ...asEver(text, read),
      ...accidents(text, read),
    ],
    drunk: [
      ...drunkIn(text, read),
      ...eatenIn(text, read),
      ...washedUp(text, read),
      ...sexedIn(text, read),
      ...(madeUp.length ? [] : dosesIn(text, read).map(byVerb)),
    ],
    outcomes: outcomes(text, read),
    counted: portions(text, read),
    madeUp,
  }
}

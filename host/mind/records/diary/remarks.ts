/*
 * Turns what surrounds a told deed into short remarks on its diary entry. `remarksOf` works on one
 * group, before there is an entry, and returns its remarks as a list of strings. `besidesIn` runs
 * over finished entries with the parts that were left free and the illness signs no part covers;
 * it changes `entries` in place, adding to an entry's remarks or splitting an entry in two, and
 * returns what fitted nowhere. Both compare offsets, so parts, names and heads must all have been
 * read from the very `text` that is passed in.
 */
import type { PetRow } from '../../../pets'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { marksIn, type Mark } from '../../sentence/marks'
import { petsIn } from '../../sentence/pets'
import { plainOf } from '../../sentence/read'
import { signs } from '../../sentence/words/signs'
import type { Entry } from './entries'
import { kinds } from './kinds'
import { clauseOf } from '../clauses'
import { ACCIDENT } from './overseen/health'
import { AS_EVER } from './mistaken/words'
import { MACHINE } from './worries'

/** "开了七天｜的药" is told whole. */
const isWithin = (part: Part, parts: readonly Part[]) =>
  parts.some(({ is, at, end }) => is === '况' && at <= part.at && end >= part.end && end - at > part.end - part.at)

/** "猫砂盆旁边有一小摊尿" */
const BESIDE =
  /(?:^|[，,。；;\s])(?:刚|才|又|发现|看[到见]|在)*([^，,。；;\s]{1,8}(?:旁边?|边上|外面?|门口|(?<!早|晚)上|(?<!盆)里))[又还也]*(?:有|发现|看[到见]|多了)了?[^，,。；;\s]{0,5}$/
/** "前爪老公剪的，后爪我剪的" */
const BOTH = /前[爪脚面][^没不]*后[爪脚面][^，,。；;没不]*[剪修]|后[爪脚面][^没不]*前[爪脚面][^，,。；;没不]*[剪修]/
const PARTLY = /尾巴|屁股|[脚爪腿背肚]|擦|[免干]洗/
/**
 * "猫砂换成豆腐的了" has 8 characters and matches, so its clause is kept; a bare "换了猫砂" matches nothing
 * here and gets no remark.
 */
const NEW_SAND = /换成|牌子|豆腐|膨润|矿砂|松木|混合|加|添/
/**
 * Anchored, so the slice must begin at the part itself. "吐了两次" is shut out by the lookahead, as it
 * counts; "吐出来了，又重新喂了一次" gives "吐出来了" and "又重新喂了".
 */
const GIVEN_AGAIN =
  /^(吐(?!了[一两三四几\d])[^，,。；;\s又补再重]{0,4})[，,\s]*((?:后来|然后|我|就)*(?:又|再|重新|补)[^，,。；;\s没]{0,4}[喂吃塞灌补]了)/
/** How it was: in the speaker's words, or told by what stands around. */
export function remarksOf(text: string, { head, parts }: Group, when: string, names: readonly Part[]) {
  function told(part: Part) {
    // "把药吐出来了，又重新喂了一次": it stayed down after all.
    const [all = '', spat, again] = (head.is === '药' && GIVEN_AGAIN.exec(text.slice(part.at))) || []
    // Another 况 inside the matched stretch gets a remark of its own, so joining the two here would
    // tell it twice. The strict `>` keeps the part from finding itself.
    const isTold = parts.some(({ is, at }) => is === '况' && at > part.at && at < part.at + all.length)
    if (all && !isTold) return `${spat}，${again}`
    const [from, to] = clauseOf(text, part)
    // "小黑舔了两口剩下的全叫年糕吃了"
    if (parts.some(({ is, at }) => is === '谁' && at > part.at && at < to)) return part.said
    const whose = names.findLast(name => name.at >= from && name.at < part.at)
    // A name among the group's own parts needs no repeating. Any other is put in: if fewer than 8
    // characters lie between, the text is copied from the name through the part, else the name is
    // set before it, unless it is a count such as "三只". The test is by identity, so `names` must
    // hold the same objects as `parts`.
    if (!whose || parts.includes(whose)) return part.said
    // "小黑那粒舔了两口给我吐地上了" is told in short.
    return part.at - whose.end < 8
      ? text.slice(whose.at, part.end)
      : (/[只个仨们俩都]/.test(whose.said) ? '' : whose.said) + part.said
  }
  const clause = text.slice(...clauseOf(text, head))
  // "加了两升水"
  const poured = head.at - (/[换加倒添][^，,。；;\s]{0,6}$/.exec(text.slice(0, head.at))?.[0].length ?? 0)
  // "换了水布丁喝了好几口" tells two things.
  const next = names.find(({ at }) => at >= head.end)?.at ?? text.length
  // Runs from the pouring verb to the clause's end or the next name, whichever is first, and 14
  // characters at most. In "换了水布丁喝了好几口" that is 0 to 3, "换了水". A "又给" left dangling before a name
  // is cut off.
  const fresh = text
    .slice(poured, Math.min(clauseOf(text, head)[1], next))
    .slice(0, 14)
    .replace(/[还又再也]*给?$/, '')
  const much = parts.flatMap(({ is, said }) => (is === '量' || is === '共' ? said : []))
  // "在沙发上尿的", "尿在沙发上了"
  const isLitter = /[便尿]/.test(head.is)
  const [before = ''] =
    (isLitter && /(?:(?<!现)在[^，,。\s]{1,6}[上里外下边旁]|把[^，,。\s]{1,6})$/.exec(text.slice(0, head.at))) || []
  // Either way a place word such as 上 or 里 has to close it: "尿在沙发上了" gives "在沙发上", and the remark
  // reads "尿在沙发上".
  const [after = ''] =
    (isLitter &&
      /^(?:在[^，,。\s]{1,6}|了?到?我?(?:[^，,。\s]{0,3}[床窝发毯垫板柜包鞋服]))[上里外下边旁]/.exec(
        text.slice(head.end),
      )) ||
    []
  // The remarks come in the order written here, not in that of the text. Most pieces are checked
  // against the parts or against each other, so that nothing is said twice.
  return [
    ...(before || after ? [before + head.said + after] : []),
    ...((isLitter && BESIDE.exec(text.slice(0, head.at))?.slice(1)) || []),
    // "只剪了前爪", "耳朵洗了左边"
    ...(kinds[head.is] === 'cleaningcare' && !BOTH.test(text)
      ? /[前后左右]|一半|^只/.test(head.said)
        ? [head.said.replace(/[洗刷剪掏擦]$/, '$&了')]
        : (/(?<=[洗刷剪掏擦]了)[左右前后][边侧爪脚耳]/.exec(clause) ?? []).filter(
            side => !parts.some(({ said }) => said.includes(side)),
          )
      : []),
    // The list has neither a fountain nor a scoop, and fresh water isn't drunk yet.
    ...(head.is === '洗碗' && !/[碗盆]|^[刷洗冲](?:了|干净)*$/.test(head.said) ? [head.said] : []),
    ...(head.is === '水' ? [fresh, ...much.filter(each => !fresh.includes(each))] : []),
    ...(/铲/.test(head.said) ? ['铲屎'] : []),
    // "猫砂换成豆腐的了", "尾巴洗了一下", but "洗香香啦" says it all
    ...((head.is === '换猫砂' && clause.length < 14 && NEW_SAND.test(clause)) ||
    (head.is === '洗澡' && !/澡/.test(text) && PARTLY.test(clause))
      ? [clause]
      : []),
    ...parts.flatMap(part =>
      part.is === '况' && !(before + after).includes(part.said) && !isWithin(part, parts) ? told(part) : [],
    ),
    // "喝水比平时多"
    ...(
      /^[^，,。]{0,4}?(比(?:平时|之前|昨天|以前)[多少大小]了?[^，,。\s]?)/.exec(text.slice(head.end))?.slice(1) ?? []
    ).filter(each => !parts.some(({ is, said }) => is === '况' && said.includes(each))),
    // "复查了布丁的牙"
    ...(head.is === '病' ? (ORGAN.exec(text.slice(head.end))?.slice(1) ?? []) : []).filter(
      organ => !parts.some(({ said }) => said.includes(organ)),
    ),
    // "又去喝马桶水了"
    ...(head.is === '喝' ? (ODD_WATER.exec(text.slice(Math.max(0, head.at - 3), head.end)) ?? []) : []),
    // "被子湿了，小黑干的"
    ...(head.is === '尿' && head.said === '干'
      ? (ACCIDENT.exec(text) ?? []).map(said => said.replace(/^.*(?:发现|看[到见]|在)/, ''))
      : []),
    // "毛结剪掉了"
    ...(head.is === '梳毛' && /^(?!.*[前后左右]).*[剪剃]/.test(head.said) ? [head.said] : []),
    // "饭后吃的"
    ...(/[前后](?:.{1,4}(?:小时|分钟))?$|空腹|^从/.test(when) ? [when] : []),
  ]
}

/**
 * This has no capturing group because the whole match is spread into the remarks; a group would
 * add a second one. `ORGAN` is the other way round: `slice(1)` keeps its group alone, so "了布丁的牙"
 * after the head gives "牙".
 */
const ODD_WATER = /(?:马桶|鱼缸|花瓶|洗脚|洗澡|地上的?|雨)水/
const ORGAN = /^(?:一?下|了)*[^，,。；;\s]{0,4}?的?(牙[龈齿]?|耳朵|眼睛|肾|心脏|皮肤|肠胃|伤口|猫癣|尿路)/
const HOUR = /一早|[今昨前][早晚天]|早上|[上中下]午|晚上|半?夜|[\d一二两三四五六七八九十]+点/
/** "测血糖8.6，胰岛素打了1个单位": so does what a dose goes by. */
const MEASURED = /血糖\D{0,3}\d/
/** "鼻子上被挠了一道，碘伏擦过了", "三天没拉的小黑终于拉了": what a thing was done for, or how long it took. */
const REASON = /^这[^，,。]*第.次$|被[^，,。]*[咬抓挠]|出血|流血|破了?点?皮|[天夜]没[拉尿]/
/** "年糕胃口蛮好，吃了大半罐" */
const APPETITE = /胃口|食欲|[食饭]量|吃得|能吃/
/** "老挠耳朵，扒开一看黑乎乎的，滴了洗耳液": what was seen there. */
const FOUND = /^用.*[水液]$|黑乎乎|黑黑的|发[红黑炎]|红红的|[红肿臭脏]了?$|有点[红肿臭脏黑]|结痂|耳[垢屎螨]/
/** "终于拉了，又干又硬一大条" */
const LOOKS = /[干硬稀软黑黄臭血]|成[形型条]|黏|毛|泡沫/
const isSign = (mark: Mark) => mark.is === 'worry' && mark.worry in signs

/** "喂了三只罐头，八点年糕全吐出来了": whose it was and when belong to it. */
function whole({ head, whom }: Entry, clause: string, said: string, own: PetRow[]) {
  // An entry without `whom` counts as one pet, so a single name is then not "some" and isn't
  // repeated.
  const isOfSome = own.length > 0 && own.length < (whom?.pets.length ?? 1)
  const names = own.map(({ petname }) => petname)
  if (clause.includes(head.said)) return isOfSome ? names.join('和') + said : said
  // The earlier of name and hour is where the quote begins: "八点年糕全" before "吐出来了" has them at 2
  // and 0, so all of it is kept. A failed search gives -1, which `>>> 0` turns into 4294967295, so
  // without an hour or a name the slice is empty and `said` stands alone.
  const from = Math.min(...(isOfSome ? names.map(name => clause.indexOf(name)) : []), clause.search(HOUR) >>> 0)
  return clause.slice(from) + said
}

const lastNamed = (parts: readonly Part[], before: number) =>
  parts.findLast(({ is, at }) => is === '谁' && at < before)?.said ?? ''

/** What happened and belongs to nothing that was done; but what tells of an illness is kept where a vet will find it. */
export function besidesIn(text: string, entries: Entry[], free: readonly Part[], { parts }: Reading, pets: PetRow[]) {
  // A sign counts only if some part lies in its clause and none overlaps the mark itself, as that
  // one has been read already. Offsets found in what `plainOf` returns are used on `text`, so the
  // two have to line up.
  const unread = marksIn(plainOf(text, pets)).filter(
    mark =>
      isSign(mark) &&
      // "幼儿园运动会晒蔫了" tells of no cat.
      parts.some(part => part.end > clauseOf(text, mark)[0] && part.at < clauseOf(text, mark)[1]) &&
      !(mark.said === '卡住' && MACHINE.test(text)) &&
      !parts.some(({ at, end }) => at < mark.end && end > mark.at),
  )
  const besides: Part[] = []
  // An entry split off in one round is in `entries` for the next, so later places can be joined to
  // it.
  for (const place of [...free, ...unread]) {
    const { at, end, said = text.slice(at, end) } = place
    // "仨都能吃能拉能睡" is told by what it names.
    if (AS_EVER.test(said)) continue
    const isAppetite = APPETITE.test(said)
    const near = entries.filter(({ is }) => !isAppetite || is === '吃')
    // The last entry whose head stands before the place, or else the first one: this is how
    // "尾巴根掉了块毛" reaches the ointment told after it. It's undefined where no entry fits.
    const of = near.findLast(({ head }) => head.at < at) ?? near[0]
    const [clause = ''] = /[^，,。；;！\s]*$/.exec(text.slice(0, at)) ?? []
    // "冻干一人五颗，小黑没给，他肚子不舒服"
    const isOfLast = /^[他她它](?!们)/.test(clause + said)
    // A clause that opens with 他, 她 or 它 names nobody, so the last 谁 before it is taken: in
    // "小黑没给，他肚子不舒服" that is 小黑. 他们 is left out, as it means more than one.
    const own = petsIn(clause + said, pets).concat(isOfLast ? petsIn(lastNamed(parts, at), pets) : [])
    // "三只都剪了，小黑剪出血了" is told of one only.
    const isOfAll = !own.length || own.length === (of?.whom?.pets.length ?? 1)
    const isOfLitter = of && '便尿'.includes(of.is) && LOOKS.test(said) && (end <= of.head.at || at >= of.head.end)
    // "尾巴根掉了块毛，擦了药膏": what was seen before tells why.
    const isFinding =
      of &&
      (FOUND.test(said) || (end <= of.head.at && '药病'.includes(of.is))) &&
      ['cleaningcare', 'medication', 'treatment'].includes(kinds[of.is]!)
    // All named pets must belong to the entry, so a remark on a cat that had no part in it is
    // never put there; where nobody is named this holds by itself. A measured value or an illness
    // sign may tell of some of the pets only, which is what splits the entry below, while the
    // other grounds need all of them.
    if (
      of &&
      ((isAppetite && isOfAll) ||
        MEASURED.test(said) ||
        ((REASON.test(said) || isFinding || isOfLitter) && isOfAll) ||
        marksIn(said).some(isSign)) &&
      own.every(pet => of.whom?.pets.includes(pet))
    )
      if (own.length && !isOfAll) {
        // "化毛膏每只两厘米，布丁吐了" stands with her alone.
        of.whom = { pets: of.whom!.pets.filter(pet => !own.includes(pet)) }
        // With three pets and one named, the old entry keeps two and this one gets the third.
        // Remarks are copied into a new array, so what is added to one entry later doesn't show in
        // the other.
        entries.push({ ...of, whom: { pets: own }, remarks: [...of.remarks, whole(of, clause, said, own)] })
      } else of.remarks.push(isAppetite ? said : whole(of, clause, said, own))
    else if ('sure' in place) besides.push(place)
  }
  return besides
}

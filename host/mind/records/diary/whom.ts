import type { PetRow } from '../../../pets'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import { marksIn } from '../../sentence/marks'
import { petsIn, whomIn, type Whom } from '../../sentence/pets'
import { doing } from './doing'
import { kinds } from './kinds'
import { clauseOf, eachIn, isExcept, isHidden, isOfHalf } from '../clauses'

/** The rest of them: "另外两个". */
export const OTHERS = /其他|其它|其余|剩下|另外|别的|[那另][两俩]/
const LEFT = /^(?:剩|没吃完|没怎么|[只就][吃喝舔]|(?:有点|偏|是|拉)*[软稀硬])/
const MOST = /^第一个[吃喝]|^[^，,。；;\s]{0,5}最[多少快慢香积高猛凶欢疯远](?![^，,。；;\s]*[\d十])/
const ALL_DONE = /^[^。；;]*[，,\s]都(?:给)?[擦洗剪刷梳掏](?:了|过|完|干净)+(?=$|[，,。；;！\s])/
/** What one did with it, after all had theirs. */
const TELLS = /^[^，,。；;\s多少]{0,3}(?:把|抢|偷|剩|[没不]|舔|吐)/
/** But "早晚各半片" speaks of hours. */
const every =
  /(?:每个猫|(?<!我)[每各一][只个猫人](?:[补喂给倒放加添分]了?)?|(?<!早晚|中晚|两[顿次]|点[^，,。；;]{1,6}点半?|[和跟、][早中晚]上?)各(?:都|喂|给|倒|放)*了?)\s*$/

/** Answers whom what a sentence tells is about, by all the names in it. */
export function whomOf(text: string, reading: Reading, groups: readonly Group[], pets: PetRow[]) {
  const names = reading.parts.filter(({ is }) => is === '谁')
  const named = pets.filter(pet => names.some(({ said }) => petsIn(said, [pet]).length))
  const rest = (some: PetRow[]) => pets.filter(pet => !some.includes(pet))
  const isUndone = ({ head }: Group) => head.is === '没' || head.is === '后'
  /** "想给年糕刷牙，她钻床底下去了，最后就刷了左边": what came to nothing at first was done to the same cat. */
  const isDoneSince = (undone: Group, name: Part) => {
    const said = text.slice(...clauseOf(text, undone.head))
    return groups.some(
      group =>
        !isUndone(group) &&
        group.head.at > undone.head.at &&
        !names.some(({ at }) => at > name.at && at < clauseOf(text, group.head)[1]) &&
        doing.some(([is, of]) => is === group.head.is && of.test(said)),
    )
  }
  /** Of whom it's only told what didn't happen. */
  const without = names.filter(name => {
    const own = groups.filter(({ parts }) => parts.includes(name))
    // "小黑减肥第五天，早晚各25克干粮，没加餐" tells of him what he had as well.
    const next = groups.find(({ head }) => head.at > name.at)
    const isAbout =
      next && !isUndone(next) && !names.some(({ at }) => at > name.at) && clauseOf(text, next.head)[0] >= name.end
    return (
      !isAbout &&
      !own.some(group => isUndone(group) && isDoneSince(group, name)) &&
      own.length > 0 &&
      own.every(group => isUndone(group) || group.head.at < name.at) &&
      own.some(isUndone)
    )
  })

  /** "屎铲了，小黑的药忘了喂" excepts nobody from scooping. */
  function isOfAnother(head: Part) {
    const said = groups.filter(isUndone).map(({ head, parts }) => {
      const [from, to] = clauseOf(text, head)
      // Of "喂粮铲屎小黑没参与玩" only what stands after the name.
      const name = parts.find(({ is, at }) => is === '谁' && at >= from && at < head.at)
      return text.slice(name?.at ?? from, to)
    })
    const about: string[] = marksIn(said.join()).flatMap(mark =>
      mark.is === 'deed' ? (mark.name ?? mark.kind) : mark.is === 'medicine' ? 'medication' : [],
    )
    if (/[没不][^，,。；;]{0,3}玩/.test(said.join())) about.push('playplay')
    return about.length > 0 && !about.some(each => each === head.is || each === kinds[head.is])
  }

  function read(some: Part[], itself = false): Whom<PetRow> | undefined {
    const said = some.map(part => part.said).join('和')
    if (/^[都全]+$/.test(said)) return { pets }
    const own = petsIn(said, pets)
    // "除了小黑，都吃了", "给仨猫都梳了毛，除了布丁"
    const excepted = some.filter(part => isExcept(text, part))
    const out = petsIn(excepted.map(({ said }) => said).join('和'), pets)
    // "除了布丁都吃光了，布丁剩了一半": she had some, too.
    const isLeft = some.some(
      part => !excepted.includes(part) && /^[^，,。；;\s]{0,2}(?:剩|没怎么|[只就]吃)/.test(text.slice(part.end)),
    )
    if (out.length && isLeft) return { pets }
    // "除了小黑剩了小半碗，另外两个都光盘"
    if (out.length && excepted.length === 1 && LEFT.test(text.slice(excepted[0]!.end))) return { pets: out }
    if (out.length) return { pets: itself ? out : rest(out) }
    if (!own.length && OTHERS.test(said))
      return named.length ? { pets: rest(named) } : { pets: [], open: pets.length - 1 }
    const whom = whomIn(said, pets) ?? (/^一[只个人猫]/.test(said) ? { pets } : whomIn(`${said}都`, pets))
    // "布丁跟年糕…，它俩…", "剪了俩，剩年糕跑了"
    const left = rest(named)
    return whom?.open === named.length ? { pets: named } : whom?.open === left.length ? { pets: left } : whom
  }

  return function whomOfGroup({ head, parts }: Group): Whom<PetRow> | undefined {
    // "刷牙布丁搞定，剩下两个明天"
    // But "除了布丁不能吃牛肉，另外两个一人一罐" and "布丁一根猫条，另外的都没给" tell of them.
    const later = ({ said, at }: Part) =>
      OTHERS.test(said) && !'没后'.includes(head.is) && groups.some(group => isUndone(group) && group.head.at > at)
    const own = parts.filter(part => part.is === '谁' && !later(part))
    // "猫粮都添了，小黑那份多给了点"
    const isForAll = /都[添加放倒喂]了$/.test(text.slice(...clauseOf(text, head)))
    if (isForAll && names.length && names.every(({ at, end }) => at > head.end && text.startsWith('那份', end)))
      return { pets }
    // "早饭布丁40克…，晚上每只再来一条猫条"
    if (!own.length && eachIn(text, head) >= 0) return { pets }
    // "早上各喂了50克，结果小黑把年糕那份也抢了一半": he did so with what each had.
    const [start, stop] = clauseOf(text, head)
    const isOfEach =
      /(?:[每各][只个人猫]|一[人猫]|(?<!早晚|中晚)各)(?:都|喂|给|倒|放)*了?[\d一二两三四五六七八九十半]/.test(
        text.slice(start, stop),
      ) && own.every(name => name.at >= stop && TELLS.test(text.slice(name.end, clauseOf(text, name)[1])))
    if (own.length && isOfEach) return { pets }
    // "铲了四坨尿两坨便便，布丁蹭了我好久": whose they are, nobody knows.
    const isOfBox =
      '便尿'.includes(head.is) &&
      /铲/.test(text.slice(start, stop)) &&
      own.every(({ at, end }) => at >= stop && !text.slice(0, at).endsWith('是') && text[end] !== '的')
    if (own.length && isOfBox) return
    // "耳朵：布丁干净，年糕左边有点黑，都擦了"
    const lastName = names.at(-1)?.end ?? text.length
    if (
      kinds[head.is] === 'cleaningcare' &&
      names.every(({ at }) => at > head.end) &&
      ALL_DONE.test(text.slice(lastName))
    )
      return { pets: named }
    if (own.length) {
      // "七点喂的猫粮，布丁抢得最多": the others had some, too.
      // But "布丁最少，才30" tells how much it was.
      const isCounted = parts.some(({ is, at }) => is === '量' && at > own[0]!.end)
      if (!isCounted && own.every(({ at, end }) => at > head.end && MOST.test(text.slice(end)))) return { pets }
      // "体检没毛病，就布丁有点牙结石"
      const [first] = own
      const isOfAll =
        head.is === '病' &&
        /(?:没(?:毛病|事|问题)|正常|健康|合格)[^。；;]*(?:就|只有)$/.test(text.slice(head.end, first!.at))
      if (isOfAll) return { pets }
      // "带三只去年检，小黑有牙结石": the others were there, too.
      const group = head.is === '病' && own.find(({ said }) => /只|[仨俩们都]$/.test(said))
      const whom = read(group ? [group] : own, head.is === '没')
      // "三只都滴了，除了布丁"
      const except = names.filter(name => !own.includes(name) && isExcept(text, name)).map(({ said }) => said)
      const out = head.is === '没' || head.is === '后' ? [] : petsIn(except.join('和'), pets)
      return whom && out.length && whom.pets.length === pets.length ? { pets: rest(out) } : whom
    }
    // Bowls and litter boxes are of no cat in particular.
    if (kinds[head.is] === 'cleaningdisinf' || head.is === '水') {
      // "水换了，布丁躲床底下没见着" tells something else of her.
      const isOwn = names.some(
        name =>
          name.at < clauseOf(text, head)[1] ||
          text.slice(...clauseOf(text, name)).length < 6 ||
          // "换了水，布丁马上过来喝"
          (head.is === '水' && /喝/.test(text.slice(name.end, clauseOf(text, name)[1]))),
      )
      if (named.length === 1 && !without.length && isOwn) return { pets: named }
      // "三只一猫半个罐头，水也换了"
      const last = head.is === '水' && groups.findLast(group => group.head.at < head.at && group.head.is !== '水')
      return last ? whomOfGroup(last) : undefined
    }
    // "每只一勺干粮加点鸡胸肉"
    const [before] = groups.filter(group => group.head.at < head.at).slice(-1)
    const isAdded = before && /^[^，,。；;]{0,4}[加拌配][^，,。；;]{0,2}$/.test(text.slice(before.head.end, head.at))
    if (isAdded) return whomOfGroup(before)
    // "耳朵都洗过了，年糕那只黑乎乎的"
    const [from, to] = clauseOf(text, head)
    const isAlone = (name: Part) => text.slice(...clauseOf(text, name)).replace(/的$/, '') === name.said
    // "粮水都加了" is all there is.
    const isAll =
      /(?:全(?!是)|都)(?!加|添|倒|放|换|铲|是[^，,。；;]{1,5}[喂给铲弄])/.test(text.slice(from, to)) &&
      names.every(name => name.at >= to && !isAlone(name))
    if (!own.length && isAll && names.length) {
      const except = names.filter(name => isExcept(text, name)).map(({ said }) => said)
      return { pets: rest(petsIn(except.join('和'), pets)) }
    }
    // "饿得小黑直嚎，吃了足足70克"
    const heard = names.length ? [] : petsIn(text, pets)
    if (heard.length === 1) return { pets: heard }
    // "陪他们玩", "猫都喂了"
    if (
      !names.length &&
      /(?<![我你咱人])们|大家|所有猫|全部光盘|都有份|猫咪?[都全]|(?:^|[，,\s说])都(?:吃|喂)[了完光过]/.test(text)
    )
      return { pets }
    // "每只三十克"
    if (parts.some(({ is, at }) => is === '量' && every.test(text.slice(0, at)))) return { pets }
    // Where names stand in a sentence, somebody of them is meant.
    const near = (name: Part) =>
      Math.max(...parts.map(part => reading.together(part, name)), reading.together(head, name))
    const possible = names
      .filter(name => !without.includes(name) && !isHidden(text, name))
      .toSorted((a, b) => near(b) - near(a))
    const [nearest] = possible
    const last = possible.filter(({ at }) => at < head.at).toSorted((a, b) => b.at - a.at)[0]
    // "老伴七点喂的猫 我九点给小黑滴的眼药": she is told of something else only.
    const isOther =
      nearest &&
      !isAlone(nearest) &&
      nearest.at > head.end &&
      near(nearest) < 0.3 &&
      /[，,。；;\s]/.test(text.slice(head.end, nearest.at))
    if (isOther && (!last || isOfAnother(head))) return
    const meant = nearest && (possible.length === 1 || near(nearest) > 0.3) ? nearest : last
    if (meant) return read([meant], head.is === '没')
    // "年糕不吃新粮，只吃旧的那几颗": who refused one thing had another.
    const isInstead = '吃喝'.includes(head.is) && without.every(({ at }) => at < head.at)
    if (!possible.length && named.length === 1 && without.length && isInstead) return { pets: named }
    // "药就喂上一次，小黑躲床底下不出来"
    if (!possible.length && head.is === '药' && named.length === 1 && !without.length) return { pets: named }
    // "大宠爱滴上了，布丁没滴": the others had it.
    const left = pets.filter(pet => without.some(({ said }) => petsIn(said, [pet]).length))
    if (possible.length || !left.length || left.length === pets.length || head.is === '没' || isOfAnother(head)) return
    // "消炎药早晚各半片，布丁早上那顿吐了": nobody takes another's medicine.
    // But "今天喂了药小黑没喂" tells only who had none.
    const isOnce = groups.some(
      each => isUndone(each) && /早|中午|晚|点|[那这一][次顿片颗]/.test(text.slice(...clauseOf(text, each.head))),
    )
    if (head.is === '药' && !isOnce) return
    // "牙只刷了左边，右边小黑不让碰": the first half was his, too.
    const isHalf = without.some(name => isOfHalf(text, name))
    return { pets: head.is === '药' || isHalf ? left : rest(left) }
  }
}

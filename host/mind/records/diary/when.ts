import type { HostTime } from '../../../core/context'
import type { Part, Reading } from '../../parts'
import type { Group } from '../../parts/groups'
import type { Moment } from '../../sentence/clock'
import { isBare } from './kinds'
import { clauseOf } from '../clauses'
import { FED_BEFORE } from './links/hours'
import { hoursIn, momentsIn } from './moments'

/** "八点喂的" can be morning or evening. */
const BARE = /(?<![\d十])(?:1[01]|[6-9]|十一?|[六七八九])(?:点(?!了|点)|:\d\d)/

/** "四点起来喂的" */
const SMALL = /^(?:[1-5]|[一二两三四五])点/

/** From when on somebody else looked after them. */
const LEFT_ON =
  /((?:上?个?(?:周|星期|礼拜)[一二三四五六日天]|\d{1,2}[号日]|[昨前]天))(?:早上|下午|晚上|就|才|去)*(?:出差|出门|外地|走|离开|回老家|飞)/
const MEAL = /[早午中晚][饭餐]|夜宵|宵夜/g
/** "七点喂了粮，十点睡觉" tells of an evening, too. */
const SOON = 3 * 3_600_000
const HALF_A_DAY = 12 * 3_600_000
const ASIDE = /昨晚|昨天晚上|昨[天儿]|前[天晚]/

/** Answers when the things were that a sentence tells one after the other, and in which words it says so. */
export function whenOf(text: string, { parts: all }: Reading, now: number, time: HostTime) {
  const at = (hour: number) => time.start(time.day(now)) + hour * 3_600_000
  const hours = all.filter(({ is }) => is === '时')
  const around = hours.reduce((rest, { said }) => rest.replace(said, ' '), text)
  // "昨晚忘记录了，十点多喂的", "补昨天的：晚上九点…"
  const [day = ''] =
    /(?<=补(?:一下|记|录|一?[个条笔顿])?)(?:昨[天晚]|前[天晚])(?=的)|(?:昨晚|昨天晚上|昨[天儿]|前[天晚])(?=[^，,。的]{0,4}(?:忘|没[记写])|的?(?:记漏|漏[记了]))/.exec(
      text,
    ) ?? []
  // "早上出门急，七点多喂的" was no evening.
  const isLate = /晚饭|晚餐|夜宵|宵夜|加班/.test(around)
  const isEarly =
    /早上|早晨|一早|上午|早饭|早餐|起床|早起|早班|夜班(?:回|下|刚)|下夜班|通宵/.test(around) ||
    // "晚饭时在睡觉，九点多才爬起来吃"
    (!isLate && /(?<!想)起来|醒|还在睡/.test(around))
  const told = hoursIn(text)
  // "六点半喂的，九点又加了点", said at ten in the evening, was the same evening.
  const isEvening = told.every(
    (hour, index) =>
      !/[早晚午夜]/.test(text) &&
      hour > 5 &&
      hour < 12 &&
      hour >= (told[index - 1] ?? 0) &&
      at(hour + 12) <= now + SOON,
  )
  // "07:10", and "7:10" beside "18:30"
  const isClock = /(?<![\d.])0\d[:：点]/.test(text) || told.some(hour => hour > 12)
  const half = isClock ? 'early' : isEarly ? 'early' : isLate ? 'evening' : told.length === 1 || isEvening ? 'late' : ''
  /** Whether anything tells morning from evening. */
  const context = /[早晚夜午]|凌晨|起床|(?<!想)起来|睡|[上下]班|放学|到家|前$/.test(text)
  let before: Moment | undefined
  let meal = ''

  return ({ head, parts }: Group, name: string) => {
    // Of "周三还是周四" the first will do, where it's pointed at.
    const own = parts.filter(({ is, at }) => is === '时' && !text.slice(0, at).endsWith('还是'))
    // "从昨天就没拉，刚给她喂了点南瓜泥", "昨晚吐了，刚吃了点粮", "月初4.1现在4.3"
    const [from] = clauseOf(text, head)
    const isNow = /刚(?!好)(?:刚|才)?(?:(?![\d一二两三四五六七八九十][点:：])[^，,。])*$|现在[^，,。\d]{0,3}$/.test(
      text.slice(from, head.at),
    )
    if (isNow && own.every(({ at, said }) => at < from || said.startsWith('刚')))
      return { when: undefined, said: '', open: false }
    // One hour at the beginning is that of all.
    // "中午吐了个毛球，晚饭照吃"
    const isMeal = /^[早中午晚]饭$/.test(head.said)
    // "年糕5.1，上周5.3，布丁3.9": hers is of now.
    const isAside = all.some(({ is, at }) => is === '重' && head.is === '重' && at < (hours[0]?.at ?? 0))
    // "中午喂过罐头了，我不知道又喂了一罐" and "中午那顿没吃上，我回来补了30克" tell of now, too.
    const passed = text.slice(hours[0]?.end ?? head.at, head.at)
    const isAgain =
      FED_BEFORE.test(passed) ||
      /没[出吃喂][^。；;]*补(?![记录写一])[^，,。；;\s]{0,6}$|一[粒口]都?没[动吃碰][^。；;]*才[^，,。；;\s]*$/.test(
        passed,
      )
    const times =
      own.length || isAgain || isMeal || isAside || hours.length !== 1 || hours[0]!.at > head.at ? own : hours
    // "我周二出差，这几天年糕每天吃20克"
    const [, left] = LEFT_ON.exec(text) ?? []
    const inFull = ({ said }: Part) => {
      if (left && /^这[几两]天$/.test(said)) return `${left}到今天`
      return said === '这两天' && /每天|天天/.test(text) ? '昨天到今天' : said
    }
    const words = times.map(inFull).join(' ')
    // "晚饭没怎么动，就舔了两口汤" tells one as well.
    const isNamed = isBare(name) && /[早中午晚夜]/.test(name) && !/刚|现在/.test(text)
    // "晚饭九点才喂上，小黑40g布丁30g": both had it then.
    if (isNamed && (own.length || !meal.startsWith(name))) meal = name + own.map(({ said }) => said).join('')
    // "昨天加班到十一点才喂"
    const [first] = times
    const [aside = ''] = (first && ASIDE.exec(text.slice(clauseOf(text, first)[0], first.at))) || []
    // "昨晚忘了记，昨天八点喂的" was in the evening; "今天中午补的" wasn't yesterday.
    const hasDay = /[今昨前][天晚早儿日夜]|周|星期|礼拜|[号月]/.test(words) && !(day && words.includes(day[0]!))
    const isMarked = hours.some(({ said }) => said.includes(aside))
    // "从昨天开始年糕拉稀" tells of now.
    const since = first && text.slice(0, first.at).endsWith('从') ? `从${first.said}` : (first?.said ?? '')
    // Of "三天前开始每天吃一片" only today's is written down.
    const isDaily = /每天|天天/.test(text)
    if ((isDaily || since.startsWith('从')) && first && /^(?:就|才)?(?:开始|起)/.test(text.slice(first.end)))
      return { when: undefined, said: `从${since.replace(/^从/, '')}开始`, open: isDaily && !since.includes('今') }
    // "昨晚吃了药，今早忘了，中午补的"
    const last = hours.findLast(({ at }) => at < (first?.at ?? 0))
    const isToday = !day && last?.said.startsWith('今') && before !== undefined && before.day < time.day(now)
    const spoken = words && (hasDay ? '' : isToday ? '今天' : day || (isMarked ? '' : aside)) + words
    // "昨天晚饭布丁吃了40克", "午餐吃鸡肉"
    const named = ('吃喝'.includes(head.is) && text.slice(clauseOf(text, head)[0], head.end).match(MEAL)?.at(-1)) || ''
    // "刚喂完，每人35克" is now for all of them.
    if (spoken === '刚' && '吃喝'.includes(head.is)) return { when: undefined, said: '', open: false }
    const isExact = /早|上午|中午|下午|晚|夜|凌晨|点|[:：]|前$/.test(spoken)
    const said = spoken ? spoken + (isExact ? '' : named) : '吃喝'.includes(head.is) ? meal || named : ''
    const daily = /每天|天天/.test(text.slice(times.at(-1)?.end ?? text.length).slice(0, 8))
    const noted = /补|想起|忘/.test(text)
    // But "周末给三只都洗了澡" tells of cats, not of days.
    const every = /^[^，,。]{0,3}(?:每天|天天)|^[^，,。只们俩仨个]{0,3}都/.test(
      text.slice(times.at(-1)?.end ?? text.length),
    )
    // "六点出了20克，中午又出20克"
    // "早上没吃，九点才吃的"
    const isLateMorning =
      first &&
      /^[多半]?才/.test(text.slice(first.end)) &&
      /早[上饭餐]|上午/.test(text.slice(0, first.at)) &&
      !/[午晚夜]/.test(text.slice(0, first.at).replace('上午', ''))
    const isBeforeNoon =
      isLateMorning || (first && hours.some(({ at, said }) => at > first.at && /上午|中午|下午/.test(said)))
    const when = said
      ? momentsIn(said, every, isBeforeNoon ? 'early' : half, before, now, time, { daily, noted })
      : undefined
    before = when?.at(-1) ?? before
    // "九点多铲的", said before ten
    const isRecent = when !== undefined && now - when[0]!.at < 3_600_000
    // "老公说他六点喂过了": the last time that it was six.
    const isOver = /^[^，,。；;\s]{0,3}[吃喂滴打]过/.test(text.slice(times.at(-1)?.end ?? text.length))
    // "四点起来和面"
    const isUp = /^[多半]?[^，,。；;\s]{0,2}(?:起来|起床|爬起来|出门)(?!喂)/.test(
      text.slice(times.at(-1)?.end ?? text.length),
    )
    // "十点半", said at a quarter to ten in the evening, was in the morning.
    const isEither = when?.some(({ at, hour = 0 }) => hour > 11 || at + HALF_A_DAY <= now)
    return {
      when,
      said,
      open:
        (!context &&
          !isClock &&
          BARE.test(said) &&
          isEither === true &&
          !said.includes('到现在') &&
          !isRecent &&
          !isOver) ||
        (isEarly && SMALL.test(said) && !isUp),
    }
  }
}

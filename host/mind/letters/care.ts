import { shortDay } from '../../core/time'
import type { Entry } from '../../health/diary'
import { comings, things, timesIn, type Finding, type Pages } from './findings'
import { retell } from './remarks'
import { count } from './speech'

/** What is done to a cat and around it: how much there is to tell, and what it thinks of it. */
const opinions = new Map<string, [worth: number, asides: string[]]>(
  Object.entries({
    洗澡: [90, ['这件事，我们以后再谈。', '我湿的时候比较小，请不要告诉别的猫。', '水是用来喝的，我再说一次。']],
    剪指甲: [70, ['沙发松了一口气。', '还会长的，我不着急。', '从今天起，我走路没有声音了。']],
    剃脚毛: [66, ['转弯的时候，请叫我赛车手。', '脚底凉快多了。']],
    洗耳朵: [64, ['以后开罐头，别想瞒着我。', '你小声说的话，我现在也听得见。']],
    擦眼屎: [46, ['这下看你看得更清楚了。', '眼睛大，总会有点事。']],
    梳毛: [48, ['梳下来的，都算送你的。', '脖子那里，可以再来几下。', '一根一根都是我的心意。']],
    刷牙: [44, ['牙刷是你的主意，口味是我的条件。', '牙齿白了，笑不笑看心情。', '罐头和牙齿，都要保持新鲜。']],
    消毒: [60, ['家里闻起来不像我的了，得重新蹭一遍。', '干净是干净，我的签名也没了。']],
    换猫砂: [58, ['新砂我来剪彩。', '第一个脚印，照例归我。', '沙滩开放了。']],
    洗猫砂盆: [54, ['办公室翻新，值得表扬。', '这么干净，我都不好意思了。只是差一点。']],
    洗碗: [36, ['碗干净了，就是该装饭的意思。', '照得见我的脸，说明里面没有饭。', '洗得再干净，我也记得上一顿。']],
    换滤芯: [52, ['水的味道，就是没有味道。', '喝得出来，我舌头很灵。', '小瀑布又精神了。']],
    换干燥剂: [50, ['那个小包不是零食，我知道，我只是问问。', '脆的归脆的，潮的归你。']],
  }),
)

/** "刷了牙", "刷了三次牙". */
const did = (name: string, often = '') =>
  opinions.has(name) ? `${name[0]}了${often}${name.slice(1)}` : `做了${often}${name}`

export function care(pages: Pages): Finding[] {
  const { on, onDays } = timesIn(pages)
  const all = ({ cleaningcare, cleaningdisinf }: Pages['now']) => [...cleaningcare, ...cleaningdisinf]
  const remarks = (entries: Entry<'cleaningcare' | 'cleaningdisinf'>[]) =>
    entries.map(({ day, name, content }) => ({ day, beside: name, about: name, said: content }))
  const { fresh } = comings(pages, things(pages.now.cleaningcare), things(pages.past.cleaningcare))
  return [
    ...things(all(pages.now)).map(({ name, days }) => {
      const first = fresh.some(each => each.name === name)
      const [worth, asides] = opinions.get(name) ?? [50, ['我配合了，请记在账上。', '谢谢，虽然不是我提的。']]
      return {
        worth: worth + (first ? 15 : 0),
        about: name,
        ways: [
          first
            ? `${on(days[0]!)}第一次${name}。`
            : onDays(days)
              ? `${onDays(days)}${did(name)}。`
              : `${did(name, count(days.length))}。`,
        ],
        asides,
      }
    }),
    ...retell(pages, remarks(pages.now.cleaningcare), remarks(pages.before.cleaningcare), 74),
  ]
}

const guards: [RegExp, string[]][] = [
  [/外驱/, ['想搭车的跳蚤，请坐下一班。', '我的毛里只住我一个。']],
  [/内驱/, ['肚子里，只招待我自己的晚饭。', '我一个人吃饭，就我一个人吃。']],
  [/驱/, ['不请自来的，都请出去了。']],
  [/.*/, ['打针的事我不计较，零食可以算赔礼。', '勇敢的猫，值得一根猫条。']],
]

/** Dewormings and vaccines, each with how long ago it was last. */
export function guarding(pages: Pages): Finding[] {
  const all = ({ insectrepellent, vaccinum }: Pages['now']) => [
    ...insectrepellent.map(({ day, name }) => ({ day, name, verb: '做了' })),
    ...vaccinum.map(({ day, name }) => ({ day, name, verb: '打了' })),
  ]
  const { on } = timesIn(pages)
  return all(pages.now).map(({ day, name, verb }) => {
    const last = all(pages.past).findLast(each => each.name === name)
    const since = last
      ? `，上一次是${last.day.slice(0, 4) === day.slice(0, 4) ? '' : `${last.day.slice(0, 4)}年`}${shortDay(last.day)}`
      : '，日记里头一回'
    return {
      worth: 60,
      ways: [`${on(day)}${verb}${name}${since}。`],
      asides: guards.find(([words]) => words.test(name))![1],
    }
  })
}

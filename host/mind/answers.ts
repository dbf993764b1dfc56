import type { PetRow } from '../pets'
import { dayAfter } from '../core/time'
import { aboutFood, advices, unknownFood } from './advice'
import { tellCupboard } from './home/cupboard'
import { tellCondition, tellDays, tellLast, tellWeight, type Home } from './home/diary'
import { tellMoney } from './home/money'
import { noteOn, sameBefore } from './home/notes'
import { tellProfile } from './home/profile'
import { daysIn, type Span } from './sentence/days'
import { thingsIn } from './sentence/kinds'
import { petsIn } from './sentence/pets'

export interface Asked {
  text: string
  /** What the same person asked before, the newest last. */
  before: string[]
  /** Those it can be about. */
  pets: PetRow[]
  /** The days of a report that belongs to it. */
  report?: Span
}

const courtesies: [RegExp, string][] = [
  [/^(?:你好|您好|嗨|哈喽|hi|hello|在吗|早上好|晚上好|早安|晚安)/i, '喵～我在呢。想问毛孩子的什么事？'],
  [/谢谢|多谢|辛苦了|太好了|^好的?[。！!]*$/, '不客气喵，它们好好的就好。'],
  [
    /去世|离世|喵星|(?:猫|它).{0,2}死了/,
    '抱抱你。它这一生有你陪着，一直被好好爱着。想它的时候，可以翻翻日志里的日子。',
  ],
  [/^(?:请|麻烦)?(?:帮我)?记(?:一下|录一下|上)/, '切换到“智能录入”再说一遍，核对一下就能存。'],
  [/提醒我/, '我还不会定提醒。在“我的”里点“提醒”，就能加上。'],
  [
    /你是谁|你叫什么|你会(?:做)?什么|你能(?:做|干|帮)|怎么用/,
    '我是zor，一只会照顾猫的猫。\n\n- 翻日记：今天吃了多少、上次驱虫是哪天\n- 看家里：猫粮还有多少、什么快过期了、这个月花了多少\n- 出主意：不吃饭、拉肚子、多久洗一次澡\n\n拿不准的我会直说，急事请先去医院。',
  ],
]

const wantsAdvice =
  /怎么办|咋办|怎么回事|什么(?:时候|情况).{0,3}(?:要|该|能|可以)|(?:一天|每天|一顿)(?:该|要|应该)?[喂吃喝玩睡](?!了)|为什么|为啥|能不能|可不可以|可以|能.{0,8}吗|要不要|需要|应该|该|怎么(?!样)|如何|多久.{0,4}一次|几次(?:合适|好)|正常吗|严重|要紧|有毒|有害/
const wantsRecords =
  /什么时候|哪天|上次|上一次|最近一次|最后一次|多久没|[几多]少?天没|多少|几[次顿回]|(?:吃|喝|玩|拉|用|做)了?(?:些|点)?(?:什么|啥)|了吗|了没|过吗|过没|记录|怎么样|变化|有没有|够|还剩/
const wantsLast = /什么时候|哪天|上次|上一次|最近一次|最后一次|多久没|[几多]少?天没|多久了|过吗|过没/

/** Whom, which days and what a question is about. */
function understand({ text, before, pets }: Asked, home: Home) {
  const today = home.time.day(home.now)
  // "那年糕呢？" asks the same once more.
  const short =
    /^那?.{1,12}呢[?？]?$/.test(text) && !thingsIn(text).length && !advices.some(({ asks }) => asks.test(text))
  const again = short ? before.findLast(each => !/呢[?？]?$/.test(each)) : undefined
  const named = [text, again ?? ''].map(each => petsIn(each, pets)).find(found => found.length)
  return {
    pets: named ?? pets.slice(0, 3),
    span: daysIn(text, today) ?? (again ? daysIn(again, today) : undefined),
    topic: pets.reduce((rest, { petname }) => rest.replaceAll(petname, ' '), again ?? text).trim(),
  }
}

/** What diary, cupboard and account book say about a question. */
export function recordsOn(asked: Asked, home: Home) {
  const { topic, pets, span } = understand(asked, home)
  return tellMoney(topic, home, span) ?? tellCupboard(topic, home) ?? fromDiaries(topic, home, pets, span)
}

/** Answers by rules, from what the host knows; nothing where it knows nothing. */
export function answer(asked: Asked, home: Home) {
  const { topic, pets } = understand(asked, home)
  const courtesy = courtesies.find(([asks]) => asks.test(asked.text))
  if (courtesy) return courtesy[1]
  const food = aboutFood(topic, pets.length === 1 ? pets[0] : undefined)
  if (food) return food
  const fitting = advices.filter(({ asks }) => asks.test(topic))
  const counsel = () => (fitting.length ? advise(fitting, home, pets, asked.report) : undefined)
  return wantsRecords.test(topic) && !wantsAdvice.test(topic)
    ? (recordsOn(asked, home) ?? counsel())
    : (counsel() ?? unknownFood(topic) ?? recordsOn(asked, home))
}

/** Says the first; the others only help to find out whether it's an old worry. */
function advise(fitting: typeof advices, home: Home, pets: PetRow[], report?: Span) {
  const { says, title, home: steps = [], vet = [], diary } = fitting[0]!
  const notes = pets.flatMap(pet => [sameBefore(fitting, home, pet, report), diary ? noteOn(diary, home, pet) : ''])
  return [
    typeof says === 'string' ? says : says(pets.length === 1 ? pets[0] : undefined, home.time.day(home.now)),
    notes.filter(Boolean).join('\n\n'),
    steps.length && `**${title}**\n\n${steps.map((step, index) => `${index + 1}. ${step}`).join('\n')}`,
    vet.length && `**出现这些就去医院**\n\n${vet.map(sign => `- ${sign}`).join('\n')}`,
  ]
    .filter(Boolean)
    .join('\n\n')
}

const asksCondition =
  /身体|健康|状态|^\s*(?:它们?|猫咪?)?\s*(?:最近|今天|现在|这[几两]天|[这上]周|[这上]个?月)?(?:过得|都)?(?:怎么样|好不好|还?好吗|如何)/

function fromDiaries(text: string, home: Home, pets: PetRow[], span?: Span) {
  const today = home.time.day(home.now)
  const things = thingsIn(text)
  if (things.length && !pets.length) return '还没有宠物，先在宠物管理里添加一只吧。记上吃喝拉睡，我就能帮你翻日记了。'
  const told = pets.flatMap(pet => {
    const profile = tellProfile(text, pet, today)
    if (profile) return profile
    if (!things.length) return asksCondition.test(text) ? tellCondition(home, pet, span) : []
    return things.map(thing => {
      if (thing.kind === 'weight') return tellWeight(home, pet, span)
      // What happens every day is asked about today; anything else, about its last time.
      const daily = /^(?:eat|drink|pupuniao|playplay)$/.test(thing.kind)
      const often = /几[次回]|过(?:什么|哪些)|哪些/.test(text)
      if (!span && !daily && often) return tellDays(home, pet, thing, { first: dayAfter(today, -365), last: today })
      if (wantsLast.test(text) || (!span && !daily)) return tellLast(home, pet, thing)
      return tellDays(home, pet, thing, span ?? { first: today, last: today })
    })
  })
  return told.length ? told.join('\n\n') : undefined
}

import type { RecordKind } from '../../../../api/diary'
import type { SearchRequest } from '../../../../api/sentences'
import { dayAfter } from '../../../core/time'
import { readDiary, type Entry } from '../../../health/diary'
import type { PetRow } from '../../../pets'
import { nameOfSpan } from '../../home/days'
import { tellDays, tellKinds, type Home } from '../../home/diary'
import { isRecorded } from '../../home/mentions'
import { daysNamed, type Span } from '../../sentence/days'
import { asks, readSentence } from '../../sentence/read'
import { lookupsIn, type Thing } from '../../sentence/things'
import { daysOfLittle, mentioned, soughtIn } from './sought'

/** What happens every day is looked for in the last week; anything else may lie far back. */
const daily = new Set<RecordKind>(['eat', 'drink', 'pupuniao', 'playplay'])
/** "哪天来着", "那次软便" */
const LONG_AGO = /来着|记得|[那哪]一?[次回条天]|几月|最[早久长多重轻]|第一[次条回]/

/** What is said of days and deeds, in the words by which they are known. */
const plainer: [RegExp, string][] = [
  // Elsewhere, "11.11" is a price or a weight.
  [/^\s*(1[0-2]|0?[1-9])\.(\d{1,2})\s*$/, '$1月$2日'],
  // "夏天小黑住过院", but not "去年夏天" and "夏天那会儿", which are known.
  [/(?<![今去前]年的?|上个?|这个?)([春夏秋冬])天(?!那)/g, '$1天那会儿'],
  [/天最?热的?那(?:几天|会儿?|阵子?|段时间)/, '夏天那会儿'],
  [/天最?冷的?那(?:几天|会儿?|阵子?|段时间)/, '冬天那会儿'],
  // Who is to see it isn't what is looked for.
  [/我?要?[拿发带]?给(?:医生|大夫|兽医)看看?/, ''],
  // "国庆我们不在家"
  [/(国庆|五一|元旦|春节|过年)节?(?=[^，,。\s期那前后]{0,4}(?:不在家|出[门去]|回老?家|旅[游行]|放假))/, '$1期间'],
  // "住过一回院", "发过一次烧"
  [/([住发打洗看拔])[过了](?:[一两三几]?[次回])?(?=院|烧|针|澡|病|牙)/g, '$1'],
]

/** "医生那回说小黑不能吃什么": what a vet said stands with the visit, not with the meals. */
const VETS_WORD =
  /(?:医生|大夫|兽医)[^，,。；;\s]{0,4}(?:说|讲|交代|嘱咐|叮嘱|提醒|建议|不?让|叫)[^，,。；;]*(?:[吃喝喂减]|忌口|复查|什么|啥|多[少久]|[几哪])/
const VISIT: Thing = { kind: 'treatment' }

const WHICH_DAYS = /哪[几些一]?天|几号|几天/

/** "去年还是今年" asks for both. */
function eitherOf(text: string, today: string): Span | undefined {
  const spans = text.includes('还是') ? daysNamed(text, today).map(({ span }) => span) : []
  const [first] = spans.map(each => each.first).toSorted()
  const last = spans
    .map(each => each.last)
    .toSorted()
    .at(-1)
  return first && last ? { first, last } : undefined
}

const holds = (home: Home, { petid }: PetRow, things: Thing[], { first, last }: Span) => {
  const diary = readDiary(home, petid, first, last, things.length ? things.map(({ kind }) => kind) : undefined)
  return things.length
    ? things.some(({ kind, name }) => (diary[kind] as Entry[]).some(record => !name || record.name === name))
    : Object.values(diary).some(records => records.length)
}

interface Found {
  /** One for each pet. */
  requests: SearchRequest[]
  /** What they don't tell themselves. */
  says?: string
}

/** Turns a question into queries of the diary; nothing when it isn't about a diary. */
export function readSearch(said: string, pets: PetRow[], home: Home): Found | undefined {
  const { time, now } = home
  const today = time.day(now)
  const since = (days: number): Span => ({ first: dayAfter(today, -days), last: today })
  const text = plainer.reduce((rest, [way, as]) => rest.replace(way, as), said)
  const sentence = readSentence(text, { pets, now, time })
  const either = eitherOf(sentence.text, today)
  const isVetsWord = VETS_WORD.test(text)
  const lookups = lookupsIn(sentence).map(each => ({
    ...each,
    things: isVetsWord ? [VISIT] : each.things,
    span: either ?? each.span,
  }))
  const named = lookups.find(({ span }) => span)?.span
  const whom = pets.filter(pet => lookups.some(each => each.pets.includes(pet)))
  const hasKinds = lookups.some(({ things }) => things.length)

  const sought = soughtIn(sentence, hasKinds, today)
  const mentions = sought ? mentioned(sought, whom, named ?? since(365), home) : []
  if (mentions.length) return { requests: mentions, says: `这些记录提到了“${sought!.name}”，点开就能看。` }
  // "年糕有哪几天不吃饭": how much it was is told by the meals themselves.
  if (sought?.signs.some(sign => sign === '不吃') && WHICH_DAYS.test(text)) {
    const days = named ?? since(365)
    const requests = daysOfLittle(whom, days, home)
    const none = `${whom.map(({ petname }) => petname).join('和')}${nameOfSpan(days, today)}没有吃得少的记录。`
    return { requests, says: requests.length ? '这些天记着吃得少，点开就能看。没记的日子我看不出来。' : none }
  }
  const isMeasured = hasKinds && sought?.signs.some(sign => isRecorded(sign, text))
  const whose = whom.length < pets.length ? whom.map(({ petname }) => petname).join('和') : ''
  const when = named ? nameOfSpan(named, today) : ''
  const none =
    sought && !isMeasured ? `${whose}${when}${whose || when ? '的' : ''}日记里没有提到“${sought.name}”。` : ''
  if (none && (sought?.signs.length || !named)) return { requests: [], says: none }

  const isLongAgo = asks(sentence, 'when') || LONG_AGO.test(text)
  const found = lookups.flatMap(({ pets: asked, things, span }) => {
    if (!things.length && !span && !/记录|日记|日志|最早的?一条/.test(text)) return []
    const isNear = things.every(({ kind }) => daily.has(kind)) && !isLongAgo
    const near = span ?? since(isNear ? 6 : 365)
    const has = (days: Span) => asked.some(pet => holds(home, pet, things, days))
    // Where the last week tells nothing, it was longer ago.
    const days = span || has(near) ? near : since(365)
    return { pets: asked, things, days, isThere: has(days) }
  })
  if (!found.length) return
  if (!found.some(({ isThere }) => isThere))
    return {
      requests: [],
      says: found
        .flatMap(({ pets: asked, things, days }) =>
          asked.flatMap(pet =>
            things.length ? things.map(thing => tellDays(home, pet, thing, days)) : tellKinds(home, pet, days),
          ),
        )
        .join('\n'),
    }
  const requests = found.flatMap(({ pets: asked, things, days }) =>
    asked.map(({ petid }) => ({
      petid,
      start_date: days.first,
      end_date: days.last,
      search_params: Object.fromEntries(things.map(({ kind }) => [kind, {}])),
    })),
  )
  return { requests, says: none && `${none}这是那几天的全部记录，点开就能看。` }
}

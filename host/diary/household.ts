/*
 * Fills the diaries of some cats with made-up records for the last three months. writeDiary stores
 * the photos, then walks through the days and hands live a Day, whose functions bind the random
 * numbers, the clock and the database to one cat and date. live decides what happened that day and
 * saves it. The numbers are seeded by date and cat, so the same day comes out alike however often
 * it is generated.
 */
import type { BasicKind, Slot } from '../../api/diary'
import type { Context } from '../core/context'
import { dayAfter } from '../core/time'
import { care, drinking, eating, games, illnesses, type Cat } from './habits'
import { saveRecord, type NewRecord } from './records'

/**
 * The loop counts from 90 down to 0, so today is written as well, 91 days in all.
 */
const DAYS = 90

/**
 * Leaves out petid from each kind separately. A plain Omit on the union would merge the kinds and
 * lose which content belongs to which kind.
 */
type Entry = NewRecord extends infer Each ? (Each extends NewRecord ? Omit<Each, 'petid'> : never) : never

/** Numbers from 0 to 1 that look random and are the same for the same seed. */
function dice(state: number) {
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    // The shift makes the number unsigned, so the result can reach 0 but never 1. pick relies on
    // that to stay inside its list.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

/**
 * Keeps each picture once; the records then share its path. Lists of one are returned because a
 * record takes a list of photos.
 */
async function takePhotos(keep: Context['keep']) {
  const take = async (name: string) => [await keep('photos', new URL(`photos/${name}.jpg`, import.meta.url))]
  return {
    eat: await take('eat'),
    drink: await take('drink'),
    play: await take('play'),
    nap: await take('nap'),
    brush: await take('brush'),
    bath: await take('bath'),
    clinic: await take('clinic'),
    vaccine: await take('vaccine'),
  }
}
type Photos = Awaited<ReturnType<typeof takePhotos>>

/** Three months in the life of a household's cats, up to this minute. */
export async function writeDiary({ db, now, time, keep }: Pick<Context, 'db' | 'now' | 'time' | 'keep'>, cats: Cat[]) {
  // Awaited before the transaction, whose callback is synchronous.
  const photos = await takePhotos(keep)
  db.transaction(() => {
    for (let ago = DAYS; ago >= 0; ago--)
      for (const [index, cat] of cats.entries()) {
        const day = dayAfter(time.day(now), -ago)
        // Gives every cat its own seed for every day: with two cats, day d has 2d and 2d + 1, and
        // the next day starts at 2d + 2.
        const roll = dice(Number(day) * cats.length + index)
        live({
          cat,
          photos,
          ago,
          dateymd: Number(day),
          chance: share => roll() < share,
          pick: list => list[Math.floor(roll() * list.length)]!,
          save: entry => saveRecord(db, now, { petid: cat.petid, ...entry } as NewRecord),
          at(hour, write) {
            // Adds up to 0.7 hours, so 7.6 falls between 7:36 and 8:18. The number is drawn even
            // if nothing gets written, which keeps the later draws of the day the same at whatever
            // hour this runs.
            const seconds = time.start(day) / 1000 + Math.round((hour + roll() * 0.7) * 3600)
            if (seconds * 1000 <= now) write(seconds)
          },
        })
      }
  })
}

interface Day {
  cat: Cat
  photos: Photos
  /** Days before today. */
  ago: number
  dateymd: number
  chance(share: number): boolean
  pick<T>(list: readonly T[]): T
  save(entry: Entry): void
  /** At about that hour; what still lies ahead isn't written. */
  at(hour: number, write: (seconds: number) => void): void
}

/**
 * The order of the random draws is part of the result: one more call to chance, pick or at changes
 * what follows it on that day, though not on other days.
 */
function live(day: Day) {
  const { cat, photos, ago, dateymd, chance, pick, save, at } = day
  const note = (kind: BasicKind, hour: number, content: Slot[], pictures?: string[]) =>
    at(hour, seconds => save({ kind, at: seconds, content, photos: pictures }))
  const sometimes = (remarks: readonly string[]) => (chance(0.35) ? pick(remarks) : '')

  const illness = illnesses[cat.illness]
  // For an illness from 41 that takes 6 days, this holds from 41 to 36 days ago.
  const sick = ago <= illness.from && ago > illness.from - illness.days
  const off = sick && illness.stomach

  // With an upset stomach a portion of 60 grams becomes 20.
  const [amount, grams, remark] = off
    ? ['少量', Math.round(cat.portion / 3), '没什么胃口']
    : ['适中', cat.portion, sometimes(eating.dry)]
  const dryFood = ['主食', '猫粮', ['鸡肉', '三文鱼'], amount, '室内猫粮', grams, 'g', remark]
  note('eat', 7.6, dryFood, ago % 8 === 0 ? photos.eat : [])
  const [flavour, tin] = pick(eating.tins)
  note('eat', 18.4, ['主食', '罐头', [flavour], '适中', tin, 85, 'g', sometimes(eating.wet)])
  if (!off && chance(0.4))
    note('eat', 21, ['零食', '冻干', ['鸡肉'], '少量', '鸡胸肉冻干', 5, 'g', pick(eating.snacks)])

  const sips = 40 + 10 * pick([0, 1, 2, 3])
  note('drink', 8.5, ['水', '适中', '', sips, 'ml', sometimes(drinking)], ago % 11 === 1 ? photos.drink : [])
  if (chance(0.7)) note('drink', 15, ['水', '少量', '', 30, 'ml', ''])
  if (chance(0.25)) note('drink', 19.5, ['羊奶', '少量', '无乳糖羊奶', 30, 'ml', '舔得干干净净～'])

  if (off || ago % 5 === 0) note('health', 8.3, ['肠胃保健', '益生菌', '益生菌冻干粉', -1, '', '拌在罐头里'])
  if (ago % 7 === 3) note('health', 19, ['毛球控制', '化毛膏', '鸡肉味化毛膏', -1, '', '抹在前爪上自己舔掉了'])

  // The first day has the visit alone, the remaining days medicine in the morning and evening.
  if (ago === illness.from)
    at(10.5, seconds => save({ kind: 'treatment', at: seconds, content: illness.visit, photos: photos.clinic }))
  else if (sick) for (const hour of [9, 20]) note('medication', hour, illness.medicine)

  if (!off && chance(0.75)) {
    const [playtype, playname] = pick(games)
    const pictures = playname === '晒太阳' ? photos.nap : ago % 6 === 0 ? photos.play : []
    at(20.5, seconds => save({ kind: 'playplay', at: seconds, content: { playtype, playname }, photos: pictures }))
  }

  // An upset stomach that began 41 days ago is watery on days 41 to 39 and soft until 36. On other
  // days a soft one turns up 6 times in 100.
  const pupu = off ? (ago > illness.from - 3 ? '水样腹泻' : '偏软') : chance(0.06) ? '偏软' : '正常'
  const notes = off && ago === illness.from ? '一早上拉了三次，去看医生' : ''
  at(9.3, seconds => save({ kind: 'pupuniao', at: seconds, content: { urinevolume: '正常', pupu, notes } }))

  for (const [kind, name, every, first, remarks] of care)
    if (ago % every === first) {
      const pictures = name === '洗澡' ? photos.bath : name === '梳毛' && chance(0.3) ? photos.brush : []
      // Saved without at, since these kinds hold a day and no hour. Today's are therefore written
      // even early in the morning.
      save({ kind, at: dateymd, name, content: pick<string>(remarks), photos: pictures })
    }

  if (ago % 30 === 4) save({ kind: 'insectrepellent', at: dateymd, name: '外驱', content: null })
  if (ago === 64) save({ kind: 'insectrepellent', at: dateymd, name: '内驱', content: null })
  if (ago === 58) save({ kind: 'vaccinum', at: dateymd, name: '猫三联', content: null, photos: photos.vaccine })
  if (ago === 30) save({ kind: 'vaccinum', at: dateymd, name: '狂犬病疫苗', content: null })

  if (ago % 7 === 1) {
    const [first, last] = cat.weight
    // Runs in a straight line between the two weights. From 4.0 to 4.6, the weighing 85 days ago
    // gives 4.6 - 0.6 * 84 / 90 = 4.04, stored as 4, and yesterday's gives exactly 4.6. An upset
    // stomach takes off 0.1.
    const grown = last - ((last - first) * (ago - 1)) / DAYS - (off ? 0.1 : 0)
    at(21.3, seconds => save({ kind: 'weight', at: seconds, name: '', content: Math.round(grown * 10) / 10 }))
  }
}

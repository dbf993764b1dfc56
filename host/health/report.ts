import { setImmediate } from 'node:timers/promises'
import type { PetRow } from '../pets'
import { shortDay } from '../core/time'
import { bars, calendar, curve, dayField, daysBetween, MONTH, type DayState } from './charts'
import type { Diary, Entry } from './diary'
import { abnormalResults, isSerious, lookOver, usage, type Findings } from './findings'
import { dashed, events, figures, head } from './firstPage'
import { ink, left, Paper, right, width } from './paper'
import { datesOf, gather, type Span } from './signs'
import { findFonts } from './typeface'

export interface ReportMatter {
  pet: Pick<PetRow, 'petname' | 'gender' | 'breed' | 'birthday' | 'canlay' | 'weight'>
  allergy: string[]
  medicalhistory: string[]
  /** As JPG or PNG. */
  picture: Buffer | string
  first: string
  last: string
  diary: Diary
  /** The last of each, whatever the days of the report: who is vaccinated stays so. */
  given: { kind: '疫苗' | '驱虫'; name: string; day: string }[]
  today: string
}

/** Draws a pet's diary as a vet would want to read it: first what stands out, then all of it by kind. */
export async function drawReport({ picture, pet, ...written }: ReportMatter) {
  const fonts = await findFonts(JSON.stringify([pet, written]))
  // A name of nothing but emoji.
  const petname = fonts.spell(pet.petname) || '宠物'
  const matter: ReportMatter = { picture, ...written, pet: { ...pet, petname } }
  const { first, last, today } = matter
  const title = `${petname}的健康报告`
  const paper = new Paper(fonts, title)
  // Others are served between its parts.
  await setImmediate()
  const found = lookOver(matter.diary)
  await setImmediate()

  head(paper, matter)
  figures(paper, matter, found)
  events(paper, matter, found)
  await setImmediate()
  if (found.weights.length > 1) {
    paper.heading('体重', '千克', 140)
    const points = found.weights.map(({ day, kilograms: value }) => ({ day, value }))
    paper.y += 8
    curve(paper, { x: left, width, height: 104, first, last }, points)
  }
  litterBox(paper, matter, found)
  await setImmediate()
  intake(paper, matter, found)
  await setImmediate()
  treatment(paper, matter, found)
  daily(paper, matter, found)
  return paper.finish(`${title} · ${dashed(today)}由主人的日记整理，供就诊时参考，不能代替诊断`)
}

/** Meals on the left, water on the right. */
function intake(paper: Paper, { first, last }: ReportMatter, { food, water }: Findings) {
  if (!food.names.length && !water.names.length) return
  paper.heading('进食和喝水', '', 200)
  const wide = (width - 24) / 2
  const top = paper.y
  const ends = (
    [
      ['每天吃多少（g）', food, '#e9a9b5', left, 'g'],
      ['每天喝多少（ml）', water, '#a9bcd8', right - wide, 'ml'],
    ] as const
  ).map(([name, { byDay, names }, color, x, unit]) => {
    paper.y = paper.write(name, x, top, { size: 10.5, color: ink.soft, width: wide }) + 2
    if (byDay.size) bars(paper, { x, width: wide, height: 76, first, last }, byDay, color)
    for (const { name, times, amount } of names.slice(0, 5)) {
      const much = amount ? `${times}次，每次约${Math.round(amount / times)}${unit}` : `${times}次`
      paper.write(much, x, paper.y, { size: 10, color: ink.soft, width: wide, align: 'right' })
      paper.y = paper.write(name, x, paper.y, { size: 11, width: wide - 112 }) + 3
    }
    const rest = names.slice(5).map(each => each.name)
    if (rest.length)
      paper.y = paper.write(`还有${rest.join('、')}`, x, paper.y, { size: 10, color: ink.soft, width: wide })
    return paper.y
  })
  paper.y = Math.max(...ends)
}

function litterBox(paper: Paper, { first, last, diary }: ReportMatter, { signs }: Findings) {
  if (!diary.pupuniao.length) return
  const months = new Set(daysBetween(first, last).map(day => day.slice(0, 6))).size
  paper.heading('大小便', '', 40 + months * 18)
  const written = new Set(diary.pupuniao.map(({ day }) => day))
  calendar(paper, first, last, day => {
    const found = signs.filter(sign => sign.day === day)
    if (found.length) return found.some(({ text }) => isSerious(text)) ? 'bad' : 'odd'
    return written.has(day) ? 'well' : 'none'
  })
  const states: [DayState, string][] = [
    ['well', '正常'],
    ['odd', '偏软、干硬、偏多等'],
    ['bad', '腹泻、带血、有虫、尿不出等'],
    ['none', '没有记录'],
  ]
  let x = left + MONTH
  for (const [state, name] of states) {
    dayField(paper, x, paper.y + 4, 11, state)
    paper.write(name, x + 16, paper.y + 3, { size: 9.5, color: ink.soft })
    x += 34 + paper.widthOf(name, { size: 9.5 })
  }
  paper.y += 20
}

function treatment(paper: Paper, { diary }: ReportMatter, { medicines, supplements }: Findings) {
  if (diary.treatment.length) {
    const resultsOf = (visit: Entry<'treatment'>) => {
      const all = Object.values(visit.content.cat_health_indicators).flatMap(group => Object.keys(group))
      return abnormalResults(visit).join('、') || (all.length ? `${all.length}项检查都正常` : '没有记录')
    }
    paper.table(
      '就医',
      [
        ['日期和医院', 3],
        ['诊断和治疗', 6],
        ['检查', 4],
      ],
      diary.treatment.map(({ content, ...visit }) => [
        `${shortDay(visit.day)} ${content.hospitalname}`,
        [content.doctorconclusion, content.doctortreatment].filter(Boolean).join('。') || '没有写',
        resultsOf({ content, ...visit }),
      ]),
    )
  }
  const taken = [...gather(medicines), ...gather(supplements)]
  if (taken.length)
    paper.table(
      '用药和保健品',
      [
        ['名称', 4],
        ['日期', 4],
        ['次数', 2],
        ['用法', 5],
      ],
      taken.map(({ text, rounds, times, notes }) => [text, datesOf(rounds), `${times}次`, usage(notes).join('；')]),
    )
}

/** What comes round again, each with its last time. */
function daily(paper: Paper, { given, today }: ReportMatter, { care, games }: Findings) {
  const often = (spans: Span[]) =>
    [...spans]
      .sort((a, b) => b.times - a.times)
      .map(({ text, times, last }) => `${text} ${times}次（最近${shortDay(last)}）`)
  const ago = (day: string) => {
    const days = daysBetween(day, today).length - 1
    return days ? `${days}天前` : '今天'
  }
  const since = (kind: string) =>
    given.filter(each => each.kind === kind).map(({ name, day }) => `${name} ${dashed(day)}（${ago(day)}）`)
  const lines = (
    [
      ['疫苗', since('疫苗')],
      ['驱虫', since('驱虫')],
      ['清洁护理', often(care)],
      ['玩耍', often(games)],
    ] as const
  ).filter(([, texts]) => texts.length)
  if (lines.length) paper.heading('预防和护理')
  for (const [name, texts] of lines)
    paper.row(
      [
        { text: name, x: left, width: 66, bold: true },
        { text: texts.join('、'), x: left + 72, width: width - 72 },
      ],
      8,
    )
}

import { ageOn, type PetRow } from '../pets'
import { shortDay } from '../core/time'
import { bars, calendar, curve, daysBetween, MONTH } from './charts'
import type { Diary, Entry } from './diary'
import { abnormalResults, isSerious, lookOver, type Findings, type Span } from './findings'
import { ink, left, Paper, right, width } from './paper'
import { findFonts } from './typeface'

export interface ReportMatter {
  pet: PetRow
  /** As JPG or PNG. */
  picture: Buffer | string
  first: string
  last: string
  diary: Diary
  /** What was given before these days counts too: who is vaccinated stays so. */
  given: { kind: '疫苗' | '驱虫'; name: string; day: string }[]
  today: string
}

const dashed = (day: string) => `${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}`
const spanned = ({ first, last }: Pick<Span, 'first' | 'last'>) =>
  first === last ? shortDay(first) : `${shortDay(first)}至${shortDay(last)}`
const one = (value: number) => String(Math.round(value * 10) / 10)
const colors = { food: '#e9a9b5', water: '#a9bcd8', well: '#d9f3e4', odd: '#ffd0a8', bad: '#f5a3a0', none: '#f4eff6' }

/** Draws a pet's diary as a vet would want to read it: first what stands out, then all of it by kind. */
export async function drawReport(matter: ReportMatter) {
  const { pet, first, last, diary, today } = matter
  const fonts = await findFonts(JSON.stringify([pet, diary]))
  const title = `${pet.petname}的健康报告`
  const paper = new Paper(fonts, title)
  const found = lookOver(diary)

  head(paper, matter)
  figures(paper, matter, found)
  events(paper, diary, found)
  if (found.weights.length) {
    paper.heading('体重', '千克', 150)
    const points = found.weights.map(({ day, kilograms: value }) => ({ day, value }))
    paper.y += 8
    curve(paper, { x: left, width, height: 104, first, last }, points)
  }
  litterBox(paper, matter, found)
  intake(paper, matter, found)
  treatment(paper, matter, found)
  daily(paper, matter, found)
  return paper.finish(`${title} · ${dashed(today)}由主人的日记整理，供就诊时参考，不能代替诊断`)
}

function head(paper: Paper, { pet, picture, first, last, today }: ReportMatter) {
  const { pdf } = paper
  pdf.rect(0, 0, 596, 138).fill(ink.ground)
  pdf
    .save()
    .circle(left + 40, 70, 40)
    .clip()
  pdf.image(picture, left, 30, { cover: [80, 80], align: 'center', valign: 'center' }).restore()
  const x = left + 98
  const gender = { 男: '公', 女: '母', 保密: '' }[pet.gender]
  const neutered = ['', '已绝育', '未绝育'][pet.canlay]
  const facts = [pet.breed, gender, ageOn(today, pet.birthday), neutered].filter(Boolean).join(' · ')
  const burdens = (
    [
      ['过敏', pet.allergy],
      ['病史', pet.medicalhistory],
    ] as const
  ).map(([name, list]) => `${name}：${(JSON.parse(list) as string[]).join('、') || '没有登记'}`)
  paper.write(pet.petname, x, 28, { size: 24, bold: true, width: 250 })
  paper.write(facts, x, 64, { size: 11.5, width: 400 })
  paper.write(burdens.join('　'), x, 84, { size: 11, color: ink.soft, width: 400 })
  paper.write('健康报告', left, 32, { size: 15, bold: true, color: ink.accent, width, align: 'right' })
  paper.write(`${dashed(first)} 至 ${dashed(last)}`, left, 54, { size: 10.5, color: ink.soft, width, align: 'right' })
  paper.y = 154
}

/** What matters most, as four numbers. */
function figures(paper: Paper, { pet, first, last }: ReportMatter, { weights, food, water, signs }: Findings) {
  const [before, now] = [weights[0]?.kilograms, weights.at(-1)?.kilograms]
  const change = now && before && weights.length > 1 ? now - before : undefined
  const kilograms = now ?? pet.weight
  const grown =
    change === undefined
      ? '这段时间没有变化记录'
      : `${change < 0 ? '减少' : '增加'} ${one(Math.abs(change))} kg（${one((Math.abs(change) / before!) * 100)}%）`
  const odd = new Set(signs.map(({ day }) => day)).size
  const days = daysBetween(first, last).length
  const boxes = [
    ['体重', kilograms ? `${one(kilograms)} kg` : '没有记录', change === 0 ? '没有变化' : grown],
    ['平均每天进食', food.average ? `${Math.round(food.average)} g` : '没有称量', `${food.byDay.size}天有称量`],
    [
      '平均每天喝水',
      water.average ? `${Math.round(water.average)} ml` : '没有称量',
      water.average && kilograms ? `每公斤体重 ${Math.round(water.average / kilograms)} ml` : '不含食物里的水',
    ],
    ['大小便异常', odd ? `${odd} 天` : '没有', `共${days}天`],
  ] as const
  const gap = 8
  const wide = (width - gap * 3) / 4
  for (const [index, [name, value, hint]] of boxes.entries()) {
    const x = left + index * (wide + gap)
    paper.pdf.roundedRect(x, paper.y, wide, 70, 12).lineWidth(1).stroke(ink.line)
    paper.write(name, x + 10, paper.y + 9, { size: 10, color: ink.soft, width: wide - 16 })
    paper.write(value, x + 10, paper.y + 24, { size: 17, bold: true, width: wide - 12 })
    paper.write(hint, x + 10, paper.y + 50, { size: 9, color: ink.soft, width: wide - 12 })
  }
  paper.y += 74
}

/** What stood out, in the order in which it happened. */
function events(paper: Paper, { treatment }: Diary, { littleEaten, oddities, medicines }: Findings) {
  const rows = [
    ...[...littleEaten, ...oddities].map(span => ({
      ...span,
      color: isSerious(span.text) ? ink.warn : '#f0954a',
    })),
    ...treatment.map(visit => ({
      first: visit.day,
      last: visit.day,
      text: `就医：${visit.content.doctorconclusion || visit.content.hospitalname || '没有写结论'}`,
      notes: abnormalResults(visit),
      color: ink.accent,
    })),
    ...medicines.map(span => ({ ...span, text: `用药：${span.text}`, color: ink.accent })),
  ].sort((a, b) => a.first.localeCompare(b.first))
  paper.heading('值得留意', '按时间排列')
  if (!rows.length) paper.y = paper.write('这段时间的记录里没有异常，也没有就医和用药。', left, paper.y, { width }) + 6
  for (const { first, last, text, notes, color } of rows) {
    const words = notes.length ? `${text}（${notes.join('；')}）` : text
    const style = { size: 11, width: width - 140 }
    const height = paper.height(words, style)
    paper.room(height + 6)
    paper.pdf.circle(left + 4, paper.y + 7.5, 3).fill(color)
    paper.write(spanned({ first, last }), left + 14, paper.y, { size: 11, color: ink.soft, width: 124 })
    paper.write(words, left + 140, paper.y, style)
    paper.y += height + 6
  }
}

/** Meals on the left, water on the right. */
function intake(paper: Paper, { first, last }: ReportMatter, { food, water }: Findings) {
  if (!food.names.length && !water.names.length) return
  paper.heading('进食和喝水', '', 200)
  const wide = (width - 24) / 2
  const top = paper.y
  const ends = (
    [
      ['每天吃多少（g）', food, colors.food, left, 'g'],
      ['每天喝多少（ml）', water, colors.water, right - wide, 'ml'],
    ] as const
  ).map(([name, { byDay, names }, color, x, unit]) => {
    paper.y = paper.write(name, x, top, { size: 10.5, color: ink.soft, width: wide }) + 2
    if (byDay.size) bars(paper, { x, width: wide, height: 76, first, last }, byDay, color)
    for (const { name, times, amount } of names.slice(0, 5)) {
      const much = amount ? `${times}次，每次约${Math.round(amount / times)}${unit}` : `${times}次`
      paper.write(much, x, paper.y, { size: 10, color: ink.soft, width: wide, align: 'right' })
      paper.y = paper.write(name, x, paper.y, { size: 11, width: wide - 112 }) + 3
    }
    return paper.y
  })
  paper.y = Math.max(...ends)
}

function litterBox(paper: Paper, { first, last, diary }: ReportMatter, { signs }: Findings) {
  if (!diary.pupuniao.length) return
  paper.heading('大小便', '', 90)
  const written = new Set(diary.pupuniao.map(({ day }) => day))
  calendar(paper, first, last, day => {
    const found = signs.filter(sign => sign.day === day)
    if (found.length) return found.some(({ text }) => isSerious(text)) ? colors.bad : colors.odd
    return written.has(day) ? colors.well : colors.none
  })
  let x = left + MONTH
  for (const [name, color] of [
    ['正常', colors.well],
    ['偏软、干硬、偏多等', colors.odd],
    ['腹泻、带血、有虫或没有尿', colors.bad],
    ['没有记录', colors.none],
  ] as const) {
    paper.pdf.roundedRect(x, paper.y + 5, 9, 9, 3).fill(color)
    paper.write(name, x + 13, paper.y + 3, { size: 9.5, color: ink.soft })
    x += 30 + paper.widthOf(name, { size: 9.5 })
  }
  paper.y += 20
}

function treatment(paper: Paper, { diary }: ReportMatter, { medicines, supplements }: Findings) {
  if (diary.treatment.length) {
    paper.heading('就医')
    const resultsOf = (visit: Entry<'treatment'>) => {
      const all = Object.values(visit.content.cat_health_indicators).flatMap(group => Object.keys(group))
      const odd = abnormalResults(visit)
      return odd.length ? odd.join('、') : all.length ? `${all.length}项检查都正常` : '没有记录'
    }
    paper.table(
      [
        ['日期和医院', 3],
        ['诊断', 4],
        ['检查', 4],
        ['治疗', 4],
      ],
      diary.treatment.map(visit => [
        `${shortDay(visit.day)} ${visit.content.hospitalname}`,
        visit.content.doctorconclusion,
        resultsOf(visit),
        visit.content.doctortreatment,
      ]),
    )
  }
  const taken = [...medicines, ...supplements]
  if (taken.length) {
    paper.heading('用药和保健品')
    paper.table(
      [
        ['名称', 4],
        ['日期', 4],
        ['次数', 2],
        ['用法', 5],
      ],
      taken.map(span => [span.text, spanned(span), `${span.times}次`, span.notes.slice(0, 3).join('；')]),
    )
  }
}

/** What comes round again, each with its last time. */
function daily(paper: Paper, { given, last }: ReportMatter, { care, games }: Findings) {
  const often = (spans: Span[]) =>
    [...spans]
      .sort((a, b) => b.times - a.times)
      .map(({ text, times, last }) => `${text} ${times}次（最近${shortDay(last)}）`)
  const since = (kind: string) =>
    given
      .filter(each => each.kind === kind)
      .map(({ name, day }) => `${name} ${dashed(day)}（${daysBetween(day, last).length - 1}天前）`)
  const lines = (
    [
      ['疫苗', since('疫苗')],
      ['驱虫', since('驱虫')],
      ['清洁护理', often(care)],
      ['玩耍', often(games)],
    ] as const
  ).filter(([, texts]) => texts.length)
  if (lines.length) paper.heading('预防和护理')
  for (const [name, texts] of lines) {
    const style = { size: 11, width: width - 72 }
    const words = texts.join('、')
    const height = paper.height(words, style)
    paper.room(height + 8)
    paper.write(name, left, paper.y, { size: 11, bold: true })
    paper.write(words, left + 72, paper.y, style)
    paper.y += height + 8
  }
}

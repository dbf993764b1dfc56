/*
 * Draws the opening of a health report: a tinted band with the pet's name and portrait, a row of
 * four boxed figures, and the list of events. `head` sets `paper.y` outright, while `figures` and
 * `events` go on from where it stands and leave it below what they drew, so `head` comes first.
 * The values come from the findings handed in and the rows from `eventsOf`; what is decided here
 * is wording, colour and place.
 */
import { ageOn } from '../pets'
import { daysBetween } from './charts'
import { eventsOf, type Event } from './events'
import type { Findings } from './findings'
import { ink, left, width, type Paper } from './paper'
import type { ReportMatter } from './report'

export const dashed = (day: string) => `${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}`
/**
 * At most one decimal, and none where it would be zero: 17.07 becomes "17.1" and 4 stays "4".
 */
const one = (value: number) => String(Math.round(value * 10) / 10)

/** Who it is and which days, on a ground that is as high as they need. */
export function head(paper: Paper, { pet, allergy, medicalhistory, picture, first, last, today }: ReportMatter) {
  const { pdf } = paper
  const x = left + 98
  const beside = { width: width - 98 - 150, bold: true }
  // Width grows in step with type size, so a name 300 points wide at 24 is set at about 21 to fit
  // the 263 points beside the title. Below 16 it isn't shrunk any further and wraps instead.
  const size = Math.min(24, Math.max(16, (24 * beside.width) / paper.widthOf(pet.petname, { size: 24, bold: true })))
  const gender = { 男: '公', 女: '母', 保密: '' }[pet.gender]
  // `canlay` is used as an index: 0 gives an empty text, which the filter below drops together
  // with an undisclosed gender.
  const neutered = ['', '已绝育', '未绝育'][pet.canlay]
  const facts = [pet.breed, gender, ageOn(today, pet.birthday), neutered].filter(Boolean).join(' · ')
  const lines = [
    { text: pet.petname, size, ...beside, space: 4 },
    { text: facts, size: 11.5, width: width - 98, space: 5 },
    {
      text: `过敏：${allergy.join('、') || '没有登记'}`,
      size: 11,
      width: width - 98,
      space: 2,
      bold: allergy.length > 0,
    },
    { text: `病史：${medicalhistory.join('、') || '没有登记'}`, size: 11, width: width - 98, space: 0 },
  ].filter(({ text }) => text)
  // Measured with the same style objects that the writing loop uses below. A size or width changed
  // in only one of the two places would make the ground too high or too low.
  const height = lines.reduce((all, line) => all + paper.height(line.text, line) + line.space, 0)
  const ground = Math.max(80, height) + 56
  pdf.rect(0, 0, 596, ground).fill(ink.ground)
  // The clip holds until `restore`. Without that pair, everything drawn afterwards would show only
  // inside the portrait's circle.
  pdf
    .save()
    .circle(left + 40, ground / 2, 40)
    .clip()
  pdf.image(picture, left, ground / 2 - 40, { cover: [80, 80], align: 'center', valign: 'center' }).restore()
  paper.write('健康报告', left, 30, { size: 15, bold: true, color: ink.accent, width, align: 'right' })
  paper.write(`${dashed(first)} 至 ${dashed(last)}`, left, 53, { size: 10.5, color: ink.soft, width, align: 'right' })
  // Centres the lines on the ground: 60 points of text give a ground of 136 and a start at 38.
  let y = (ground - height) / 2
  for (const line of lines) y = paper.write(line.text, x, y, line) + line.space
  paper.y = ground + 16
}

/** What matters most, as four numbers. */
export function figures(paper: Paper, { pet, first, last, diary }: ReportMatter, found: Findings) {
  const { weights, thinner, food, water, signs } = found
  const [before, now] = [weights[0]?.kilograms, weights.at(-1)?.kilograms]
  // Undefined means there is nothing to compare, while 0 means weighed again and unchanged; the
  // hint below words these differently.
  const change = now && before && weights.length > 1 ? now - before : undefined
  const kilograms = now ?? pet.weight
  const grown =
    change === undefined
      ? now
        ? '只称过一次'
        : '这段时间没有称过'
      : change === 0
        ? '没有变化'
        : `${change < 0 ? '减少' : '增加'} ${one(Math.abs(change))} kg（${one((Math.abs(change) / before!) * 100)}%）`
  const odd = new Set(signs.map(({ day }) => day)).size
  // Days with any litter box entry. Where there are none, the box says so instead of claiming that
  // nothing was odd.
  const written = new Set(diary.pupuniao.map(({ day }) => day)).size
  // An average of 0 has two meanings: portions were noted but never measured, or there were no
  // portions at all.
  const average = ({ names, average }: typeof food, unit: string) =>
    average ? `${Math.round(average)} ${unit}` : names.length ? '没有称量' : '没有记录'
  // The weight box turns to the warning colour only if a worrying loss was found and the last
  // weight is still below the first, so a loss since regained stays plain.
  const boxes: [name: string, value: string, hint: string, bad?: boolean][] = [
    ['体重', kilograms ? `${one(kilograms)} kg` : '没有记录', grown, thinner.length > 0 && change! < 0],
    ['平均每天进食', average(food, 'g'), food.names.length ? `${food.byDay.size}天有称量` : ''],
    [
      '平均每天喝水',
      average(water, 'ml'),
      water.average && kilograms
        ? `每公斤体重 ${Math.round(water.average / kilograms)} ml`
        : water.names.length
          ? '不含食物里的水'
          : '',
    ],
    [
      '大小便异常',
      !written ? '没有记录' : odd ? `${odd} 天` : '没有',
      `${daysBetween(first, last).length}天里记了${written}天`,
    ],
  ]
  const gap = 8
  const wide = (width - gap * 3) / 4
  for (const [index, [name, value, hint, bad]] of boxes.entries()) {
    const x = left + index * (wide + gap)
    paper.pdf
      .roundedRect(x, paper.y, wide, 72, 12)
      .lineWidth(1)
      .stroke(bad ? ink.warn : ink.line)
    paper.write(name, x + 10, paper.y + 9, { size: 10, color: ink.soft, width: wide - 16 })
    paper.write(value, x + 10, paper.y + 24, { size: 17, bold: true, width: wide - 12 })
    const style = { size: bad ? 9.5 : 9, bold: bad, color: bad ? ink.warn : ink.soft, width: wide - 12 }
    paper.write(hint, x + 10, paper.y + 51, style)
  }
  paper.y += 76
}

/** What stood out, what was done about it and what nobody wrote down: each with a mark that needs no colour. */
export function events(paper: Paper, matter: ReportMatter, found: Findings) {
  const { pdf } = paper
  const rows = eventsOf(matter, found)
  paper.heading('值得留意', rows.length > 1 ? '要紧的在前' : '')
  // Rows that only tell what is missing don't count as findings. The sentence then stands above
  // them, unless the diary is wholly empty, where it stands alone.
  if (!rows.some(({ sort }) => sort !== 'missing')) {
    const nothing = Object.values(matter.diary).every(records => !records.length)
    const text = nothing ? '这段时间什么都没有记录。' : '这段时间的记录里没有异常，也没有就医和用药。'
    paper.y = paper.write(text, left, paper.y, { width }) + 6
    if (nothing) return
  }
  // Each mark gets the height of its centre and is centred 6 points right of the margin, the
  // square too: 3.2 plus half of 5.6.
  const marks: Record<Event['sort'], (y: number) => void> = {
    serious(y) {
      pdf.circle(left + 6, y, 6).fill(ink.warn)
      paper.write('!', left, y - 6.6, { size: 10, bold: true, color: ink.white, width: 12, align: 'center' })
    },
    odd: y => pdf.circle(left + 6, y, 3.4).fill(ink.odd),
    care: y => pdf.rect(left + 3.2, y - 2.8, 5.6, 5.6).fill(ink.accent),
    missing: y =>
      pdf
        .circle(left + 6, y, 3)
        .lineWidth(1)
        .stroke(ink.soft),
  }
  for (const { date, text, sort } of rows) {
    const serious = sort === 'serious'
    const style = { bold: serious, color: serious ? ink.warn : sort === 'missing' ? ink.soft : ink.strong }
    // Without a date the text moves left into the date's column. The 7.6 added for the mark is
    // half the height of a line in size 11, which centres it on the first line.
    paper.row(
      [
        { text: date, x: left + 20, width: 118, color: ink.soft },
        { text, x: date ? left + 142 : left + 20, width: width - (date ? 142 : 20), ...style },
      ],
      6,
      y => marks[sort](y + 7.6),
    )
  }
}

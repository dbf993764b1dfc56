/*
 * Draws the charts of a report onto a paper: curves, bars and a calendar of day fields. Curve and
 * bars share their beginning: scale picks round values for the lines, and ground draws these with
 * the days and answers functions that turn a day and a value into a place. Days are "YYYYMMDD"
 * texts, which sort as dates do. Charts and calendar move paper.y below themselves, so what is
 * drawn next follows underneath; dayField leaves it alone.
 */
import { dayAfter, shortDay } from '../core/time'
import { ink, left, width, type Paper } from './paper'

/**
 * The height is that of the plot alone; the labels below take further room.
 */
export interface Frame {
  x: number
  width: number
  height: number
  first: string
  last: string
}

/**
 * Both ends are included. If last lies before first, the answer is first alone.
 */
export const daysBetween = (first: string, last: string) => {
  const days = [first]
  while (days.at(-1)! < last) days.push(dayAfter(days.at(-1)!))
  return days
}

/** A few lines, on round numbers, that hold all values between them. */
function scale(values: number[], from = Math.min(...values)) {
  const most = Math.max(...values)
  // Aims at three steps. If all values are equal, the largest stands in for the range, and 1 if
  // that is 0, so the logarithm gets something above zero.
  const rough = (most - from || most || 1) / 3
  const power = 10 ** Math.floor(Math.log10(rough))
  // For 3.88 to 4.6, rough is 0.24 and power 0.1, so the step is 0.5 and the lines are 3.5, 4, 4.5
  // and 5.
  const step = [1, 2, 5, 10].map(each => each * power).find(each => each >= rough)!
  // The small addition keeps a quotient such as 0.6 / 0.2, which comes out just under 3, from
  // being rounded down to 2.
  const lowest = Math.floor(from / step + 1e-9) * step
  const lines = [lowest]
  while (lines.at(-1)! < most - 1e-9) lines.push(lines.at(-1)! + step)
  // Values that are all 0 give a single line; place would then divide by zero.
  if (lines.length < 2) lines.push(lowest + step)
  const digits = Math.max(0, -Math.floor(Math.log10(step) + 1e-9))
  return { lines, digits, place: (value: number) => (value - lowest) / (lines.at(-1)! - lowest) }
}

const LABELS = 30

/** The ground of a chart: lines with their values, the days below. Answers where a day and a value lie. */
function ground(
  paper: Paper,
  { x, width, height, first, last }: Frame,
  { lines, digits, place }: ReturnType<typeof scale>,
) {
  // This y is a copy, so the functions answered keep to this chart after paper.y has moved on.
  const { pdf, y } = paper
  const days = daysBetween(first, last)
  const small = { size: 8.5, color: ink.soft }
  // The half puts a day in the middle of its share of the width: with ten days on 300, the first
  // lies 15 in.
  const across = (day: string) => x + LABELS + ((days.indexOf(day) + 0.5) / days.length) * (width - LABELS)
  // On paper y grows downwards, so the largest value gets the smallest y.
  const up = (value: number) => y + 6 + (1 - place(value)) * height
  for (const line of lines) {
    pdf
      .moveTo(x + LABELS, up(line))
      .lineTo(x + width, up(line))
      .lineWidth(0.6)
      .stroke(ink.line)
    paper.write(line.toFixed(digits), x, up(line) - 6, { ...small, width: LABELS - 6, align: 'right' })
  }
  // Up to four days are named, evenly spread: of eight days those at 0, 2, 5 and 7. For short
  // spans the set drops doubles.
  const marked = [...new Set([0, 1, 2, 3].map(part => Math.round(((days.length - 1) * part) / 3)))]
  for (const index of marked) {
    // Keeps the outer labels from running over the edge or into the values on the left.
    const middle = Math.min(x + width - 22, Math.max(x + LABELS + 18, across(days[index]!)))
    paper.write(shortDay(days[index]!), middle - 30, y + height + 11, { ...small, width: 60, align: 'center' })
  }
  paper.y += height + 28
  return { across, up, wide: (width - LABELS) / days.length }
}

/** One value a day, joined by a line; the first, the last and the extremes carry their numbers. */
export function curve(paper: Paper, frame: Frame, points: { day: string; value: number }[]) {
  const { pdf } = paper
  const values = points.map(point => point.value)
  // Starting 3% below the smallest value leaves a range even when the values are all the same.
  // There must be at least one point.
  const { across, up } = ground(paper, frame, scale(values, Math.min(...values) * 0.97))
  const way = points.map(({ day, value }) => [across(day), up(value)] as const)
  pdf.moveTo(...way[0]!)
  for (const place of way.slice(1)) pdf.lineTo(...place)
  pdf.lineWidth(2).lineJoin('round').lineCap('round').stroke(ink.accent)
  const named = new Set([
    0,
    points.length - 1,
    values.indexOf(Math.max(...values)),
    values.indexOf(Math.min(...values)),
  ])
  let end = 0
  for (const [index, [x, y]] of way.entries()) {
    pdf.circle(x, y, 3).lineWidth(1.6).fillAndStroke(ink.white, ink.accent)
    // A number less than 24 from the last one written is left out, as the two would overlap.
    if (!named.has(index) || x - end < 24) continue
    end = x
    paper.write(String(values[index]), x - 20, y - 18, { size: 10, bold: true, width: 40, align: 'center' })
  }
}

/** A bar a day. */
export function bars(paper: Paper, frame: Frame, values: Map<string, number>, color: string) {
  const { pdf } = paper
  // Bars start from 0, so that their heights compare as their values do.
  const { across, up, wide } = ground(paper, frame, scale([...values.values()], 0))
  const bar = Math.min(14, wide * 0.72)
  for (const [day, value] of values)
    pdf.roundedRect(across(day) - bar / 2, up(value), bar, up(0) - up(value), Math.min(2, bar / 2)).fill(color)
}

/** How a day was. Each has a sign of its own, which a black and white printer keeps. */
export type DayState = 'well' | 'odd' | 'bad' | 'none'

export function dayField({ pdf }: Paper, x: number, y: number, size: number, state: DayState) {
  // The inset of 0.4 is half the outline's width, which keeps the stroke inside the field.
  const field = pdf.roundedRect(x + 0.4, y + 0.4, size - 0.8, size - 0.8, size / 4)
  if (state === 'none') return field.lineWidth(0.8).stroke('#d9cce0')
  field.fill({ well: '#d3efdf', odd: '#ffcf9f', bad: '#d9434b' }[state])
  const [middle, reach] = [x + size / 2, size * 0.2]
  if (state === 'odd') pdf.circle(middle, y + size / 2, size * 0.17).fill(ink.strong)
  if (state !== 'bad') return
  // Two strokes, one falling and one rising, make a cross.
  for (const side of [-1, 1])
    pdf
      .moveTo(middle - reach, y + size / 2 - reach * side)
      .lineTo(middle + reach, y + size / 2 + reach * side)
      .lineWidth(size * 0.13)
      .lineCap('round')
      .stroke(ink.white)
}

/** Room for a month's name. */
export const MONTH = 32

/** Each month a row, each day a field below its number. */
export function calendar(paper: Paper, first: string, last: string, stateOf: (day: string) => DayState) {
  // There are always 31 columns, so the same day of every month stands in the same one.
  const step = (width - MONTH) / 31
  const size = step - 2
  const number = { size: 8, color: ink.soft, width: step, align: 'center' } as const
  for (let day = 1; day <= 31; day++) paper.write(String(day), left + MONTH + (day - 1) * step - 1, paper.y, number)
  paper.y += 14
  let month = ''
  for (const day of daysBetween(first, last)) {
    if (day.slice(0, 6) !== month) {
      // The first month starts where the paper stands; only later ones move down a row.
      if (month) paper.y += step + 1
      month = day.slice(0, 6)
      paper.write(`${Number(month.slice(4))}月`, left, paper.y, { size: 10, color: ink.soft })
    }
    // The column comes from the day's number, so a span that begins on the 12th leaves eleven
    // columns empty.
    dayField(paper, left + MONTH + (Number(day.slice(6)) - 1) * step, paper.y, size, stateOf(day))
  }
  paper.y += step + 1
}

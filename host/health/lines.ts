import { firstCharacters } from '../../api/characters'

/** What a number tells nothing without. */
const MEASURE = '毫[克升]|微克|[公千]?[克斤]|[片粒颗支滴包袋勺倍周]|小时|分钟|单位'
const LETTERS = '\\p{Script=Latin}\\p{Script=Greek}\\p{Script=Cyrillic}\\p{Script=Hangul}\\p{M}\\d.,:+\\-/%µ°_@'
/** What isn't torn apart: a word, a dose, a date, and the marks that belong to either. */
const UNIT = new RegExp(
  `[（《“‘「『【]*(?:\\d+月\\d+日|\\d[\\d.]* ?(?:${MEASURE})|\\d[\\d.]* [a-zµ%]+|\\d+[月日天次年岁个条](?!\\d)|[${LETTERS}]+| +|.)[，。、；：！？）》”’」』】…]*`,
  'giu',
)

/** A text in so many characters: what is left out begins with a new clause if it can, and never within a dose or a date. */
export function shorten(text: string, most: number) {
  if (firstCharacters(text, most) === text) return text
  const clauses = text.match(/[^，。；！？\n]+[，。；！？\n]*/g) ?? []
  const pieces = clauses[0]!.length < most ? clauses : (text.match(UNIT) ?? [])
  let short = ''
  for (const piece of pieces) {
    if (short.length + piece.length > most) break
    short += piece
  }
  return `${short.replace(/[，。；、\s]+$/, '')}…`
}

/** Breaks a text into lines that are no wider than the room for them. */
export function breakLines(text: string, room: number, widthOf: (text: string) => number) {
  const lines: string[] = []
  let line = ''
  let wide = 0
  for (const unit of text.match(UNIT) ?? [])
    for (const part of widthOf(unit) > room ? unit : [unit]) {
      const more = widthOf(part)
      if (line && wide + more > room + 0.01) {
        lines.push(line.trimEnd())
        line = ''
        wide = 0
        if (part === ' ') continue
      }
      line += part
      wide += more
    }
  return [...lines, line]
}

const LETTERS = '\\p{Script=Latin}\\p{Script=Greek}\\p{Script=Cyrillic}\\p{Script=Hangul}\\p{M}\\d.,:+\\-/%µ°_@'
/** What isn't torn apart: a word, a dose, a date, and the marks that belong to either. */
const UNIT = new RegExp(
  `[（《“‘「『【]*(?:\\d+月\\d+日|\\d+[月日天次年岁个条](?!\\d)|[${LETTERS}]+| +|.)[，。、；：！？）》”’」』】…]*`,
  'gu',
)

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

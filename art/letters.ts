// Words as outlines, so that a picture looks the same on every machine.
import { readFileSync } from 'node:fs'
import { type Font, create } from 'fontkit'

const font = create(readFileSync(new URL('fonts/tabiro-round-semibold.woff2', import.meta.url))) as Font

export interface Words {
  x: number
  y: number
  size: number
  c: string
  align?: 'left' | 'middle' | 'right'
}
export function words(text: string, { x, y, size, c, align = 'middle' }: Words) {
  const k = size / font.unitsPerEm,
    run = font.layout(text)
  let left = x - (align === 'middle' ? (run.advanceWidth * k) / 2 : align === 'right' ? run.advanceWidth * k : 0)
  const glyphs = run.glyphs.map((glyph, i) => {
    const d = glyph.path.scale(k, -k).translate(left, y).toSVG()
    left += run.positions[i]!.xAdvance * k
    return d
  })
  return `<path fill="${c}" d="${glyphs.join('').replace(/\d+\.\d+/g, v => String(Math.round(+v * 10) / 10))}"/>`
}

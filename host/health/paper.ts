import Pdf from 'pdfkit'
import type { Fonts } from './typeface'

export const ink = {
  strong: '#43354d',
  soft: '#6e6078',
  faint: '#b3a6bd',
  accent: '#8a5cb0',
  line: '#eadff0',
  ground: '#f7f0fa',
  white: '#ffffff',
  warn: '#d63a3f',
}

const WIDTH = 595.28
const HEIGHT = 841.89
const MARGIN = 42
const FOOT = 30
/** As parts of the type's size. */
const LEADING = 0.28
const ASCENT = 0.93
export const left = MARGIN
export const right = WIDTH - MARGIN
export const width = right - left

export interface Style {
  size?: number
  color?: string
  bold?: boolean
  width?: number
  align?: 'left' | 'right' | 'center'
}

/** Sheets of A4 that are written from top to bottom; `y` is how far down the writing has come. */
export class Paper {
  readonly pdf: PDFKit.PDFDocument
  y = MARGIN

  constructor(
    readonly fonts: Fonts,
    title: string,
  ) {
    const info = { Title: title, Creator: 'Tabiro', Producer: 'Tabiro' }
    this.pdf = new Pdf({ size: 'A4', margin: 0, bufferPages: true, font: fonts.regular as never, info })
  }

  /** Begins a new sheet where this one has no room for so much. */
  room(height: number) {
    if (this.y + height <= HEIGHT - MARGIN - FOOT) return
    this.pdf.addPage()
    this.y = MARGIN
  }

  #set({ size = 11, bold = false, color = ink.strong }: Style) {
    this.pdf.font((bold ? this.fonts.semibold : this.fonts.regular) as never, size).fillColor(color)
  }

  /** The text in pieces that one font can write. */
  #pieces(text: string) {
    const pieces: { font?: Buffer; text: string }[] = []
    for (const character of text) {
      const code = character.codePointAt(0)!
      const font = this.fonts.known.has(code) ? undefined : this.fonts.rare.get(code)
      if (!font && !this.fonts.known.has(code)) continue
      if (pieces.length && pieces.at(-1)!.font === font) pieces.at(-1)!.text += character
      else pieces.push({ font, text: character })
    }
    return pieces
  }

  /** Writes at a place, and answers how far down the text reaches. */
  write(text: string, x: number, y: number, style: Style = {}) {
    const { width: room = right - x, align = 'left', size = 11 } = style
    const pieces = this.#pieces(text)
    const height = this.height(text, style, room)
    for (const [index, piece] of pieces.entries()) {
      this.#set(style)
      if (piece.font) this.pdf.font(piece.font as never, size)
      const options = { width: room, align, lineGap: size * LEADING, continued: index < pieces.length - 1 }
      // Different fonts stand on one line.
      const placed = { ...options, baseline: 'alphabetic' as const }
      if (index) this.pdf.text(piece.text, placed)
      else this.pdf.text(piece.text, x, y + size * ASCENT, placed)
    }
    return y + height
  }

  height(text: string, style: Style, room = style.width ?? width) {
    this.#set(style)
    // Whatever another font writes is as wide as any Chinese character.
    const plain = this.#pieces(text).map(piece => (piece.font ? '国'.repeat([...piece.text].length) : piece.text))
    return this.pdf.heightOfString(plain.join('') || ' ', { width: room, lineGap: (style.size ?? 11) * LEADING })
  }

  widthOf(text: string, style: Style = {}) {
    this.#set(style)
    return this.pdf.widthOfString(text)
  }

  /** Begins a section, on a sheet that has room for so much of it. */
  heading(text: string, hint = '', room = 70) {
    this.room(room + 42)
    this.y += 14
    this.pdf.roundedRect(left, this.y + 2, 4, 14, 2).fill(ink.accent)
    this.write(text, left + 12, this.y, { size: 15, bold: true })
    this.write(hint, left, this.y + 4, { size: 10, color: ink.soft, width, align: 'right' })
    this.y += 28
  }

  /** Rows under column titles. A column takes the share of the width that it is given. */
  table(columns: [title: string, share: number][], rows: string[][]) {
    const gap = 10
    const shares = columns.reduce((all, [, share]) => all + share, 0)
    const places = columns.map(([, share]) => ((width + gap) * share) / shares - gap)
    const line = (cells: string[], style: Style) => {
      const height = Math.max(...cells.map((cell, index) => this.height(cell, style, places[index])))
      this.room(height + 10)
      let x = left
      for (const [index, cell] of cells.entries()) {
        this.write(cell, x, this.y + 5, { ...style, width: places[index], bold: index === 0 && style.bold !== false })
        x += places[index]! + gap
      }
      this.y += height + 10
      this.pdf.moveTo(left, this.y).lineTo(right, this.y).lineWidth(0.6).stroke(ink.line)
    }
    line(
      columns.map(([title]) => title),
      { size: 9.5, color: ink.soft, bold: false },
    )
    for (const row of rows) line(row, { size: 11 })
    this.y += 6
  }

  /** Closes the sheets, each with its number beside the words at its foot. */
  async finish(foot: string) {
    const { start, count } = this.pdf.bufferedPageRange()
    for (let page = start; page < start + count; page++) {
      this.pdf.switchToPage(page)
      const style = { size: 9, color: ink.soft, width }
      this.write(foot, left, HEIGHT - MARGIN - 4, style)
      this.write(`第${page + 1}页，共${count}页`, left, HEIGHT - MARGIN - 4, { ...style, align: 'right' })
    }
    const bytes: Buffer[] = []
    this.pdf.on('data', (part: Buffer) => bytes.push(part))
    const ended = new Promise<void>(resolve => this.pdf.on('end', resolve))
    this.pdf.end()
    await ended
    return Buffer.concat(bytes)
  }
}

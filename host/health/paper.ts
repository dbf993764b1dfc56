import Pdf from 'pdfkit'
import { breakLines } from './lines'
import type { Fonts } from './typeface'

export const ink = {
  strong: '#43354d',
  soft: '#6e6078',
  faint: '#b3a6bd',
  accent: '#8a5cb0',
  line: '#eadff0',
  ground: '#f7f0fa',
  white: '#ffffff',
  warn: '#b8202c',
  odd: '#e8873a',
}

const WIDTH = 595.28
const HEIGHT = 841.89
const MARGIN = 42
const FOOT = 30
const BOTTOM = HEIGHT - MARGIN - FOOT
/** As parts of the type's size. */
const LINE = 1.38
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

export interface Cell extends Style {
  text: string
  x: number
}

/** A row that is longer than this many lines may be cut by the end of a sheet. */
const TOGETHER = 14

/** Sheets of A4 that are written from top to bottom; `y` is how far down the writing has come. */
export class Paper {
  readonly pdf: PDFKit.PDFDocument
  y = MARGIN
  /** What every new sheet begins with, while a table goes on. */
  #titles?: () => void

  constructor(
    readonly fonts: Fonts,
    title: string,
  ) {
    const info = { Title: title, Creator: 'Tabiro', Producer: 'Tabiro' }
    this.pdf = new Pdf({ size: 'A4', margin: 0, bufferPages: true, font: fonts.fontOf(' ') as never, info })
  }

  /** Begins a new sheet where this one has no room for so much. */
  room(height: number) {
    if (this.y + height <= BOTTOM || this.y === MARGIN) return
    this.pdf.addPage()
    this.y = MARGIN
    this.#titles?.()
  }

  /** The text in pieces that one font can write, each with its width. */
  #pieces(text: string, { size = 11, bold }: Style) {
    const pieces: { font: Buffer; text: string }[] = []
    for (const character of text) {
      const font = this.fonts.fontOf(character, bold)
      if (pieces.at(-1)?.font === font) pieces.at(-1)!.text += character
      else pieces.push({ font, text: character })
    }
    return pieces.map(piece => ({ ...piece, wide: this.pdf.font(piece.font as never, size).widthOfString(piece.text) }))
  }

  widthOf(text: string, style: Style = {}) {
    return this.#pieces(text, style).reduce((all, { wide }) => all + wide, 0)
  }

  /** The text as the fonts can write it, in lines. */
  #lines(text: string, style: Style) {
    return breakLines(this.fonts.spell(text), style.width ?? width, part => this.widthOf(part, style))
  }

  height(text: string, style: Style) {
    return this.#lines(text, style).length * (style.size ?? 11) * LINE
  }

  #writeLine(line: string, x: number, y: number, style: Style) {
    const { size = 11, color = ink.strong, align = 'left', width: room = 0 } = style
    const pieces = this.#pieces(line, style)
    const rest = room - pieces.reduce((all, { wide }) => all + wide, 0)
    let at = x + (align === 'right' ? rest : align === 'center' ? rest / 2 : 0)
    for (const { font, text, wide } of pieces) {
      this.pdf.font(font as never, size).fillColor(color)
      // Different fonts stand on one line.
      this.pdf.text(text, at, y + size * ASCENT, { lineBreak: false, baseline: 'alphabetic' })
      at += wide
    }
  }

  /** Writes at a place, and answers how far down the text reaches. */
  write(text: string, x: number, y: number, style: Style = {}) {
    const placed = { width: right - x, ...style }
    for (const line of this.#lines(text, placed)) {
      this.#writeLine(line, x, y, placed)
      y += (style.size ?? 11) * LINE
    }
    return y
  }

  /** Texts beside each other. Long ones go on together on the next sheet. `mark` draws beside the first line. */
  row(cells: Cell[], space = 6, mark?: (y: number) => void) {
    const high = Math.max(...cells.map(({ size = 11 }) => size)) * LINE
    const columns = cells.map(cell => ({ ...cell, lines: this.#lines(cell.text, cell) }))
    const count = Math.max(...columns.map(({ lines }) => lines.length))
    this.room(Math.min(count, TOGETHER) * high + space)
    mark?.(this.y)
    for (let index = 0; index < count; index++) {
      this.room(high)
      for (const column of columns)
        if (column.lines[index]) this.#writeLine(column.lines[index]!, column.x, this.y, column)
      this.y += high
    }
    this.y += space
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

  /** A section of rows under column titles, which come again on every sheet. A column takes its share of the width. */
  table(name: string, columns: [title: string, share: number][], rows: string[][]) {
    const gap = 12
    const shares = columns.reduce((all, [, share]) => all + share, 0)
    const cells = (texts: string[], style: Style) => {
      let x = left
      return texts.map((text, index): Cell => {
        const wide = ((width + gap) * columns[index]![1]) / shares
        x += wide
        return { bold: index === 0, ...style, text, x: x - wide, width: wide - gap }
      })
    }
    const rule = () => this.pdf.moveTo(left, this.y).lineTo(right, this.y).lineWidth(0.6).stroke(ink.line)
    const titles = () => {
      const texts = columns.map(([title]) => title)
      this.row(cells(texts, { size: 9.5, color: ink.soft, bold: false }), 5)
      rule()
      this.y += 6
    }
    const first = Math.max(...cells(rows[0]!, {}).map(cell => this.height(cell.text, cell)))
    this.heading(name, '', Math.min(first, TOGETHER * 11 * LINE) + 30)
    titles()
    this.#titles = titles
    for (const row of rows) {
      this.row(cells(row, {}), 5)
      rule()
      this.y += 6
    }
    this.#titles = undefined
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

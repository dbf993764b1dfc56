import { readFileSync } from 'node:fs'

/** Numbers in rows, one after the other. */
export interface Table {
  rows: number
  columns: number
  values: Float32Array
}

export const blank = (rows: number, columns: number): Table => ({
  rows,
  columns,
  values: new Float32Array(rows * columns),
})

export const rowOf = ({ columns, values }: Table, row: number) => values.subarray(row * columns, (row + 1) * columns)

/** What was learned, as `learning/learn.py` writes it. */
export interface Learned {
  /** The words that are known; 0 and 1 stand for none and for any other. */
  words: Map<string, number>
  /** What the parts of a text can be, by the file that teaches it. */
  labels: Record<string, string[]>
  /** How far each layer looks; 0 is everywhere. */
  steps: number[]
  tables: Record<string, Table>
  /** What a named layer makes of each row of a table. */
  apply(name: string, rows: Table): Table
}

/** Reads a line that tells what follows, then each table: a scale for every row, and its numbers in a byte each. */
export function readLearned(path: URL): Learned {
  const file = readFileSync(path)
  let at = file.indexOf('\n') + 1
  const { words, labels, steps, tables } = JSON.parse(file.toString('utf8', 0, at)) as {
    words: string[]
    labels: Record<string, string[]>
    steps: number[]
    tables: [name: string, rows: number, columns: number][]
  }
  const read = tables.map(([name, rows, columns]) => {
    const table = blank(rows, columns)
    const numbers = at + 4 * rows
    for (let row = 0; row < rows; row++) {
      const scale = file.readFloatLE(at + 4 * row)
      for (let place = row * columns; place < (row + 1) * columns; place++)
        table.values[place] = scale * file.readInt8(numbers + place)
    }
    at = numbers + rows * columns
    return [name, table] as const
  })
  const all = Object.fromEntries(read)
  return {
    words: new Map(words.map((word, index) => [word, index + 2])),
    labels,
    steps,
    tables: all,
    apply: layersOf(all),
  }
}

/** `apply.wasm` reckons so many places of a layer at a time. */
const PLACES = 16
/** So many rows are given to it at once, of so many numbers at most. */
const ROWS = 128
const LONGEST = 1024
const PAGE = 65_536

/**
 * Layers stand in the memory of `apply.wasm`, each column of their weights in a row, behind their bias. As a plain loop, the
 * same takes six times as long.
 */
function layersOf(tables: Record<string, Table>): Learned['apply'] {
  const names = Object.keys(tables).flatMap(name => /^(.+)\.weight$/.exec(name)?.[1] ?? [])
  const layers = names.filter(name => tables[`${name}.bias`] && tables[`${name}.weight`]!.rows > 1)
  const placesOf = (name: string) => PLACES * Math.ceil(tables[`${name}.weight`]!.rows / PLACES)
  const size = layers.reduce((sum, name) => sum + placesOf(name) * (tables[`${name}.weight`]!.columns + 1), 0)
  const memory = new WebAssembly.Memory({ initial: Math.ceil((4 * (size + 2 * ROWS * LONGEST)) / PAGE) })
  const module = new WebAssembly.Module(readFileSync(new URL('apply.wasm', import.meta.url)))
  const { exports } = new WebAssembly.Instance(module, { host: { memory } })
  const run = exports.apply as (...bytes: number[]) => void

  const numbers = new Float32Array(memory.buffer)
  let free = 0
  const starts = new Map<string, number>()
  for (const name of layers) {
    const { rows, columns, values } = tables[`${name}.weight`]!
    const places = placesOf(name)
    numbers.set(tables[`${name}.bias`]!.values, free)
    for (let row = 0; row < rows; row++)
      for (let column = 0; column < columns; column++)
        numbers[free + (column + 1) * places + row] = values[row * columns + column]!
    starts.set(name, free)
    free += places * (columns + 1)
  }

  return (name, { rows, columns, values }) => {
    const made = blank(rows, tables[`${name}.weight`]!.rows)
    const places = placesOf(name)
    for (let first = 0; first < rows; first += ROWS) {
      const given = values.subarray(first * columns, (first + ROWS) * columns)
      const to = free + given.length
      numbers.set(given, free)
      run(...[starts.get(name)!, places, free, columns, to, to].map(place => 4 * place))
      for (let row = 0; row < given.length / columns; row++) {
        const from = to + row * places
        made.values.set(numbers.subarray(from, from + made.columns), (first + row) * made.columns)
      }
    }
    return made
  }
}

/** The row of dashes under a table's head: where it should stand, and wherever it stands. */
const isRule = (line: string) => /^[\s:|-]*$/.test(line) && cellsOf(line).every(cell => /^:?-+:?$/.test(cell))
const RULE = /\|?\s*:?-{3,}:?\s*(?:\|\s*:?-{3,}:?\s*)+\|?|\|\s*:?-{3,}:?\s*\|/

/** What stands between the pipes of a row. A pipe after a backslash is a character like any other. */
export const cellsOf = (row: string) =>
  row
    .replaceAll('\\|', '\0')
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|')
    .map(cell => cell.trim().replaceAll('\0', '\\|'))

export const rowOf = (cells: readonly string[]) => `| ${cells.join(' | ')} |`

/**
 * Answers come with tables whose rows were written on one line, or behind a few words. This puts them in order, and
 * leaves alone every table that can be read as it is. No word gets lost.
 */
export function repairTables(text: string) {
  if (!RULE.test(text)) return text
  let code = false
  const lines = text.split('\n').flatMap(line => {
    if (/^\s*(```|~~~)/.test(line)) code = !code
    return code ? line : ownLines(line)
  })
  for (let index = 1; index < lines.length; index++) {
    if (!isRule(lines[index]!) || !lines[index - 1]!.includes('|')) continue
    const ruled = cellsOf(lines[index]!).length
    const head = headOf(lines[index - 1]!, ruled)
    lines.splice(index - 1, 1, ...head)
    index += head.length - 1
    const columns = cellsOf(head.at(-1)!).length
    if (ruled !== columns) lines[index] = rowOf(Array<string>(columns).fill('---'))
    while (lines[index + 1]?.includes('|')) {
      const rows = rowsOf(lines[index + 1]!, columns)
      lines.splice(index + 1, 1, ...rows)
      index += rows.length
    }
  }
  return lines.join('\n')
}

/** Takes a rule out of the line in which it stands, with the head before it and the rows behind it. */
function ownLines(line: string): string[] {
  const found = RULE.exec(line)
  if (!found || isRule(line)) return [line]
  const [rule] = found
  const columns = cellsOf(rule).length
  const head = line.slice(0, found.index)
  const rows = line.slice(found.index + rule.length)
  return [...headOf(head, columns), rule.trim(), ...(rows.trim() ? rowsOf(rows, columns) : [])]
}

/** A head may stand behind a few words, which aren't a cell of it. */
function headOf(line: string, columns: number) {
  const table = line.slice(line.indexOf('|'))
  return cellsOf(line).length > columns && cellsOf(table).length === columns
    ? [line.slice(0, -table.length), '', table]
    : [line]
}

/** Rows that were glued together have an empty cell between them; any other cell too many joins the last one. */
function rowsOf(line: string, columns: number) {
  const cells = cellsOf(line)
  if (cells.length <= columns) return [line.trim().startsWith('|') ? line : rowOf(cells)]
  const glued = (cells.length + 1) % (columns + 1) === 0 && cells.every((cell, at) => (at + 1) % (columns + 1) || !cell)
  if (!glued)
    return [
      rowOf([
        ...cells.slice(0, columns - 1),
        cells
          .slice(columns - 1)
          .filter(Boolean)
          .join(' '),
      ]),
    ]
  return Array.from({ length: (cells.length + 1) / (columns + 1) }, (_, row) =>
    rowOf(cells.slice(row * (columns + 1), row * (columns + 1) + columns)),
  )
}

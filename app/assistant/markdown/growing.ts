import remend from 'remend'
import { blocksOf } from './parser'
import { cellsOf, repairTables, rowOf } from './tables'

/** A line that has nothing but marks so far, and marks at the end that have nothing to mark yet. */
const MARKS_ALONE = /(^|\n)[ \t>]*(?:[-*+=#>|:~`_][-*+=#>|:~`_ \t]*|\d{1,3}[.)]?[ \t]*)$/
const MARKS_AT_END = /[*_~`[\]\\]+$/
/** The mark that makes a picture of a link, which is one here anyway. */
const PICTURE_AT_END = /!(?=\[[^\]]*(?:\](?:\([^)]*)?)?$)/

/** What can be read of an unfinished text: half a mark is never seen, and a table is one from its first cell. */
export function soFar(text: string) {
  const shown = [MARKS_ALONE, PICTURE_AT_END, MARKS_AT_END]
    .reduce((rest, marks) => rest.replace(marks, ''), text.trimEnd())
    .trimEnd()
  const [last, before = ''] = shown.split('\n').slice(-2).reverse() as [string, string?]
  const head = /^\s*\|/.test(last) && !/^\s*\|/.test(before)
  if (head) return `${shown}\n${rowOf(cellsOf(last).map(() => '---'))}`
  return remend(shown, { linkMode: 'text-only', images: false, katex: false, htmlTags: false })
}

/**
 * Makes HTML of an answer, a piece for each of its blocks. While it grows only its last block is read again, so that a
 * long answer costs no more than a short one.
 */
export function answerReader() {
  let finished: string[] = []
  let read = ''
  return (text: string, growing: boolean) => {
    if (!growing) return blocksOf(repairTables(text)).map(block => block.html)
    if (!text.startsWith(read)) [finished, read] = [[], '']
    const rest = text.slice(read.length)
    const blocks = blocksOf(soFar(rest))
    const last = blocks.pop()
    if (blocks.length) {
      finished = [...finished, ...blocks.map(block => block.html)]
      read += rest
        .split('\n')
        .slice(0, last!.line)
        .map(line => `${line}\n`)
        .join('')
    }
    return last ? [...finished, last.html] : finished
  }
}

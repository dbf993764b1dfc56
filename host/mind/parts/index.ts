import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { deserialize, serialize } from 'node:v8'
import { plainNumbers } from '../sentence/numbers'
import { learnParts, readerOf, type Example, type Learned, type Part } from './learn'

/**
 * What of a sentence is what, learned from sentences as owners say them. Each text file holds a sentence a line, with what
 * matters marked: "[谁:布丁]吃了[量:半碗][吃:猫粮]". More of them make zor understand more; nothing else has to be changed.
 */
const FILES = ['diary', 'money', 'stock', 'pet'] as const
type File = (typeof FILES)[number]

const MARKED = /\[([^:\]]+):([^\]]+)\]/g
/** The pets of the examples. A name is a name, whatever it is. */
const NAMES = /布丁|年糕|小黑/g

function exampleIn(line: string): Example {
  const parts: Part[] = []
  let text = ''
  let from = 0
  for (const { 0: whole, 1: is, 2: said, index } of line.matchAll(MARKED)) {
    text += plainNumbers(line.slice(from, index))
    const plain = plainNumbers(said!)
    parts.push({ is: is!, at: text.length, end: text.length + plain.length })
    text += plain
    from = index + whole.length
  }
  return { text: (text + plainNumbers(line.slice(from))).replace(NAMES, '它它'), parts }
}

const here = (name: string) => new URL(name, import.meta.url)
/** Learning takes some seconds: what was learned is kept until the examples change, or how it is learned. */
const KEPT = fileURLToPath(here('../../../node_modules/.cache/tabiro/'))

function learned(file: File): Learned {
  const examples = readFileSync(here(`${file}.txt`), 'utf8')
  const hash = createHash('sha256').update(examples)
  for (const name of ['learn.ts', 'index.ts', '../sentence/numbers.ts']) hash.update(readFileSync(here(name)))
  const version = hash.digest('hex')
  const path = `${KEPT}${file}`
  try {
    const kept = deserialize(readFileSync(path)) as { version: string; learned: Learned }
    if (kept.version === version) return kept.learned
  } catch {
    // There is none yet.
  }
  const learned = learnParts(examples.trim().split('\n').map(exampleIn))
  try {
    mkdirSync(KEPT, { recursive: true })
    writeFileSync(`${path}.${process.pid}`, serialize({ version, learned }))
    renameSync(`${path}.${process.pid}`, path)
  } catch (error) {
    console.warn('[parts] what was learned can’t be kept', error)
  }
  return learned
}

const readers: Partial<Record<File, ReturnType<typeof readerOf>>> = {}
/** The parts of a sentence with "它" for every name, in order. */
export const partsOf = (file: File, text: string) => (readers[file] ??= readerOf(learned(file)))(text)

/** Learns ahead of the first question. */
export const learnAll = () => FILES.forEach(file => partsOf(file, ''))

import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readFileSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { deserialize } from 'node:v8'
import type { Hints } from './guess'
import { topics } from './topics/list'

const here = (name: string) => new URL(name, import.meta.url)
/** What was gathered lies beside its lists, and is made anew when somebody changed one. */
export const hintsFile = fileURLToPath(here('hints.bin'))

/** Of all that hints are gathered from: another text has another. */
export function fingerprint() {
  const hash = createHash('sha1').update(JSON.stringify([topics.map(({ names }) => names), process.version]))
  const ways = readdirSync(here('topics/ways')).toSorted()
  for (const file of [
    'makeHints.ts',
    'gather.ts',
    'guess.ts',
    'topics/words.ts',
    '../lists/edible.ts',
    '../lists/daily.ts',
    'sentence/words/medicines.ts',
    'records/money/goods.txt',
  ])
    hash.update(readFileSync(here(file)))
  for (const file of ways) hash.update(readFileSync(here(`topics/ways/${file}`)))
  return hash.digest('hex')
}

export interface AllHints {
  /** What a question is about. */
  topics: Hints
  /** In which category of the account book a thing belongs. */
  goods: Hints
}

function kept() {
  try {
    return deserialize(readFileSync(hintsFile)) as AllHints & { of: string }
  } catch {
    return undefined
  }
}

function readHints(): AllHints {
  const found = kept()
  if (found?.of === fingerprint()) return found
  // A process of its own takes all that gathering needs away with it.
  execFileSync(process.execPath, ['--import', 'tsx', fileURLToPath(here('makeHints.ts'))], {
    cwd: fileURLToPath(here('../..')),
    stdio: 'inherit',
  })
  return kept()!
}
/** Arrays of their own let go of the file, which was read in one piece. */
const apart = (hints: Hints) =>
  Object.fromEntries(Object.entries(hints).map(([name, all]) => [name, all.slice()])) as unknown as Hints

let hints: AllHints | undefined
export function hintsOn(what: keyof AllHints) {
  if (!hints) {
    const { topics, goods } = readHints()
    hints = { topics: apart(topics), goods: apart(goods) }
  }
  return hints[what]
}

/** Before all tests, so that not each of them gathers for itself. */
export const setup = () => void hintsOn('topics')

import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readFileSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { deserialize } from 'node:v8'
import type { Learned } from './guess'
import { topics } from './topics/list'

const here = (name: string) => new URL(name, import.meta.url)
/** What was learned lies beside its lists, and is made anew when somebody changed one. */
export const learnedFile = fileURLToPath(here('learned.bin'))

/** Of what all is learned: another text has another. */
export function fingerprint() {
  const hash = createHash('sha1').update(JSON.stringify([topics.map(({ names }) => names), process.version]))
  const ways = readdirSync(here('topics/ways')).toSorted()
  for (const file of [
    'teach.ts',
    'learn.ts',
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

export interface Lessons {
  /** What a question is about. */
  topics: Learned
  /** In which category of the account book a thing belongs. */
  goods: Learned
}

function kept() {
  try {
    return deserialize(readFileSync(learnedFile)) as Lessons & { of: string }
  } catch {
    return undefined
  }
}

function readLessons(): Lessons {
  const found = kept()
  if (found?.of === fingerprint()) return found
  // A process of its own takes all that learning needs away with it.
  execFileSync(process.execPath, ['--import', 'tsx', fileURLToPath(here('teach.ts'))], {
    cwd: fileURLToPath(here('../..')),
    stdio: 'inherit',
  })
  return kept()!
}
/** Arrays of their own let go of the file, which was read in one piece. */
const apart = (learned: Learned) =>
  Object.fromEntries(Object.entries(learned).map(([name, all]) => [name, all.slice()])) as unknown as Learned

let lessons: Lessons | undefined
export function lessonsOn(what: keyof Lessons) {
  if (!lessons) {
    const { topics, goods } = readLessons()
    lessons = { topics: apart(topics), goods: apart(goods) }
  }
  return lessons[what]
}

/** Before all tests, so that not each of them learns for itself. */
export const setup = () => void lessonsOn('topics')

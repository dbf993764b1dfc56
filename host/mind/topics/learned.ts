import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { readFileSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { deserialize } from 'node:v8'
import type { Learned } from '../guess'
import { topics } from './list'

const here = (name: string) => new URL(name, import.meta.url)
/** What was learned lies beside the list, and is made anew when somebody changed it. */
export const learnedFile = fileURLToPath(here('learned.bin'))

/** Of what all is learned: another text has another. */
export function fingerprint() {
  const hash = createHash('sha1').update(JSON.stringify([topics.map(({ names }) => names), process.version]))
  for (const file of ['words.ts', 'teach.ts', '../learn.ts', '../guess.ts']) hash.update(readFileSync(here(file)))
  for (const file of readdirSync(here('ways')).toSorted()) hash.update(readFileSync(here(`ways/${file}`)))
  return hash.digest('hex')
}

function kept() {
  try {
    return deserialize(readFileSync(learnedFile)) as { learned: Learned; of: string }
  } catch {
    return undefined
  }
}

export function readLearned() {
  const found = kept()
  if (found?.of === fingerprint()) return found.learned
  // A process of its own takes all that learning needs away with it.
  execFileSync(process.execPath, ['--import', 'tsx', fileURLToPath(here('teach.ts'))], {
    cwd: fileURLToPath(here('../../..')),
    stdio: 'inherit',
  })
  return kept()!.learned
}

/** Before all tests, so that not each of them learns for itself. */
export const setup = () => void readLearned()

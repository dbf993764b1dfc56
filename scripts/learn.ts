import { spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { partsOf, type File } from '../host/mind/parts'
import { FILES, PETS, exampleIn, linesOf, marksIn } from '../host/mind/parts/learning/examples'
import { readLearned, type Learned } from '../host/mind/parts/tables'

// Learns to read notes from the marked sentences alone, and tells how many are read right before and after. It takes Python
// with PyTorch (python3-torch and libopenblas0-pthread in Debian) and some minutes.
const here = (name: string) => new URL(`../host/mind/parts/${name}`, import.meta.url)
/** What was misread once is practised so many times more than the rest. */
const PRACTICE = 8
/** One in so many of the rest tells how well they are read. */
const SAMPLE = 20

const sentences = FILES.map(file => ({ file, misread: linesOf(`misread/${file}`), rest: linesOf(file) }))

/** Whether a sentence is read as it is marked. */
function isRead(learned: Learned, file: File, line: string) {
  const { text, parts: marks } = marksIn(line)
  const { parts, together } = partsOf(file, text, PETS, learned)
  const isSame = ({ label, at, end }: (typeof marks)[number], index: number) =>
    parts[index]?.is === label && parts[index].at === at && parts[index].end === end
  const isLinked = (one: number, other: number) =>
    [...marks[one]!.digits].some(digit => marks[other]!.digits.includes(digit))
  return (
    parts.length === marks.length &&
    marks.every(isSame) &&
    // What is told of a new pet all belongs together.
    (file === 'pet' ||
      parts.every((part, at) =>
        parts.slice(0, at).every((before, index) => together(before, part) > 0.5 === isLinked(index, at)),
      ))
  )
}

/** Prints how many are read right, and returns which of the misread ones still aren't. */
function tell(when: string) {
  const learned = readLearned(here('learned.bin'))
  const wrong = sentences.map(({ file, misread }) => misread.filter(line => !isRead(learned, file, line)))
  const some = sentences.flatMap(({ file, rest }) =>
    rest.filter((_, at) => at % SAMPLE === 0).map(line => isRead(learned, file, line)),
  )
  const all = sentences.flatMap(({ misread }) => misread).length
  const right = some.filter(Boolean).length
  console.log(
    `${when}: ${all - wrong.flat().length} of ${all} that were misread once, ${Math.round((100 * right) / some.length)} % of the rest`,
  )
  return wrong
}

tell('Read right before')
const examples = sentences.map(({ file, misread, rest }) => [
  file,
  [...rest, ...Array<string[]>(PRACTICE).fill(misread).flat()].map(exampleIn),
])
const { status, error } = spawnSync(
  // Debian's own has PyTorch, whichever stands first on the path.
  process.env.PYTHON ?? '/usr/bin/python3',
  [here('learning/learn.py'), here('learned.bin')].map(url => fileURLToPath(url)),
  {
    input: JSON.stringify(Object.fromEntries(examples)),
    stdio: ['pipe', 'inherit', 'inherit'],
    // Each worker keeps to one processor.
    env: { ...process.env, OMP_NUM_THREADS: '1', OPENBLAS_NUM_THREADS: '1' },
  },
)
if (error) throw error
if (status !== 0) process.exit(1)
for (const [at, lines] of tell('and after').entries())
  if (lines.length) console.log(`\nStill misread in misread/${sentences[at]!.file}.txt:\n  ${lines.join('\n  ')}`)

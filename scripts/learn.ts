import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { FILES, exampleIn } from '../host/mind/parts/learning/examples'

// Goes on learning from the marked sentences. It takes Python with PyTorch (python3-torch and libopenblas0-pthread in Debian)
// and some minutes.
const here = (name: string) => fileURLToPath(new URL(`../host/mind/parts/${name}`, import.meta.url))
/** What was marked last is still to be learned, and stands there three times. Of all that is known, a part is enough. */
const LATELY = 200
const KNOWN = 0.4
const linesOf = (file: string) =>
  readFileSync(here(`learning/${file}.txt`), 'utf8')
    .trim()
    .split('\n')
const sentences = Object.fromEntries(
  FILES.map(file => {
    const lines = linesOf(file)
    const last = lines.splice(-LATELY)
    return [file, [...lines.filter(() => Math.random() < KNOWN), ...last, ...last, ...last].map(exampleIn)]
  }),
)
const { status } = spawnSync(process.env.PYTHON ?? 'python3', [here('learning/learn.py'), here('learned.bin')], {
  input: JSON.stringify(sentences),
  stdio: ['pipe', 'inherit', 'inherit'],
  // Each worker keeps to one processor.
  env: { ...process.env, OMP_NUM_THREADS: '1', OPENBLAS_NUM_THREADS: '1' },
})
process.exitCode = status ?? 1

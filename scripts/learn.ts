import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { FILES, exampleIn } from '../host/mind/parts/learning/examples'

// Goes on learning from the marked sentences. It takes Python with PyTorch (python3-torch and libopenblas0-pthread in Debian)
// and some minutes.
const here = (name: string) => fileURLToPath(new URL(`../host/mind/parts/${name}`, import.meta.url))
const examplesIn = (name: string) => readFileSync(here(name), 'utf8').trim().split('\n').map(exampleIn)
const sentences = Object.fromEntries(FILES.map(file => [file, examplesIn(`learning/${file}.txt`)]))
const { status } = spawnSync(process.env.PYTHON ?? 'python3', [here('learning/learn.py'), here('learned.bin')], {
  input: JSON.stringify(sentences),
  stdio: ['pipe', 'inherit', 'inherit'],
  // Each worker keeps to one processor.
  env: { ...process.env, OMP_NUM_THREADS: '1', OPENBLAS_NUM_THREADS: '1' },
})
process.exitCode = status ?? 1

import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { FILES, exampleIn } from '../host/mind/parts/examples'

// Learns from the marked sentences. It takes Python with PyTorch, all processors, and some minutes.
const here = (name: string) => fileURLToPath(new URL(`../host/mind/parts/${name}`, import.meta.url))
const examplesIn = (name: string) => readFileSync(here(name), 'utf8').trim().split('\n').map(exampleIn)
const exact = Object.fromEntries(FILES.map(file => [file, examplesIn(`${file}.txt`)]))
/** Far more, but marked less carefully: they only help to begin with. */
const rough = { diary: examplesIn('diary.rough.txt'), pet: examplesIn('pet.rough.txt') }
const { status } = spawnSync(process.env.PYTHON ?? 'python3', [here('learn.py'), here('learned.bin')], {
  input: JSON.stringify({ exact, rough }),
  stdio: ['pipe', 'inherit', 'inherit'],
  // Each worker keeps to one processor.
  env: { ...process.env, OMP_NUM_THREADS: '1', OPENBLAS_NUM_THREADS: '1' },
})
process.exitCode = status ?? 1

// Makes the tick of a turning wheel: a short, soft knock of two falling tones. Needs ffmpeg.
import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const RATE = 44_100,
  SECONDS = 0.035
const samples = Int16Array.from({ length: RATE * SECONDS }, (_, i) => {
  const t = i / RATE
  const rise = Math.min(1, t / 0.0008)
  const knock = Math.sin(2 * Math.PI * (1150 * t - 7000 * t * t)) * Math.exp(-t / 0.0055)
  const click = Math.sin(2 * Math.PI * 3100 * t) * Math.exp(-t / 0.0014)
  return 32_767 * 0.42 * rise * (knock + 0.35 * click)
})

const file = fileURLToPath(new URL('../app/public/static/sounds/type.mp3', import.meta.url))
mkdirSync(file.replace(/[^/]*$/, ''), { recursive: true })
execFileSync(
  'ffmpeg',
  [
    '-loglevel',
    'error',
    '-y',
    '-f',
    's16le',
    '-ar',
    String(RATE),
    '-ac',
    '1',
    '-i',
    '-',
    '-codec:a',
    'libmp3lame',
    '-b:a',
    '64k',
    '-write_id3v2',
    '0',
    '-map_metadata',
    '-1',
    '-fflags',
    '+bitexact',
    file,
  ],
  { input: new Uint8Array(samples.buffer) },
)

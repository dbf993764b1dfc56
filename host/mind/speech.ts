import { readFile } from 'node:fs/promises'
import { Refusal, type UploadedFile } from '../context'
import type { ModelSettings } from './model'

/** Writes down what was said in a recording. */
export type Speech = (recording: Pick<UploadedFile, 'name' | 'path'>) => Promise<string>

const PATIENCE = 60_000
const RATE = 16_000

/** A header for bare sound as phones record it: one channel of 16 bits. */
function wav(sound: Buffer) {
  const header = Buffer.from('RIFF____WAVEfmt ____________________data____')
  header.writeUInt32LE(header.length - 8 + sound.length, 4)
  header.writeUInt32LE(16, 16)
  header.writeUInt16LE(1, 20)
  header.writeUInt16LE(1, 22)
  header.writeUInt32LE(RATE, 24)
  header.writeUInt32LE(RATE * 2, 28)
  header.writeUInt16LE(2, 32)
  header.writeUInt16LE(16, 34)
  header.writeUInt32LE(sound.length, header.length - 4)
  return Buffer.concat([header, sound])
}

/** Asks a server that takes recordings in the "audio transcriptions" form. */
export const speechServer =
  ({ url, name, key }: ModelSettings): Speech =>
  async recording => {
    const sound = await readFile(recording.path)
    const known = /\.(mp3|m4a|wav|ogg|webm)$/.exec(recording.name)?.[0]
    const form = new FormData()
    form.append('file', new Blob([known ? sound : wav(sound)]), `speech${known ?? '.wav'}`)
    if (name) form.append('model', name)
    form.append('language', 'zh')
    const response = await fetch(url, {
      method: 'POST',
      headers: key ? { authorization: `Bearer ${key}` } : {},
      body: form,
      signal: AbortSignal.timeout(PATIENCE),
    }).catch(() => undefined)
    const answer = response?.ok ? ((await response.json().catch(() => ({}))) as { text?: unknown }) : undefined
    if (typeof answer?.text === 'string') return answer.text.trim()
    console.error(`[speech] ${response ? response.status : 'no answer'}`)
    throw new Refusal('语音识别暂时无法使用，请稍后重试', 503)
  }

import { keepFile } from '../files'

/** What speech recognisers want to hear. */
const RATE = 16_000

export interface Recording {
  /** Fulfilled once the microphone listens, after the user was asked if need be. Its failure has words for the user. */
  readonly started: Promise<void>
  /** Answers the sound's file: 16 kHz mono PCM. What came after the longest time isn't in it. */
  stop(): Promise<string>
  /** Throws it away. One that hasn't started yet never will. */
  cancel(): void
}

/** Listens for so many milliseconds at most. */
export function recordSound(longest: number): Recording {
  let stream: MediaStream | undefined
  let recorder: MediaRecorder | undefined
  let sound: Promise<Blob> | undefined
  let cancelled = false
  const off = () => stream?.getTracks().forEach(track => track.stop())

  async function start() {
    stream = await microphone()
    if (cancelled) return off()
    const running = (recorder = new MediaRecorder(stream))
    sound = new Promise(resolve => running.addEventListener('dataavailable', ({ data }) => resolve(data)))
    void sound.then(off)
    running.start()
    setTimeout(end, longest)
  }
  const end = () => recorder?.state === 'recording' && recorder.stop()

  return {
    started: start(),
    async stop() {
      end()
      return keepFile(await toPcm(await sound!))
    },
    cancel() {
      cancelled = true
      end()
      off()
    },
  }
}

async function microphone() {
  // Browsers have none for a page without https.
  if (!navigator.mediaDevices) throw new Error('当前环境不支持录音')
  try {
    return await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } })
  } catch (error) {
    const refused = (error as DOMException).name === 'NotAllowedError'
    throw new Error(refused ? '没有麦克风权限' : '开始录音失败', { cause: error })
  }
}

/** Browsers record in a format of their own, but decode to whatever rate a context has. */
async function toPcm(sound: Blob) {
  const context = new OfflineAudioContext(1, 1, RATE)
  const heard = (await context.decodeAudioData(await sound.arrayBuffer())).getChannelData(0)
  const samples = new DataView(new ArrayBuffer(heard.length * 2))
  heard.forEach((value, place) => samples.setInt16(place * 2, Math.max(-1, Math.min(1, value)) * 0x7fff, true))
  return new Blob([samples], { type: 'audio/pcm' })
}

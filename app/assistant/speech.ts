import { shallowReactive } from 'vue'
import { inWords } from '../core/failure'
import { apiUpload, type ApiError } from '../core/requests/client'
import { dropFile } from '../platform/files'
import { recordSound } from '../platform/media/recorder'
import { follow } from '../ui/touch/follow'

const LONGEST = 60_000
/** So far up the finger calls it off, in pixels. */
const UP = 64

export const speech = shallowReactive({
  state: undefined as 'recording' | 'recognizing' | undefined,
  /** The finger is where it calls off. */
  cancels: false,
})

/** Listens while a finger or the mouse holds something down. Answers what was said, or nothing when it was called off. */
export async function listenWhileHeld(down: PointerEvent) {
  const recording = recordSound(LONGEST)
  let listens = false
  speech.cancels = false
  const wanted = new Promise<boolean>(resolve =>
    follow(
      down,
      ({ clientY }) => (speech.cancels = down.clientY - clientY >= UP),
      ({ type }) => {
        const sends = listens && type === 'pointerup' && !speech.cancels
        // Also while the user is still asked for the microphone.
        if (!sends) recording.cancel()
        resolve(sends)
      },
    ),
  )
  try {
    await recording.started
    listens = true
    speech.state = 'recording'
    if (!(await wanted)) return
    speech.state = 'recognizing'
    return await recognize(await recording.stop())
  } finally {
    speech.state = undefined
  }
}

async function recognize(filePath: string) {
  try {
    const { result } = await apiUpload('/asr/recognize', { name: 'audio', filePath }, undefined, {
      repeatable: true,
    })
    if (!result.trim()) throw new Error('未识别到语音内容')
    return result.trim()
  } catch (error) {
    const { status = 200 } = error as ApiError
    throw inWords({
      failed: status === 200 ? '语音识别失败' : `识别请求失败（${status}）`,
      unanswered: '语音识别请求失败，请检查网络',
    })(error)
  } finally {
    dropFile(filePath)
  }
}

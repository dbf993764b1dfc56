import { failureText } from '../../core/failure'
import { ApiError } from '../../core/requests/client'

/** For whom and when everything is written that is saved together. */
export interface Target {
  petIds: readonly number[]
  /** "YYYY-MM-DD" */
  day: string
}

export interface Outcome<Entry = unknown> {
  saved: readonly Entry[]
  failures: readonly unknown[]
  /** The first failure ended it. */
  inTurn?: boolean
}

type Send<Entry> = (entry: Entry) => Promise<unknown>

/** Sends all entries at once and waits for every answer: only then it is known what became of the save. */
export async function sendTogether<Entry>(entries: readonly Entry[], send: Send<Entry>): Promise<Outcome<Entry>> {
  const answers = await Promise.allSettled(entries.map(send))
  return {
    saved: entries.filter((_, index) => answers[index]!.status === 'fulfilled'),
    failures: answers.flatMap(answer => (answer.status === 'rejected' ? [answer.reason] : [])),
  }
}

/** Sends one entry after another, up to the first that fails. */
export async function sendInTurn<Entry>(entries: readonly Entry[], send: Send<Entry>): Promise<Outcome<Entry>> {
  const saved: Entry[] = []
  try {
    for (const entry of entries) {
      await send(entry)
      saved.push(entry)
    }
    return { saved, failures: [], inTurn: true }
  } catch (error) {
    return { saved, failures: [error], inTurn: true }
  }
}

const isKind = (failure: unknown, kinds: string[]) => failure instanceof ApiError && kinds.includes(failure.kind)
/** It may have arrived all the same. */
export const isUnanswered = (failure: unknown) => isKind(failure, ['network', 'timeout'])

/** What the user reads of a save that didn't fully succeed; nothing when the session ended, which says so itself. */
export function failureNotice({ saved, failures, inTurn }: Outcome, { petIds }: Target) {
  if (failures.some(failure => isKind(failure, ['expired', 'dropped']))) return
  const several = petIds.length > 1
  const unreached = failures.every(failure => isUnanswered(failure) || isKind(failure, ['offline']))
  const failed = (text: string) => ({ text, icon: 'error', time: 1500 }) as const
  if (inTurn) return failed(unreached ? '连接失败，请重试' : failureText(failures[0], { failed: '上传失败' }))
  const counts = `成功${saved.length}条，失败${failures.length}条`
  if (saved.length)
    return { text: `${several ? '保存完成' : '部分失败'}：${counts}`, icon: 'warn', time: 2000 } as const
  return failed(unreached && !several ? '连接失败，请重试' : '所有记录保存失败')
}

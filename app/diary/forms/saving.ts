import { ApiError } from '../../core/client'

/** For whom and when everything is written that is saved together. */
export interface Target {
  petIds: readonly number[]
  /** "YYYY-MM-DD" */
  day: string
}

export interface Outcome<Entry = unknown> {
  saved: readonly Entry[]
  failures: readonly unknown[]
}

/** Sends all entries at once and waits for every answer: only then it is known what became of the save. */
export async function sendEntries<Entry>(
  entries: readonly Entry[],
  send: (entry: Entry) => Promise<unknown>,
): Promise<Outcome<Entry>> {
  const answers = await Promise.allSettled(entries.map(send))
  return {
    saved: entries.filter((_, index) => answers[index]!.status === 'fulfilled'),
    failures: answers.flatMap(answer => (answer.status === 'rejected' ? [answer.reason] : [])),
  }
}

const unanswered = ['offline', 'network', 'timeout']
const isKind = (failure: unknown, kinds: string[]) => failure instanceof ApiError && kinds.includes(failure.kind)

/** What the user reads of a save that didn't fully succeed; nothing when the session ended, which says so itself. */
export function failureNotice({ saved, failures }: Outcome, { petIds }: Target) {
  if (failures.some(failure => isKind(failure, ['expired', 'dropped']))) return
  const counts = `成功${saved.length}条，失败${failures.length}条`
  const several = petIds.length > 1
  if (saved.length)
    return { text: `${several ? '保存完成' : '部分失败'}：${counts}`, icon: 'warn', time: 2000 } as const
  const unreached = !several && failures.every(failure => isKind(failure, unanswered))
  return { text: unreached ? '连接失败，请重试' : '所有记录保存失败', icon: 'error', time: 1500 } as const
}

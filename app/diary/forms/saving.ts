import { failureText, type FailureTexts } from '../../core/failure'
import { ApiError } from '../../core/requests/client'
import { isUnanswered } from '../../core/writing/edits'
import type { Outcome } from '../diaryWriter'

/** For whom and when everything is written that is saved together. */
export interface Target {
  petIds: readonly number[]
  /** "YYYY-MM-DD" */
  day: string
}

const isKind = (error: unknown, kinds: string[]) => error instanceof ApiError && kinds.includes(error.kind)

/**
 * What the user reads of a save that didn't fully succeed: why, or how many entries are concerned. Nothing when the
 * session ended, which says so itself.
 */
export function failureNotice(
  { saved, failures }: Outcome,
  { petIds }: Pick<Target, 'petIds'>,
  { failed = '保存失败', unanswered = '连接失败，请重试' }: FailureTexts = {},
  counted = false,
) {
  const errors = failures.map(({ error }) => error)
  if (errors.some(error => isKind(error, ['expired', 'dropped']))) return
  const several = petIds.length > 1
  const unreached = errors.every(error => isUnanswered(error) || isKind(error, ['offline']))
  const error = (text: string) => ({ text, icon: 'error', time: 1500 }) as const
  if (!counted) return error(unreached ? unanswered : failureText(errors[0], { failed }))
  const counts = `成功${saved.length}条，失败${failures.length}条`
  if (saved.length)
    return { text: `${several ? '保存完成' : '部分失败'}：${counts}`, icon: 'warn', time: 2000 } as const
  return error(unreached && !several ? unanswered : '所有记录保存失败')
}

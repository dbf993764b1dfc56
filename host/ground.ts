/*
 * Answers whatever call is looked up here with a 501 refusal.
 */
import type { ground } from '../api/ground'
import type { Handlers } from './context'
import { Refusal } from './context'

const notYet = () => {
  throw new Refusal('尚未提供', 501)
}
export const groundHandlers = new Proxy({}, { get: () => notYet }) as Handlers<typeof ground>

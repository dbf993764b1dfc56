import type { Mode } from '../conversation'
import { chat } from './chat'

/** What a mode of the conversation is. Each has a file or a folder of its own beside this one. */
export interface ModeRules {
  /** Its name on the switch. */
  label: string
  /** Whether a picture can be sent beside a text, or alone. */
  picture?: 'beside text' | 'alone'
  /** Why nothing can be sent at the moment. */
  refusal?(): string | undefined
  /** Fulfilled when the answer is complete or has failed, with the failure told. */
  send(text: string, image?: string): Promise<unknown>
}

export const modes: Partial<Record<Mode, ModeRules>> = { text: chat }

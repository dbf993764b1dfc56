import type { ModeRules } from '.'

/** Keeps the place of a mode that doesn't answer yet. */
export const later: Pick<ModeRules, 'refusal' | 'send'> = {
  refusal: () => '这里还在准备中',
  send: async () => {},
}

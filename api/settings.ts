import { z } from 'zod'
import { endpoint } from './endpoint'

/** What a person can have the host remind them of. */
const remind_func = z.literal('item_remind')

const choice = z.string().max(20)

/** How zor talks to somebody. Each field but the name is one of the texts that the host offers for it. */
export const Persona = z.object({
  name: z.string().max(10),
  tone: choice,
  emotion: choice,
  length: choice,
  proactivity: choice,
})
export type Persona = z.infer<typeof Persona>

export const settings = {
  '/account_sys/check_remind_open': endpoint({ remind_func }).replies<{ check_result: 0 | 1 }>(),
  '/account_sys/open_remind': endpoint({ remind_func, open_ornot: z.literal(['0', '1']) }).writes<object>(),

  /** What can be chosen, in this order. */
  '/voveruzore_cat/get_common_custom_settings': endpoint({}, { method: 'GET', open: true }).replies<
    Record<'风格' | '情感' | '回复长度' | '主动性', string[]>
  >(),
  /** All fields are empty until somebody chose. */
  '/voveruzore_cat/get_custom_settings': endpoint({}, { family: true }).replies<{ custom_settings_conf: Persona }>(),
  '/voveruzore_cat/set_custom_settings': endpoint(
    /** `before`: as its sender took it. What they left as it was is left alone. */
    { doctor_cat_conf: Persona, before: Persona.optional() },
    { family: true },
  ).writes<object>(),
}

import type { sentences } from '../../api/sentences'
import type { Context, Handlers } from '../context'
import { countQuestion } from './questions'

const NOT_UNDERSTOOD = '这句话我还看不懂'

/** Nothing is made of sentences yet, and zor says so. */
const notYet = (_: unknown, context: Context) => ({ resp_text: NOT_UNDERSTOOD, askcount: countQuestion(context) })

export const sentenceHandlers: Handlers<typeof sentences> = {
  '/voveruzore_cat/parse_text2input': notYet,
  '/voveruzore_cat/parse_text2regist': () => ({ resp_text: NOT_UNDERSTOOD }),
  '/voveruzore_cat/parse_text2search': notYet,
  '/voveruzore_cat/parse_text2storagema': (_, context) => ({
    process_result: { none: { response: NOT_UNDERSTOOD } },
    askcount: countQuestion(context),
  }),
}

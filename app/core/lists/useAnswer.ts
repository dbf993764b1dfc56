import { ref, shallowRef, watch } from 'vue'
import { sameAccount } from '../session/session'

interface Ways<Question, Answer> {
  /** What was said the last time, however long ago. */
  stored?(question: Question): Answer | undefined
  /** For how many milliseconds another question waits: whoever leafs on asks only for the last. */
  wait?(now: Question, before: Question): number
}

/**
 * What the host says to a question: at once what is stored of it, then the answer. The newest request wins; a failure
 * keeps what is there, and `failure` tells it until an answer comes. Without a question there is no answer.
 */
export function useAnswer<Question extends object, Answer, How = undefined>(
  question: () => Question | undefined,
  ask: (question: Question, how?: How) => Promise<Answer>,
  { stored = () => undefined, wait = () => 0 }: Ways<Question, Answer> = {},
) {
  const answer = shallowRef<Answer>()
  const loading = ref(false)
  const failure = shallowRef<unknown>()
  let newest: symbol | undefined

  /** False: no answer came. */
  async function load(how?: How) {
    const mine = (newest = Symbol())
    const still = sameAccount()
    const current = () => newest === mine && still()
    const asked = question()
    loading.value = asked !== undefined
    if (!asked) return true
    try {
      const said = await ask(asked, how)
      if (!current()) return true
      answer.value = said
      failure.value = undefined
      return true
    } catch (error) {
      if (!current()) return true
      failure.value = error
      return false
    } finally {
      if (newest === mine) loading.value = false
    }
  }

  // Never the answer to another question, not even for a moment.
  watch(
    question,
    (now, before) => {
      answer.value = now && stored(now)
      failure.value = undefined
      const pause = now && before && wait(now, before)
      if (!pause) return void load()
      const mine = (newest = Symbol())
      loading.value = true
      setTimeout(() => newest === mine && void load(), pause)
    },
    { immediate: true, flush: 'sync' },
  )

  return { answer, loading, failure, load }
}

import { reactive, watch } from 'vue'
import { useDraft } from './draft'

/** What somebody is about to say, perhaps with pictures, perhaps to one among many. */
export interface Saying<To = unknown> {
  text: string
  pictures: readonly string[]
  to?: To
}

const isEmpty = ({ text, pictures }: Saying) => !text && !pictures.length

/** What was typed and chosen since `sent` was sent. */
const beyond = <To>(now: Saying<To>, { text, pictures }: Saying<To>): Saying<To> => ({
  ...now,
  text: now.text.startsWith(text) ? now.text.slice(text.length) : now.text,
  pictures: now.pictures.filter(path => !pictures.includes(path)),
})

/** The field of a talk, in which one is written after the other. It holds what is said until that has arrived. */
export function useSaying<To>(name: string, noun: string) {
  const saying = reactive({ text: '', pictures: [] }) as Saying<To>
  const unlessEmpty = (now: Saying<To>) => (isEmpty(now) ? undefined : now)
  const kept = useDraft<Saying<To>>({
    name,
    noun,
    content: () => unlessEmpty(saying),
    beyond: (now, sent) => unlessEmpty(beyond(now, sent)),
  })
  // Version 2.11 had another name for the text of a comment.
  Object.assign(saying, { text: (kept.found as { said?: string })?.said ?? '' }, kept.found)
  // Whoever types over all of it says something else; whoever corrects a word leaves its beginning or its end.
  watch(
    () => saying.text,
    (now, before) => {
      if (now[0] !== before[0] && now.at(-1) !== before.at(-1) && !saying.pictures.length) kept.giveUp()
    },
    { flush: 'sync' },
  )

  return {
    saying,
    async send(job: (said: Saying<To>, id: string) => Promise<unknown>) {
      const said = { ...saying }
      await kept.save(id => job(said, id))
      Object.assign(saying, beyond(saying, said))
    },
  }
}

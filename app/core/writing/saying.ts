import { reactive, watch } from 'vue'
import { useDraft } from './draft'

/** What somebody is about to say, perhaps with pictures, perhaps to one among many. */
interface Saying<To> {
  text: string
  pictures: readonly string[]
  to?: To
}
const nothing = { text: '', pictures: [] as readonly string[] }

/** The field of a talk. What is said stands there until it has arrived; what is typed meanwhile is said next. */
export function useSaying<To>(name: string, noun: string) {
  const saying = reactive({ ...nothing }) as Saying<To>
  const after = ({ text, pictures, to }: Saying<To>) => ({
    to: saying.to === to ? undefined : saying.to,
    text: saying.text.startsWith(text) ? saying.text.slice(text.length) : saying.text,
    pictures: saying.pictures.filter(path => !pictures.includes(path)),
  })
  let onTheWay: Saying<To> = nothing
  function content() {
    const next = after(onTheWay)
    return next.text || next.pictures.length ? next : undefined
  }
  const kept = useDraft<Saying<To>>({ name, noun, content, inTalk: true })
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

  async function send(job: (said: Saying<To>, id: string) => Promise<unknown>) {
    const said = { ...saying }
    await kept.save(id => {
      onTheWay = said
      return job(said, id).finally(() => (onTheWay = nothing))
    })
    Object.assign(saying, after(said))
  }
  return { saying, send, isUnsure: kept.isUnsure }
}

import { nextTick, onMounted, onUnmounted, ref, watch, type Ref } from 'vue'

interface Talk<Message> {
  /** What scrolls, and the one thing that it holds. */
  area: Ref<HTMLElement | null>
  content: Ref<HTMLElement | null>
  /** The newest last. */
  list: () => readonly Message[]
  id: (message: Message) => string | number
  isMine: (message: Message) => boolean
  /** Which talk it is, where several take turns: each is found again as it was left. */
  which?: () => string
  loadEarlier?: () => unknown
}

/** How far from its end a talk still counts as read to the end, in pixels. */
const NEAR = 80

/**
 * Keeps a talk at its newest message. Whoever reads that follows what is being written; whoever has scrolled away, if
 * only a little, stays there, and `unseen` counts what has come since.
 */
export function useNewest<Message>(talk: Talk<Message>) {
  const { area, content, list, id, isMine, which = () => '', loadEarlier } = talk
  const atEnd = ref(true)
  const unseen = ref(0)
  let follows = true
  /** Somebody has opened something inside a message, to read it from its beginning. */
  let unfolds = false
  let top = 0
  /** Where each was left, counted from its end, which stays when earlier messages come. */
  const places: Partial<Record<string, number>> = {}
  const fromEnd = () => area.value!.scrollHeight - area.value!.scrollTop - area.value!.clientHeight
  const standAt = (distance: number) => {
    const { scrollHeight, clientHeight } = area.value!
    area.value!.scrollTop = scrollHeight - clientHeight - distance
  }

  function toNewest(behavior: ScrollBehavior = 'auto') {
    atEnd.value = follows = true
    unfolds = false
    unseen.value = 0
    if (!area.value) return
    area.value.scrollTo({ top: area.value.scrollHeight, behavior })
    // A list that got shorter moves down by itself; nobody has scrolled away then.
    top = area.value.scrollTop
  }

  function look() {
    // It may still glide when the page is being closed.
    if (!area.value) return
    const distance = (places[which()] = fromEnd())
    const { scrollTop } = area.value
    if (distance < 2) follows = true
    else if (scrollTop < top) follows = false
    // Once for each time that one comes there: a failure isn't repeated by itself.
    if (scrollTop < NEAR && top >= NEAR) void loadEarlier?.()
    top = scrollTop
    atEnd.value = distance <= NEAR
    if (atEnd.value) unseen.value = 0
  }

  /** Something has come that isn't seen from where the talk stands. */
  const news = (count = 1) => void (atEnd.value || (unseen.value += count))

  // A message grows while it is written, the field below with its text, and a picture takes its room when it has come.
  const grows = new ResizeObserver(() => follows && !unfolds && toNewest())
  onMounted(() => {
    grows.observe(content.value!, { box: 'border-box' })
    grows.observe(area.value!)
  })
  onUnmounted(() => grows.disconnect())

  watch(which, async now => {
    await nextTick()
    standAt(places[now] ?? 0)
    look()
  })
  const idAt = (at: number) => {
    const message = list().at(at)
    return message && id(message)
  }
  watch(
    () => [which(), idAt(0), idAt(-1)] as const,
    async ([now, first, last], [before, firstBefore, lastBefore]) => {
      if (now !== before) return
      const distance = fromEnd()
      await nextTick()
      // Earlier messages came in above: what is read stays where it is.
      if (first !== firstBefore && last === lastBefore) return standAt(distance)
      // Another talk altogether.
      if (first !== firstBefore) return toNewest()
      const known = list().findLastIndex(message => id(message) === lastBefore)
      const come = known < 0 ? [] : list().slice(known + 1)
      if (come.some(isMine)) toNewest()
      else if (come.length) news(come.length)
    },
  )

  return { unseen, toNewest, look, news, unfold: () => void (unfolds = true) }
}

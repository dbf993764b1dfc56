import { Refusal } from './context'

/** Of one person's calls so many may wait for the disk and the like. The next one begins when one ends. */
const AT_ONCE = 2
/** What takes longer waits for a model or for a phone, and stands in nobody's way. */
const LONG = 1000
/** More than any number of phones ask at once in one person's name. */
const MOST_WAITING = 300

/**
 * The host thinks about one thing at a time. Between two of them it hears who else has asked, and whoever has kept it busy
 * the least comes first. So nobody waits for all that somebody else wants, and while nobody waits nobody is held back.
 */
export function takeTurns() {
  const line: { who: number | string; begin: () => void }[] = []
  /** Milliseconds that each person took since the line was empty. */
  const taken = new Map<number | string, number>()
  const unfinished = new Map<number | string, number>()
  const countOf = (counts: Map<number | string, number>, who: number | string) => counts.get(who) ?? 0
  let thinking = false

  function next() {
    if (thinking) return
    if (!line.length) return taken.clear()
    const ready = line.filter(({ who }) => countOf(unfinished, who) < AT_ONCE)
    if (!ready.length) return
    const first = ready.reduce((one, other) => (countOf(taken, other.who) < countOf(taken, one.who) ? other : one))
    line.splice(line.indexOf(first), 1)
    thinking = true
    first.begin()
  }

  function start<Result>(who: number | string, think: () => Result) {
    const began = performance.now()
    try {
      return think()
    } finally {
      taken.set(who, countOf(taken, who) + performance.now() - began)
      setImmediate(() => {
        thinking = false
        next()
      })
    }
  }

  /** Answers how to leave again. */
  function enter(who: number | string) {
    unfinished.set(who, countOf(unfinished, who) + 1)
    let inside = true
    return () => {
      if (!inside) return
      inside = false
      const left = countOf(unfinished, who) - 1
      if (left) unfinished.set(who, left)
      else unfinished.delete(who)
      next()
    }
  }

  return async function inTurn<Result>(who: number | string, think: () => Result) {
    if (thinking || countOf(unfinished, who) >= AT_ONCE) {
      if (line.filter(other => other.who === who).length >= MOST_WAITING)
        throw new Refusal('操作太频繁，请稍后再试', 429)
      await new Promise<void>(begin => line.push({ who, begin }))
    }
    thinking = true
    const leave = enter(who)
    const patience = setTimeout(leave, LONG)
    try {
      return await start(who, think)
    } finally {
      clearTimeout(patience)
      leave()
    }
  }
}

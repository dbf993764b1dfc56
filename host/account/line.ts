import { Refusal } from '../core/context'

interface Waiting {
  from: string
  /** How many of the same sender were here already. */
  rank: number
  enter(): void
  refuse(error: Refusal): void
}

/** A room for slow work with a short line before it. Whoever sends much waits behind the others. */
export function roomFor(most: number, longest: number) {
  const inside = new Set<Waiting>()
  const line: Waiting[] = []
  const letIn = () => {
    while (inside.size < most && line.length) {
      const next = line.shift()!
      inside.add(next)
      next.enter()
    }
  }

  return async function inTurn<Result>(from: string, work: () => Promise<Result>) {
    const rank = [...inside, ...line].filter(other => other.from === from).length
    let me!: Waiting
    await new Promise<void>((enter, refuse) => {
      me = { from, rank, enter, refuse }
      line.splice(line.findLastIndex(other => other.rank <= rank) + 1, 0, me)
      letIn()
      if (line.length > longest) line.pop()!.refuse(new Refusal('登录人数较多，请稍后再试', 429))
    })
    try {
      return await work()
    } finally {
      inside.delete(me)
      letIn()
    }
  }
}

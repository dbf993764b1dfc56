import type { Part, Reading } from '.'

/** Whose it was and when is often told once for several things. */
const TOLD_ONCE = new Set(['谁', '时'])
/** Above this they belong to a thing of which nothing else of their kind is told: more often than not, it's so. */
const PERHAPS = 0.2
/** So much likelier than the others, a part belongs to one only. */
const CLEARLY = 0.2

/** One thing that a sentence tells, with all that belongs to it. */
export interface Group {
  /** What names it. */
  head: Part
  parts: Part[]
}

/** Two of a kind that don't belong together keep two things apart: the first such label tells how many there are. */
function apart(parts: Part[], together: Reading['together'], labels: readonly string[]) {
  for (const label of labels) {
    const groups: Part[][] = []
    for (const part of parts.filter(({ is }) => is === label)) {
      const group = groups.find(each => each.every(other => together(other, part) > 0.5))
      if (group) group.push(part)
      else groups.push([part])
    }
    if (groups.length > 1) return groups
  }
}

/** Parts of one thing, or of several where the labels tell so one after the other: for each cat, and for each hour. */
function split(own: Part[], together: Reading['together'], labels: readonly string[]): Part[][] {
  const seeds = apart(own, together, labels)
  if (!seeds) return [own]
  const groups = seeds.map(seed => [...seed])
  for (const part of own) {
    if (seeds.some(seed => seed.includes(part))) continue
    const near = seeds.map(seed => Math.max(...seed.map(other => together(other, part))))
    // "早上40克晚上40克": an hour for each. Where there is only one, it's the same for all.
    const only = own.filter(({ is }) => is === part.is).length === 1
    const lost = near.every(sure => sure <= 0.5)
    const before = Math.max(
      0,
      seeds.findLastIndex(([first]) => first!.at < part.at),
    )
    near.forEach((sure, at) => {
      if ((sure > 0.5 && sure > Math.max(...near) - CLEARLY) || (lost && (only || at === before)))
        groups[at]!.push(part)
    })
  }
  const rest = labels.slice(labels.indexOf(seeds[0]![0]!.is) + 1)
  return groups.flatMap(group => split(group, together, rest))
}

/**
 * What a sentence tells, thing by thing. Of "小黑40克年糕60克，都是烘焙粮" these are two, both named by the last word: each
 * of the labels in `several` can tell so.
 */
export function groupsOf({ parts, together }: Reading, heads: ReadonlySet<string>, several: readonly string[] = []) {
  const named = parts.filter(({ is }) => heads.has(is))
  const others = parts.filter(({ is }) => !heads.has(is))
  return named.flatMap((head): Group[] => {
    const surely = others.filter(part => together(head, part) > 0.5)
    const own = others.filter(
      part =>
        surely.includes(part) ||
        (TOLD_ONCE.has(part.is) && together(head, part) > PERHAPS && !surely.some(({ is }) => is === part.is)),
    )
    return split(own, together, several).map(group => ({ head, parts: group.toSorted((a, b) => a.at - b.at) }))
  })
}

import type { Part, Reading } from '.'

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
  return parts
    .filter(({ is }) => heads.has(is))
    .flatMap((head): Group[] => {
      const own = parts.filter(part => !heads.has(part.is) && together(head, part) > 0.5)
      return split(own, together, several).map(group => ({ head, parts: group.toSorted((a, b) => a.at - b.at) }))
    })
}

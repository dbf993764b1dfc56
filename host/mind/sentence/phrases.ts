/**
 * Word lists are written so that somebody who knows cats can add to them: phrases with spaces between,
 * "…" for a few characters, "~" for a few between two pieces in either order, "[疼痛]" for one of these,
 * "了?" for what may be missing, "<血>" for any word of the group with that name.
 */
export type WordList<Name extends string> = Record<Name, string>

export interface Found<Name> {
  name: Name
  at: number
  end: number
  /** How many characters say it. */
  size: number
}

/** A word, or the name of a group of words. Between it and the one before may stand a few characters. */
interface Piece {
  is: string
  group: boolean
  apart: boolean
}
type Place = [from: number, to: number]

/** How many characters "…" and "~" can stand for. */
const GAP = 10
const BREAK = /[，,。；;！!？?、\n]/

/** Every way to write a phrase. */
function spell(phrase: string): string[] {
  const part = /(\[[^\]]+\]|<[^>]+>|.)(\?)?/u.exec(phrase)
  if (!part) return ['']
  const [whole, one, maybe] = part
  const choices = one!.startsWith('[') ? Array.from(one!.slice(1, -1)) : [one!]
  const rest = spell(phrase.slice(whole.length))
  return [...choices, ...(maybe ? [''] : [])].flatMap(choice => rest.map(each => choice + each))
}
const eitherWay = (phrase: string) => {
  const [first, second] = phrase.split('~')
  return second ? [`${first}…${second}`, `${second}…${first}`] : [phrase]
}
const piecesOf = (phrase: string): Piece[] =>
  [...phrase.matchAll(/(…?)(?:<([^>]+)>|([^…<]+))/g)].map(([, gap, group, word]) => ({
    is: group ?? word!,
    group: group !== undefined,
    apart: Boolean(gap),
  }))

const wordsOf = (list: string) => list.toLowerCase().split(/\s+/).filter(Boolean)
const add = <Key, Value>(map: Map<Key, Value[]>, key: Key, value: Value) =>
  map.get(key)?.push(value) ?? map.set(key, [value])

/**
 * Makes a reader of word lists: the longest phrase takes its characters with it, and shorter ones within it are none.
 * What stands under the name "" only sounds like something: no other phrase gets a part of it.
 */
export function phraseReader<Name extends string>(lists: WordList<Name>, groups: WordList<string> = {}) {
  /** By their first character, and those that begin with a group by its name. */
  const phrases = new Map<string, { name: Name; pieces: Piece[] }[]>()
  for (const [name, words] of Object.entries(lists) as [Name, string][])
    for (const phrase of wordsOf(words).flatMap(eitherWay).flatMap(spell)) {
      const pieces = piecesOf(phrase)
      const [{ is, group }] = pieces as [Piece]
      add(phrases, group ? `<${is}` : is[0]!, { name, pieces })
    }
  const members = new Map<string, { word: string; group: string }[]>()
  for (const [group, words] of Object.entries(groups))
    for (const word of wordsOf(words).flatMap(spell)) add(members, word[0]!, { word, group })

  return (said: string): Found<Name>[] => {
    const text = said.toLowerCase()
    /** Which groups have a word at each place, with where it ends; the longest word first. */
    const grouped = Array.from({ length: text.length }, (_, at) => {
      const here = new Map<string, number[]>()
      for (const { word, group } of members.get(text[at]!) ?? [])
        if (text.startsWith(word, at)) add(here, group, at + word.length)
      for (const ends of here.values()) ends.sort((a, b) => b - a)
      return here
    })
    const endsOf = ({ is, group }: Piece, at: number) =>
      group ? (grouped[at]?.get(is) ?? []) : text.startsWith(is, at) ? [at + is.length] : []

    /** Where the pieces of a phrase stand that begins at a place; nothing when it isn't there. */
    function placesOf([piece, ...rest]: Piece[], at: number, gap = 0): Place[] | undefined {
      if (!piece) return []
      for (let from = at; from <= at + gap && from < text.length; from++) {
        if (from > at && BREAK.test(text[from - 1]!)) return
        for (const to of endsOf(piece, from)) {
          const others = placesOf(rest, to, rest[0]?.apart ? GAP : 0)
          if (others) return [[from, to], ...others]
        }
      }
    }

    const found: { name: Name; places: Place[]; size: number }[] = []
    for (let at = 0; at < text.length; at++)
      for (const begin of [text[at]!, ...[...grouped[at]!.keys()].map(group => `<${group}`)])
        for (const { name, pieces } of phrases.get(begin) ?? []) {
          const places = placesOf(pieces, at)
          if (places) found.push({ name, places, size: places.reduce((sum, [from, to]) => sum + to - from, 0) })
        }
    const lost = found.filter(({ name }) => !name).flatMap(({ places }) => places)
    // What stands within a longer phrase means nothing by itself; what stands in its gap does.
    const taken = new Uint8Array(text.length)
    return found
      .filter(
        ({ name, places }) =>
          name &&
          !places.some(([from, to]) => lost.some(([at, end]) => at < to && end > from && (at < from || end > to))),
      )
      .filter(
        ({ places, size }) =>
          !lost.some(([at, end]) => places.every(([from, to]) => from >= at && to <= end) && size <= end - at),
      )
      .sort((a, b) => b.size - a.size)
      .filter(({ places }) => {
        const free = places.some(([from, to]) => !taken.subarray(from, to).every(Boolean))
        if (free) for (const [from, to] of places) taken.fill(1, from, to)
        return free
      })
      .map(({ name, places, size }) => ({ name, size, at: places[0]![0], end: places.at(-1)![1] }))
      .sort((a, b) => a.at - b.at)
  }
}

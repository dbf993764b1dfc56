/**
 * Word lists are written so that somebody who knows cats can add to them: phrases with spaces between,
 * "…" for a few characters, "[疼痛]" for one of these, "了?" for what may be missing.
 */
export type WordList<Name extends string> = Record<Name, string>

export interface Found<Name> {
  name: Name
  at: number
  end: number
}

interface Phrase<Name> {
  name: Name
  /** Between them stand a few other characters. */
  pieces: string[]
}

/** How many characters "…" can stand for. */
const GAP = 7
const BREAK = /[，,。；;！!？?、\n]/

/** Every way to write a phrase. */
function spell(phrase: string): string[] {
  const part = /(\[[^\]]+\]|.)(\?)?/u.exec(phrase)
  if (!part) return ['']
  const [whole, one, maybe] = part
  const choices = one!.startsWith('[') ? Array.from(one!.slice(1, -1)) : [one!]
  const rest = spell(phrase.slice(whole.length))
  return [...choices, ...(maybe ? [''] : [])].flatMap(choice => rest.map(each => choice + each))
}

/** Where a phrase stands that begins at a place: its pieces; nothing when it isn't there. */
function placesOf(pieces: string[], text: string, at: number) {
  const places: [from: number, to: number][] = []
  for (const piece of pieces) {
    const before = places.at(-1)?.[1]
    const from = before === undefined ? at : text.slice(before, before + GAP + piece.length).indexOf(piece) + before
    if (before === undefined ? !text.startsWith(piece, at) : from < before || BREAK.test(text.slice(before, from)))
      return
    places.push([from, from + piece.length])
  }
  return places
}

/** Makes a reader of word lists: at each place it takes the longest phrase, which takes its characters with it. */
export function phraseReader<Name extends string>(lists: WordList<Name>) {
  const byBeginning = new Map<string, Phrase<Name>[]>()
  for (const [name, words] of Object.entries(lists) as [Name, string][])
    for (const word of words.toLowerCase().split(/\s+/).filter(Boolean))
      for (const spelt of spell(word)) {
        const phrase = { name, pieces: spelt.split('…') }
        const begin = spelt[0]!
        const others = byBeginning.get(begin)
        if (others) others.push(phrase)
        else byBeginning.set(begin, [phrase])
      }

  return (said: string): Found<Name>[] => {
    const text = said.toLowerCase()
    const taken = new Uint8Array(text.length)
    const found: Found<Name>[] = []
    for (let at = 0; at < text.length; at++) {
      let best: { name: Name; places: [number, number][]; size: number } | undefined
      for (const { name, pieces } of byBeginning.get(text[at]!) ?? []) {
        const places = placesOf(pieces, text, at)
        const size = pieces.join('').length
        if (places && (!best || size > best.size)) best = { name, places, size }
      }
      // What stands within a longer phrase means nothing by itself; what stands in its gap does.
      if (!best || best.places.every(([from, to]) => taken.subarray(from, to).every(Boolean))) continue
      for (const [from, to] of best.places) taken.fill(1, from, to)
      found.push({ name: best.name, at, end: best.places.at(-1)![1] })
    }
    return found
  }
}

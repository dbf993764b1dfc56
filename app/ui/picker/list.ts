import { contains } from './text'

/** One wheel of texts under a search box. */
export interface ListChoice {
  search: string
  /** What stands in the band; when the list doesn't have it, the first row does. */
  chosen: string
  /** The typed text itself was chosen, though entries contain it. */
  own: boolean
}

export const listChoice = (chosen = ''): ListChoice => ({ search: '', chosen, own: false })

/** A text that the list doesn't have stands in the search box and stays what it is until the user chooses otherwise. */
export const ownChoice = (text: string): ListChoice => ({ search: text, chosen: text, own: true })

/**
 * The entries that the search leaves. Where own texts are welcome, the typed one is offered above those that only
 * contain it: "袋" isn't "小袋".
 */
export function listFor({ search }: ListChoice, range: readonly string[], ownWelcome: boolean) {
  const found = search ? range.filter(item => contains(item, search)) : range
  const offered = ownWelcome && found.length > 0 && search.trim() !== '' && !found.includes(search)
  return { found, offered, rows: offered ? [useText(search), ...found] : found }
}
export type List = ReturnType<typeof listFor>

export const useText = (text: string) => `将使用 "${text}"`

export function rowOf(choice: ListChoice, { found, offered }: List) {
  if (offered && choice.own) return 0
  return Math.max(0, found.indexOf(choice.chosen)) + Number(offered)
}

export function turnList(choice: ListChoice, { found, offered }: List, row: number) {
  choice.own = offered && row === 0
  if (!choice.own) choice.chosen = found[row - Number(offered)] ?? ''
}

/** An entry that is the typed text comes into the band, else the first that contains it. */
export function searchList(choice: ListChoice, text: string) {
  choice.search = choice.chosen = text
  choice.own = false
}

/** The entry in the band; nothing when it is the typed text or there is none. */
export function entryOf(choice: ListChoice, list: List): string | undefined {
  return list.offered && choice.own ? undefined : list.found[rowOf(choice, list) - Number(list.offered)]
}

const LENGTH = 16

/** What counts of a code. Some keyboards write Ｍ for M. */
const lettersOf = (text: string) => text.normalize('NFKC').replace(/[^a-z\d]/gi, '')

/** In groups of four, each with its hyphen as soon as it is full. */
export const groupCode = (text: string) =>
  lettersOf(text).slice(0, LENGTH).replace(/.{4}/g, '$&-').slice(0, 'XXXX-XXXX-XXXX-XXXX'.length)

/** As it is sent; nothing while some of it is missing. */
export const wholeCode = (text: string) => (lettersOf(text).length === LENGTH ? groupCode(text) : undefined)

/** Whether nothing but a piece was taken out of a text. What is left isn't put in order then, or a hyphen could never go. */
export function isShortened(before: string, now: string) {
  let same = 0
  while (same < now.length && before[same] === now[same]) same++
  return now.length < before.length && before.endsWith(now.slice(same))
}

/** What an edit makes of the field, and where the caret stands then: behind as many letters as before. */
export function editCode(before: string, now: string, caret: number) {
  if (isShortened(before, now)) return { text: now, caret }
  const text = groupCode(now)
  const typed = groupCode(lettersOf(now.slice(0, caret)))
  return { text, caret: Math.min(typed.length, text.length) }
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** Whether a text has no more characters than that, as a person counts them: an emoji is one. */
export function isWithin(text: string, most: number) {
  if (text.length <= most) return true
  // One character may be long, but not a book.
  return text.length <= most * 20 && Array.from(segmenter.segment(text)).length <= most
}

/** As many of its first characters, each of them whole. */
export const firstCharacters = (text: string, most: number) =>
  text.length <= most
    ? text
    : Array.from(segmenter.segment(text.slice(0, most * 20)), part => part.segment)
        .slice(0, most)
        .join('')

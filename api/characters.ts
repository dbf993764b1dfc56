const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** Whether a text has no more characters than that, as a person counts them: an emoji is one. */
export function isWithin(text: string, most: number) {
  if (text.length <= most) return true
  // One character may be long, but not a book.
  return text.length <= most * 20 && Array.from(segmenter.segment(text)).length <= most
}

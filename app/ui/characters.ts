const segmenter = typeof Intl.Segmenter === 'function' ? new Intl.Segmenter('zh') : undefined

/** The characters as a reader sees them: a family emoji is one. */
export const characters = (text: string) =>
  segmenter ? Array.from(segmenter.segment(text), part => part.segment) : [...text]

export function cutText(text: string, length: number) {
  return text.length <= length ? text : characters(text).slice(0, length).join('')
}

/** Says that something was cut off. */
export function shortened(text: string, length: number) {
  const kept = cutText(text, length)
  return kept === text ? text : `${kept}...`
}

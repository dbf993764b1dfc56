/** Latin and Chinese, where each code is a character. What joins the others takes a browser long to look up. */
const plain = /^[\n -~‐-…、-】！-～一-鿿]*$/

let joining: Intl.Segmenter | undefined

/** The characters as a reader sees them: a family emoji is one. */
export function characters(text: string) {
  if (plain.test(text) || typeof Intl.Segmenter !== 'function') return [...text]
  joining ??= new Intl.Segmenter('zh')
  return Array.from(joining.segment(text), part => part.segment)
}

/** Of a whole book only its beginning is looked at: one character may be long, but not that long. */
export function cutText(text: string, length: number) {
  return text.length <= length
    ? text
    : characters(text.slice(0, length * 20))
        .slice(0, length)
        .join('')
}

/** As many whole characters as fit into a limit of `text.length`, by which the host measures. */
export function fitText(text: string, limit: number) {
  let length = 0
  return text.length <= limit
    ? text
    : characters(text)
        .filter(each => (length += each.length) <= limit)
        .join('')
}

/** Says that something was cut off. */
export function shortened(text: string, length: number) {
  const kept = cutText(text, length)
  return kept === text ? text : `${kept}...`
}

/** About how wide a text is, in Chinese characters. */
export const widthOf = (text: string) => characters(text).reduce((width, one) => width + (one < '\u2e80' ? 0.6 : 1), 0)

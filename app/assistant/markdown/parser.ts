import MarkdownIt from 'markdown-it'
import boldBesideChinese from 'markdown-it-cjk-friendly'

/** Answers are written in Markdown. Raw HTML stays text, and links lead to web pages only. */
const parser = new MarkdownIt({ html: false, breaks: true, linkify: true }).use(boldBesideChinese)
parser.validateLink = url => /^https?:/i.test(url)
/** A picture is a link to it, under its own words; within a link it is only these. */
parser.core.ruler.push('linked pictures', ({ tokens, Token }) => {
  for (const token of tokens) {
    let linked = false
    token.children &&= token.children.flatMap(child => {
      if (child.type === 'link_open' || child.type === 'link_close') linked = child.nesting > 0
      if (child.type !== 'image') return child
      const words = child.children!
      if (linked) return words
      const open = new Token('link_open', 'a', 1)
      open.attrs = [['href', child.attrGet('src')!]]
      return [open, ...words, new Token('link_close', 'a', -1)]
    })
  }
})
parser.renderer.rules.link_open = (tokens, index, options, _, renderer) => {
  tokens[index]!.attrSet('target', '_blank')
  tokens[index]!.attrSet('rel', 'noopener noreferrer')
  return renderer.renderToken(tokens, index, options)
}
// Wider than the bubble, a table scrolls inside its frame.
parser.renderer.rules.table_open = () => '<div class="table"><table>'
parser.renderer.rules.table_close = () => '</table></div>'

/** A paragraph, a list, a table … as HTML, and the line on which it begins. */
export interface Block {
  html: string
  line: number
}

export function blocksOf(text: string) {
  const env = {}
  const tokens = parser.parse(text, env)
  const blocks: Block[] = []
  let first = 0
  let depth = 0
  tokens.forEach((token, index) => {
    depth += token.nesting
    if (depth) return
    const html = parser.renderer.render(tokens.slice(first, index + 1), parser.options, env)
    blocks.push({ html, line: tokens[first]!.map![0] })
    first = index + 1
  })
  return blocks
}

import MarkdownIt from 'markdown-it'
import boldBesideChinese from 'markdown-it-cjk-friendly'

/** Answers are written in Markdown. Raw HTML stays text, and links lead to web pages only. */
const parser = new MarkdownIt({ html: false, breaks: true, linkify: true }).use(boldBesideChinese)
parser.validateLink = url => /^https?:/i.test(url)
parser.disable('image')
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

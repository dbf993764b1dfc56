import MarkdownIt from 'markdown-it'

/** Answers are written in Markdown. Raw HTML stays text, and links lead to web pages only. */
const parser = new MarkdownIt({ html: false, breaks: true, linkify: true })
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

export const renderMarkdown = (text: string) => parser.render(text)

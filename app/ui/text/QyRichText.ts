import { h, type FunctionalComponent, type VNodeChild } from 'vue'
import { webAddress } from '../../core/files/webAddress'

const plain = new Set([
  'p',
  'div',
  'span',
  'br',
  'strong',
  'b',
  'em',
  'i',
  'u',
  'ul',
  'ol',
  'li',
  'h1',
  'h2',
  'h3',
  'hr',
])

/** What isn't known here is left out, and its words stay. No attribute comes through, so nothing in it can run. */
function show(node: Node): VNodeChild {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent
  if (!(node instanceof HTMLElement) || /^(script|style|template)$/i.test(node.tagName)) return
  const name = node.tagName.toLowerCase()
  const inside = Array.from(node.childNodes, show)
  const href = name === 'a' && webAddress(node.getAttribute('href'))
  if (href) return h('a', { href, target: '_blank', rel: 'noopener noreferrer' }, inside)
  return plain.has(name) ? h(name, inside) : inside
}

/** Formatted text that a host wrote. */
const QyRichText: FunctionalComponent<{ html: string }> = ({ html }) =>
  h('div', Array.from(new DOMParser().parseFromString(html, 'text/html').body.childNodes, show))
QyRichText.props = ['html']

export default QyRichText

/**
 * Runs in the page: every text on the screen that is cut off, sticks out of its box, lies over another text, is torn
 * apart or is covered. Where a list scrolls, only what can't be scrolled into sight counts.
 */
export function brokenTexts() {
  interface Piece {
    text: string
    element: Element
    /** Where its letters are, without the room between lines. */
    box: DOMRect
    scroller: Element | null
  }
  const slack = 2
  const found = new Set<string>()
  const pieces: Piece[] = []
  const frame = document.querySelector('#frame')!
  const tell = (what: string, { text, element }: Pick<Piece, 'text' | 'element'>) => {
    const owner = element.closest('[class]')?.classList[0] ?? ''
    found.add(`${what}: "${text.slice(0, 24)}" in ${element.tagName.toLowerCase()}.${owner}`)
  }
  const isPainted = (style: CSSStyleDeclaration) =>
    !/^rgba\(.*, 0\)$|^transparent$/.test(style.backgroundColor) || style.backgroundImage !== 'none'

  function look(element: Element, text: string, line: DOMRect) {
    const size = parseFloat(getComputedStyle(element).fontSize) * 0.9
    const box = new DOMRect(line.x, line.y + (line.height - size) / 2, line.width, size)
    let painted = false
    let scroller: Element | null = null
    for (let outer: Element | null = element; outer; outer = outer === frame ? null : outer.parentElement) {
      const style = getComputedStyle(outer)
      if (style.display === 'inline' || style.display === 'contents') continue
      const edge = outer.getBoundingClientRect()
      const beyond = {
        x: Math.max(edge.left - box.left, box.right - edge.right),
        y: Math.max(edge.top - box.top, box.bottom - edge.bottom),
      }
      for (const axis of ['x', 'y'] as const) {
        const overflow = axis === 'x' ? style.overflowX : style.overflowY
        if (beyond[axis] <= slack) continue
        // It can be scrolled or turned into sight.
        if (overflow === 'auto' || overflow === 'scroll' || outer.role === 'listbox') return
        // A long value may end in dots.
        if (style.textOverflow === 'ellipsis' && text.length > 5) return
        if (overflow === 'hidden' || overflow === 'clip') return tell('cut', { text, element })
        if (!painted && isPainted(style) && outer !== frame) tell('outside its box', { text, element })
      }
      if (isPainted(style)) painted = true
      if (!scroller && (style.overflowY === 'auto' || style.overflowY === 'scroll')) scroller = outer
      if (style.position === 'fixed') break
    }
    pieces.push({ text, element, box, scroller })
  }

  const walker = document.createTreeWalker(frame, NodeFilter.SHOW_TEXT)
  const range = document.createRange()
  while (walker.nextNode()) {
    const node = walker.currentNode
    const element = node.parentElement!
    const text = node.textContent!.trim()
    if (!text || element.closest('[aria-hidden=true], [inert], .heard, style, script')) continue
    if (!element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue
    range.selectNodeContents(node)
    const lines = [...range.getClientRects()].filter(line => line.width > 1)
    if (text.length <= 6 && new Set(lines.map(line => Math.round(line.top))).size > 1) tell('torn', { text, element })
    for (const line of lines) look(element, text, line)
  }

  const canvas = document.createElement('canvas').getContext('2d')!
  for (const field of frame.querySelectorAll('input')) {
    if (!field.checkVisibility({ visibilityProperty: true }) || field.closest('[inert]') || field.type === 'checkbox')
      continue
    const style = getComputedStyle(field, field.value ? null : '::placeholder')
    canvas.font = `${style.fontWeight} ${style.fontSize} ${style.fontFamily}`
    const text = field.value || field.placeholder
    if (canvas.measureText(text).width > field.clientWidth + slack) tell('cut', { text, element: field })
  }

  const isSticky = ({ element }: Piece) => getComputedStyle(element).position === 'sticky'
  for (const [index, one] of pieces.entries())
    for (const other of pieces.slice(index + 1)) {
      if (one.scroller !== other.scroller || one.element === other.element || isSticky(one) || isSticky(other)) continue
      // One sheet may lie over another.
      if (one.element.closest('[role=dialog]') !== other.element.closest('[role=dialog]')) continue
      const width = Math.min(one.box.right, other.box.right) - Math.max(one.box.left, other.box.left)
      const height = Math.min(one.box.bottom, other.box.bottom) - Math.max(one.box.top, other.box.top)
      if (width > slack && height > slack) tell(`over "${other.text.slice(0, 12)}"`, one)
    }

  // The last line of a list has to come clear of whatever lies over its end.
  for (const scroller of new Set(pieces.map(piece => piece.scroller))) {
    if (!scroller) continue
    const own = pieces.filter(piece => piece.scroller === scroller)
    const last = own.reduce((a, b) => (b.box.bottom > a.box.bottom ? b : a))
    if (scroller.scrollTop + scroller.clientHeight < scroller.scrollHeight - slack) continue
    const hit = document.elementFromPoint(last.box.x + last.box.width / 2, last.box.y + last.box.height / 2)
    if (hit && !scroller.contains(hit) && !hit.closest('[role=dialog]')) tell('covered', last)
  }
  return [...found]
}

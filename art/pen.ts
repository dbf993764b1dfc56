// The pen: one hand, one light, one outline rule. Everything in the family is drawn with these few strokes.
//   outline   every solid has one around it, W wide, in INK; lines inside a shape and small parts are FINE
//   shade     a colour has two tones; the darker one is a crescent on the side away from the light (upper left)
export const INK = '#573c79' // outlines
export const FACE = '#412a5c' // eyes and mouths, a little deeper, so that the face wins
export const W = 6.5 // in units of the 256 box
export const FINE = 4.6
const LIGHT = [-6, -7] as const

export type Ink = string | Ink[]
export type Tone = string | readonly [base: string, shade: string]
export interface Place {
  x?: number
  y?: number
  s?: number
  r?: number
}

let scale = 1
let turn = 0
let thin = 1
let prefix = ''
let ids = 0
// A new sheet of paper. Ids stay unique when several drawings share a document. k: how wide the pen is cut.
export function begin(name: string, k = 1) {
  scale = 1
  turn = 0
  thin = k
  prefix = name.replace(/\W/g, '_')
  ids = 0
}
const n = (v: number) => Math.round(v * 100) / 100
export const join = (ink: Ink): string => (typeof ink === 'string' ? ink : ink.map(join).join(''))

// Places what `draw` draws. Outline and light stay those of the page, however a part is scaled or turned.
export function at({ x = 0, y = 0, s = 1, r = 0 }: Place, draw: () => Ink): string {
  const old = [scale, turn] as const
  scale *= s
  turn += r
  const inner = join(draw())
  ;[scale, turn] = old
  const t = [(x || y) && `translate(${n(x)} ${n(y)})`, r && `rotate(${n(r)})`, s !== 1 && `scale(${n(s)})`]
    .filter(Boolean)
    .join(' ')
  return t ? `<g transform="${t}">${inner}</g>` : inner
}
// A whole drawing made smaller, its outline with it.
export const miniature = ({ x = 0, y = 0, s = 1, r = 0 }: Place, draw: () => Ink) =>
  `<g transform="translate(${n(x)} ${n(y)}) rotate(${r}) scale(${s})">${join(draw())}</g>`
function lit() {
  const a = (-turn * Math.PI) / 180,
    [x, y] = LIGHT,
    k = thin / scale
  return `translate(${n((x * Math.cos(a) - y * Math.sin(a)) * k)} ${n((x * Math.sin(a) + y * Math.cos(a)) * k)})`
}

// geometry, without colour
export const path = (d: string) => `<path d="${d}"/>`
export const oval = (x: number, y: number, rx: number, ry = rx, r = 0) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}"${r ? ` transform="rotate(${r} ${x} ${y})"` : ''}/>`
export const box = (x: number, y: number, w: number, h: number, r = 0) =>
  `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}"/>`
const mirror = (d: string) =>
  d.replace(
    /([MCLQ])([^MCLQZ]*)/g,
    (_, c: string, v: string) =>
      c +
      v
        .match(/-?\d*\.?\d+/g)!
        .map((k, i) => (i % 2 ? k : -k))
        .join(' '),
  )
// A shape and its mirror image; M L Q C Z with absolute numbers only.
export const both = (d: string) => [path(d), path(mirror(d))]
// The shape t of the way from a to b, two paths of the same build.
export function blend(a: string, b: string, t: number) {
  const to = b.match(/-?\d*\.?\d+/g)!
  let i = 0
  return a.replace(/-?\d*\.?\d+/g, v => ' ' + n(+v + (+to[i++]! - +v) * t))
}

// colour: flat, a line, a solid, a marking on a solid, a tube
export const flat = (shapes: Ink, fill: string) => `<g fill="${fill}">${join(shapes)}</g>`
export const line = (d: string, { w = FINE, c = INK } = {}) =>
  `<path d="${d}" fill="none" stroke="${c}" stroke-width="${n((w * thin) / scale)}" stroke-linecap="round" stroke-linejoin="round"/>`
const tones = (shapes: Ink, tone: Tone) =>
  typeof tone === 'string'
    ? flat(shapes, tone)
    : flat(shapes, tone[1]) + `<g fill="${tone[0]}" transform="${lit()}">${join(shapes)}</g>`
export function clipped(shapes: Ink, inner: Ink) {
  const id = prefix + ++ids
  return `<clipPath id="${id}">${join(shapes)}</clipPath><g clip-path="url(#${id})">${join(inner)}</g>`
}
// Shapes of one colour melt together inside one outline. on: what is drawn on them and cut off at their edge.
export const solid = (shapes: Ink, tone: Tone, { w = W, ink = INK, on = '' as Ink } = {}) =>
  `<g fill="${ink}" stroke="${ink}" stroke-width="${n((2 * w * thin) / scale)}" stroke-linejoin="round">${join(shapes)}</g>` +
  clipped(shapes, [tones(shapes, tone), on])
// A patch of another colour on a solid, under the same light. body: the solid's own shapes.
export const mark = (patch: Ink, tone: Tone, body: Ink) => clipped(patch, tones(body, tone))
// w: 0 leaves the outline out, to melt the tube's end into a body.
export const tube = (d: string, width: number, tone: Tone, w = W) =>
  (w ? line(d, { w: (width * scale) / thin + 2 * w }) : '') +
  line(d, { w: (width * scale) / thin, c: typeof tone === 'string' ? tone : tone[0] })
// A round ground that cuts off what stands in it.
export const coin = (fill: string, inner: Ink) => clipped(oval(128, 128, 124), [flat(box(0, 0, 256, 256), fill), inner])

// A thing that takes its place, and what else it can do.
export const thing =
  <O = unknown>(draw: (o: O) => Ink) =>
  (o: Place & O) =>
    at(o, () => draw(o))
export const small = { w: FINE }

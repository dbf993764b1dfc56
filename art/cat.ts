// The cat. Every part takes its place: { x, y, s: scale, r: turn } and what else it can do.
import { C } from './colours'
import {
  FACE,
  FINE,
  type Ink,
  type Place,
  type Tone,
  W,
  at,
  blend,
  both,
  flat,
  join,
  line,
  mark,
  oval,
  path,
  solid,
  tube,
} from './pen'

const EARS = '#ffbdc2',
  CHEEK = '#ffb1b8',
  NOSE = '#e5818e',
  MOUTH = '#e0607a',
  TONGUE = '#ffa4ad',
  PADS = '#ffa9b4'
// What a cat is born with. The app's own has the first; `born` draws others.
export interface Coat {
  fur: Tone // the face under the fringe, body, legs
  patch: Tone // fringe, saddle, tail
  tail?: Tone // another one than the fringe's
  ears?: string // their inside
  iris?: string // none: the eyes are dark all over
  lines?: string // mouth and closed eyes, where the fur is too dark for them
  marks?: (fringe: Ink, skull: Ink) => Ink // on the head
}
let coat: Coat = { fur: C.fur, patch: C.lilac }
export function born(as: Coat, draw: () => Ink) {
  const own = coat
  coat = as
  const ink = join(draw())
  coat = own
  return ink
}

const pen = { c: FACE },
  bold = { c: FACE, w: W - 0.5 }

// The eyes stand at 0,0; k is 1 for the left one, −1 for the right one (its mirror image, but for the glint).
const dot = () => flat(oval(0, 0, 8.4, 10.2), FACE) + flat(oval(-2.6, -3.8, 3), '#fff')
export const EYES = {
  dot,
  wide: () => flat(oval(0, 0, 11.5, 13), FACE) + flat([oval(-3.6, -4.8, 4.4), oval(4, 5, 2.2)], '#fff'),
  happy: () => line('M-10 4Q0-10 10 4', bold),
  closed: () => line('M-10-2Q0 8 10-2', bold),
  squeeze: (k: number) => line(`M${-8 * k}-8L${7 * k} 0L${-8 * k} 8`, bold),
  half: () => flat(path('M-9-2L9-2Q9 9 0 9Q-9 9-9-2Z'), FACE) + line('M-11-3L11-3', pen),
  worry: (k: number) => dot() + line(`M${-9 * k}-15L${7 * k}-20`, pen),
  firm: (k: number) => dot() + line(`M${-11 * k}-19L${9 * k}-13`, pen),
  up: () => flat(oval(0, 0, 8.4, 10.2), FACE) + flat(oval(0, -5, 3.4), '#fff') + line('M-8-17Q0-21 8-17', pen),
  wink: (k: number) => (k > 0 ? dot() : line('M-10 3Q0-9 10 3', bold)),
}
// The mouths hang from the nose at 0,0.
const lips = (w = 11) => line(`M${-w} 3Q${1 - w} 9 ${-w / 2} 8.5Q0 8 0 2Q0 8 ${w / 2} 8.5Q${w - 1} 9 ${w} 3`, pen)
const GAPE = 'M-11 8Q-5 11 0 5Q5 11 11 8Q13 27 0 27Q-13 27-11 8Z',
  GRIN = 'M-33 4Q0 12 33 4Q30 31 0 31Q-30 31-33 4Z'
export const MOUTHS = {
  w: () => lips(),
  open: () => flat(path(GAPE), MOUTH) + flat(oval(0, 23, 7, 5), TONGUE) + line(GAPE, pen) + lips(13),
  lick: () =>
    flat(path('M-8 8L8 8L8 20Q8 29 0 29Q-8 29-8 20Z'), TONGUE) +
    line('M-8 10L-8 20Q-8 29 0 29Q8 29 8 20L8 10', pen) +
    lips(12),
  full: () => line('M-7 8Q0 12 7 8', pen),
  smirk: () => line('M-8 9Q4 12 11 4', pen),
  grin: () =>
    flat(path(GRIN), '#fff') +
    line('M-31 17Q0 22 31 17M-14 8L-13 29M14 8L13 29', { w: 3, c: '#c9bbdc' }) +
    line(GRIN, pen),
  o: () => flat(oval(0, 12, 5.5, 6.5), FACE),
  wavy: () => line('M-13 11Q-9 5-4.5 10Q0 15 4.5 10Q9 5 13 11', pen),
  frown: () => line('M-9 13Q0 4 9 13', pen),
}

const tinted = (ink: string) => (coat.lines ? ink.replaceAll(FACE, coat.lines) : ink)
function eye(name: keyof typeof EYES, k: number) {
  if (['happy', 'closed', 'squeeze'].includes(name)) return tinted(EYES[name](k))
  return (
    (coat.iris ? flat(oval(0, 0, name === 'wide' ? 15 : 12, name === 'wide' ? 16 : 13.4), coat.iris) : '') +
    EYES[name](k)
  )
}

// The left ear up and flat, and its inside up and flat.
const EAR = [
  'M-78-14C-86-34-88-54-79-58C-70-62-50-54-34-42L-30 0Z',
  'M-84-4C-98-12-110-26-105-35C-98-45-66-50-42-44L-30 0Z',
  'M-74-27C-79-39-80-46-76-47C-70-48-58-42-51-37C-59-35-67-32-74-27Z',
  'M-86-15C-94-21-99-28-96-32C-90-37-76-38-65-36C-72-31-80-24-86-15Z',
] as const

const outline = (w = 90, chin = 58, ears = 0) => [
  both(`M2-50C-50-50-${w}-24-${w} 18C-${w} ${chin - 10}-48 ${chin} 2 ${chin}Z`),
  both(blend(EAR[0], EAR[1], ears)),
]

export interface Head extends Place {
  eyes?: keyof typeof EYES
  mouth?: keyof typeof MOUTHS
  look?: [dx: number, dy: number] // where the face points: its nose, off the middle; the rest turns with it as on a ball
  ears?: number // 0 up … 1 flat, for every cat that would rather not; below 0 they prick up
  puff?: boolean // the cheeks are full
  on?: Ink // what lies on the fur, cut off at its edge
}
// The head, a soft loaf under a parted fringe: x ±90, y −60…58 around its middle.
export const head = ({ eyes = 'dot', mouth = 'w', look: [dx, dy] = [0, 0], ears = 0, puff, on = '', ...place }: Head) =>
  at(place, () => {
    const w = puff ? 98 : 90,
      chin = puff ? 63 : 58
    const skull = outline(w, chin, ears)
    const around = (x: number) => 96 * Math.sin(Math.asin(x / 96) + Math.asin(dx / 96)),
      away = (x: number) => Math.cos(Math.asin(x / 96) + Math.asin(dx / 96)) / Math.cos(Math.asin(x / 96))
    const px = dx * 0.8,
      py = dy * 0.6 - 31,
      side = 8 + dy * 0.5
    const fringe = path(
      `M-110-110L-110 ${side}C${px - 62} ${side - 3} ${px - 20} ${py + 32} ${px - 3} ${py}Q${px} ${py - 5} ${px + 3} ${py}C${px + 20} ${py + 32} ${px + 62} ${side - 3} 110 ${side}L110-110Z`,
    )
    const feature = (x: number, draw: () => Ink) =>
      `<g transform="translate(${around(x).toFixed(1)} 0) scale(${Math.min(1, away(x)).toFixed(3)} 1)">${[draw()].join('')}</g>`
    return [
      solid(skull, coat.fur, {
        on: [
          mark(fringe, coat.patch, skull),
          coat.marks?.(fringe, skull) ?? '',
          flat(both(blend(EAR[2], EAR[3], ears)), coat.ears ?? EARS),
          flat(
            [-60, 60].map(x => oval(+around(x).toFixed(1), 31 + dy, +(10.5 * Math.min(1, away(x))).toFixed(1), 6.8)),
            CHEEK,
          ),
          on,
        ],
      }),
      at({ y: 16 + dy }, () => [feature(-37, () => eye(eyes, 1)), feature(37, () => eye(eyes, -1))]),
      at({ x: dx, y: 21 + dy }, () => [
        flat(path('M-6-2Q0-4.5 6-2Q4.5 3 0 4Q-4.5 3-6-2Z'), NOSE),
        tinted(MOUTHS[mouth]()),
      ]),
    ]
  })

// Whoever looks away shows only this.
export const nape = ({ ears = 0, on = '', ...place }: Place & { ears?: number; on?: Ink }) =>
  at(place, () => solid(outline(90, 58, ears), coat.patch, { on }))

// Sitting, seen from the front; 0,0 is just under the chin.
export const sitting = (place: Place) =>
  at(
    place,
    () =>
      solid(path('M-22-52L-28-30C-50-4-64 22-62 42C-60 60-40 62 0 62S60 60 62 42C64 22 50-4 28-30L22-52Z'), coat.fur) +
      line('M-21 60Q-23 40-17 26M21 60Q23 40 17 26M0 62L0 49'),
  )
// Lying: a lump of the given outline, with the lilac saddle on it.
export const lying = (d: string, saddle?: string) =>
  solid(path(d), coat.fur, { on: saddle ? flat(path(saddle), coat.patch[0]!) : '' })
export const tail = (d: string, w = 19) => tube(d, w, coat.tail ?? coat.patch)
export const arm = (d: string, w?: number) => tube(d, 24, coat.fur, w)
// A paw laid over an edge, hanging down from 0,0.
export const paw = (place: Place) =>
  at(
    place,
    () => solid(path('M-18-2C-18-16 18-16 18-2L18 6C18 22-18 22-18 6Z'), coat.fur) + line('M-6 17L-6 9M6 17L6 9'),
  )
export const pawprint = ({ fill = '#fff', ...place }: Place & { fill?: string }) =>
  at(place, () =>
    flat(
      [
        path('M0-3C8-3 14 6 13 12C11 18 5 16 0 16Q-11 18-13 12C-14 6-8-3 0-3Z'),
        oval(-17, -5, 5, 6.5, -18),
        oval(-6.5, -14, 5, 6.8),
        oval(6.5, -14, 5, 6.8),
        oval(17, -5, 5, 6.5, 18),
      ],
      fill,
    ),
  )
// A paw held out to us. claws: they are out; hairy: fur grows over the pads.
export const palm = ({ claws, hairy, ...place }: Place & { claws?: boolean; hairy?: boolean }) =>
  at(place, () => [
    claws
      ? solid(
          [
            [-30, -27],
            [-11, -39],
            [11, -39],
            [30, -27],
          ].map(([x, y]) => oval(x!, y!, 6.5, 12)),
          C.claw,
          { w: FINE },
        )
      : '',
    solid(
      [
        oval(0, 8, 46, 38),
        oval(-31, -10, 14, 17),
        oval(-11, -20, 14, 17),
        oval(11, -20, 14, 17),
        oval(31, -10, 14, 17),
        hairy
          ? path(
              'M-30-18L-27-44L-18-30L-12-52L-3-34L2-56L9-34L17-52L20-30L30-44L32-18ZM-40 6L-56 4L-46 14L-58 22L-40 26ZM40 6L56 4L46 14L58 22L40 26Z',
            )
          : '',
      ],
      coat.fur,
    ),
    pawprint({ y: 8, s: 1.5, fill: PADS }),
  ])

// The head in two colours, for where it is a sign: rounder, so that it fills its place.
export const silhouette = ({ fill, ink, ...place }: Place & { fill: string; ink: string }) =>
  at(place, () => [
    flat([oval(0, 15, 84, 64), both('M-82 6C-83-24-87-60-78-66C-68-72-48-60-30-44L0 0Z')], fill),
    flat([oval(-34, 18, 10, 12.5), oval(34, 18, 10, 12.5)], ink),
    line('M-15 35Q-14 44-7 43Q0 42 0 35Q0 42 7 43Q14 44 15 35', { w: 9, c: ink }),
  ])

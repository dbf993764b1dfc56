// A page that shows a part of the app: a title, a sentence, a scene. 600 × 800.
import type { Group } from './group'
import { words } from './letters'
import { type Ink, at, box, flat, oval, solid } from './pen'

export const TEXT = '#43354d',
  QUIET = '#6e6078',
  ACCENT = '#8a5cb0'
export const left = (text: string, x: number, y: number, size = 22, c = TEXT) =>
  words(text, { x, y, size, c, align: 'left' })
export const card = (x: number, y: number, w: number, h: number, fill = '#fff', r = 24) =>
  flat(box(x, y, w, h, r), fill)

export const page = (
  ground: string,
  soft: string,
  title: string,
  says: string,
  scene: () => Ink,
): [string, () => Ink] => [
  title,
  () => [
    flat(box(0, 0, 600, 800), ground),
    flat([oval(520, 60, 190), oval(40, 760, 220)], soft),
    words(title, { x: 300, y: 104, size: 58, c: TEXT }),
    words(says, { x: 300, y: 154, size: 25, c: QUIET }),
    scene(),
  ],
]
// A phone with a screen of 300 × 500 at 0,0.
export const phone = (x: number, y: number, screen: () => Ink) =>
  at({ x, y }, () =>
    solid(box(-14, -14, 328, 528, 46), '#f7f0fa', { on: [flat(box(110, -2, 80, 14, 7), '#d9c9e6'), screen()] }),
  )
export const pages = (folder: string, pictures: Group['pictures']): Group => ({
  folder,
  pixels: 900,
  box: [600, 800],
  colours: 128,
  pen: 0.9,
  pictures,
})

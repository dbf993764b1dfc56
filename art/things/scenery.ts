import { head, pawprint, sitting, tail } from '../cat'
import { type Ink, at, flat, miniature, oval, path } from '../pen'

// A sky that changes from top to bottom alone is exact with few colours, and small.
const sky = (id: string) =>
  `<defs><linearGradient id="${id}" x2="0" y2="1"><stop stop-color="#efe0f6"/><stop offset=".3" stop-color="#e9d8f2"/><stop offset=".56" stop-color="#f2d9ea"/><stop offset=".78" stop-color="#ffe4dc"/></linearGradient></defs>` +
  flat(path('M0 0H375V812H0Z'), `url(#${id})`)
const cloud = (x: number, y: number, s: number) =>
  at({ x, y, s }, () =>
    flat(path('M-44 10Q-58 10-58-2Q-58-14-44-14Q-38-34-16-32Q4-40 18-20Q30-28 42-16Q58-18 58-3Q58 10 44 10Z'), '#fff7'),
  )

// Lilac hills at dawn, 375 × 812; who: sits on the crest.
export const hills = (id: string, who: Ink = ''): Ink => [
  sky(id),
  [
    [318, 98, 18, 0.92],
    [282, 154, -8, 0.64],
    [338, 198, 22, 0.52],
  ].map(([x, y, r, s]) => pawprint({ x: x!, y: y!, r: r!, s: s!, fill: '#fff7' })),
  flat(oval(288, 602, 80), '#fff5'),
  flat(oval(288, 602, 58), '#fff7ea'),
  cloud(76, 566, 0.7),
  flat(path('M0 622C70 588 150 600 230 660L375 700V812H0Z'), '#d9c3e6'),
  flat(path('M0 690C90 690 170 640 280 640C325 640 355 648 375 656V812H0Z'), '#c9b1da'),
  who,
  flat(path('M0 720c90-40 170-22 240-4s100 4 135-14v110H0Z'), '#bca0d0'),
]
// Two who belong together.
export const couple = () =>
  miniature({ x: 288, y: 617, s: 0.38 }, () => [
    tail('M96 58Q150 62 146 16'),
    sitting({ x: 52, y: 4, s: 1.1 }),
    head({ x: 50, y: -80, s: 0.98, r: -6, eyes: 'closed', look: [-4, 4] }),
    tail('M-104 66Q-146 66-138 30', 15),
    sitting({ x: -74, y: 22, s: 0.82 }),
    head({ x: -72, y: -28, s: 0.68, r: 9, eyes: 'happy', mouth: 'open', look: [6, -4] }),
  ])

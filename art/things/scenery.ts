import { pawprint, shadow } from '../cat'
import { type Ink, flat, oval, path } from '../pen'

const light = (id: string) =>
  `<defs><linearGradient id="${id}a" x2="0" y2="1"><stop stop-color="#efdff3"/><stop offset=".42" stop-color="#e0cdea"/><stop offset=".8" stop-color="#d0b9de"/></linearGradient><radialGradient id="${id}b"><stop stop-color="#ffe7e2"/><stop offset="1" stop-color="#ffe7e2" stop-opacity="0"/></radialGradient></defs>`
// Lilac hills at dawn, 375 × 812; far: who sits on the horizon.
export const hills = (id: string, far: Ink): Ink => [
  light(id),
  flat(path('M0 0H375V812H0Z'), `url(#${id}a)`),
  flat(oval(70, 110, 260, 220), `url(#${id}b)`),
  far,
  flat(path('M0 640c70-46 130-40 200-12s120 20 175-14v198H0Z'), '#c5acd6'),
  flat(path('M0 720c90-40 170-22 240-4s100 4 135-14v110H0Z'), '#bca0d0'),
  [
    [318, 98, 18, 0.92, 0.42],
    [282, 154, -8, 0.64, 0.36],
    [338, 198, 22, 0.52, 0.3],
  ].map(([x, y, r, s, o]) => `<g opacity="${o}">${pawprint({ x: x!, y: y!, r: r!, s: s! })}</g>`),
]
export const couple = () => [
  shadow({ x: 306, y: 646, s: 0.42, fill: '#b99bcf' }),
  shadow({ x: 232, y: 642, s: 0.28, fill: '#bfa3d3' }),
]

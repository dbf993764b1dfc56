import { C } from '../colours'
import { type Tone, at, both, box, flat, line, path, small, solid, thing } from '../pen'
import { cross } from './signs'

export const bow = thing<{ tone: Tone }>(({ tone }) => [solid(both('M0-4C-10-20-34-24-38-16Q-42 0-38 16C-34 24-10 20 0 4Z'), tone), solid(box(-9, -11, 18, 22, 8), tone)])
export const cape = thing(() => solid(path('M84 130C52 150 26 186 8 216Q28 212 36 228Q52 220 64 226L110 200L110 130Z'), C.coral))
export const jumper = thing<{ tone: Tone }>(({ tone }) => solid(path('M-88 94C-88 34-48 0 0 0C48 0 88 34 88 94Z'), tone))
export const collar = thing(() => solid(both('M1 0C-18-8-52 2-56 18C-44 32-12 30 1 12Z'), C.white))
export const coat = thing(() => solid(path('M-80 100C-78 44-54 0 0 0C54 0 78 44 80 100Q80 111 68 111L-68 111Q-80 111-80 100Z'), C.white, {
  on: [solid(path('M-40-14L40-14L0 62Z'), C.lilac[0], small), line('M0 66L0 116'), at({ x: -46, y: 78 }, () => [flat(box(-15, -15, 30, 30, 8), C.coral[0]), cross(10)])] }))

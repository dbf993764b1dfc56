import { C } from '../colours'
import { box, flat, line, oval, path, solid, thing } from '../pen'

export const cross = (s: number) => flat([box(-s * .34, -s, s * .68, s * 2, s * .16), box(-s, -s * .34, s * 2, s * .68, s * .16)], '#fff')
export const tick = thing(() => solid(oval(0, 0, 47), C.mint, { on: line('M-22 0L-6 16L23-15', { w: 13, c: '#fff' }) }))
export const alarm = thing(() => solid(oval(0, 0, 54), C.coral, { on: [line('M0-26L0 6', { w: 15, c: '#fff' }), flat(oval(0, 26, 8.5), '#fff')] }))
export const heart = thing(() => solid(path('M0 17C-28-2-18-19-8-17Q-2-16 0-9Q2-16 8-17C18-19 28-2 0 17Z'), C.coral))
export const crossTile = thing(() => solid(box(-43, -43, 86, 86, 22), C.coral, { on: cross(27) }))
export const sparkle = thing(() => solid(path('M0-16Q3-3 16 0Q3 3 0 16Q-3 3-16 0Q-3-3 0-16Z'), C.yellow[0]))
export const zzz = thing(() => line('M0 0L26 0L0 28L26 28M42 34L58 34L42 52L58 52', { w: 9, c: C.deep[0] }))

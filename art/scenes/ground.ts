// What the scenes of snapshots are laid on.
import { box, flat, oval, path } from '../pen'

export const area = (x: number, y: number, w: number, h: number, fill: string, r = 0) => flat(box(x, y, w, h, r), fill)
export const poly = (d: string, fill: string) => flat(path(d), fill)
export const dots = (list: number[][], fill: string) =>
  flat(
    list.map(([x, y, r]) => oval(x!, y!, r!)),
    fill,
  )

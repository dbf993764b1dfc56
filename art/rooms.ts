// Rooms for snapshots: wall, light from the window, floor and rug, on a paper of 360 × 360.
import { type Ink, box, flat, oval, path } from './pen'

const rooms = {
  kitchen: ['#fdeedb', '#fff8ee', '#e9cfae', '#f7e3c8'],
  bathroom: ['#d9eef6', '#effaff', '#b5d7e4', '#f4fbff'],
  livingRoom: ['#e6dcf3', '#f5effc', '#cdb9de', '#f8d9e3'],
  balcony: ['#dcefd9', '#f6fbe9', '#c5dcb4', '#fff3d2'],
  clinic: ['#dff0ec', '#f6fffc', '#b9d9d1', '#ffffff'],
} as const
export type Room = keyof typeof rooms

export const inRoom = (room: Room, draw: () => Ink) => () => {
  const [wall, light, floor, rug] = rooms[room]
  return [
    flat(box(0, 0, 360, 360), wall),
    flat(path('M214 0H316L196 236H74Z'), light),
    flat(box(0, 236, 360, 124), floor),
    flat(oval(180, 296, 158, 40), rug),
    draw(),
  ]
}

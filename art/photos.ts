// Snapshots for the diary of the host's first household: the cat's pictures, each in a room.
import { mkdir, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import type { Group } from './group'
import care from './pictures/care'
import diary from './pictures/diary'
import notices from './pictures/notices'
import { drawn, picturesOf } from './render'

const out = new URL('../host/diary/photos/', import.meta.url)

// Wall, light from the window, floor and rug.
const rooms = {
  kitchen: ['#fdeedb', '#fff8ee', '#e9cfae', '#f7e3c8'],
  bathroom: ['#d9eef6', '#effaff', '#b5d7e4', '#f4fbff'],
  livingRoom: ['#e6dcf3', '#f5effc', '#cdb9de', '#f8d9e3'],
  balcony: ['#dcefd9', '#f6fbe9', '#c5dcb4', '#fff3d2'],
  clinic: ['#dff0ec', '#f6fffc', '#b9d9d1', '#ffffff'],
} as const

const photos: [name: string, picture: string, room: keyof typeof rooms][] = [
  ['eat', 'cat_eat', 'kitchen'],
  ['drink', 'cat_drink', 'kitchen'],
  ['play', 'cat_playplay', 'livingRoom'],
  ['nap', 'cat_loading_0', 'balcony'],
  ['brush', 'cat_brush', 'livingRoom'],
  ['bath', 'cat_bath', 'bathroom'],
  ['clinic', 'cat_treatment', 'clinic'],
  ['vaccine', 'cat_vaccinum', 'clinic'],
]

const pictures = ([...care, ...diary, ...notices] satisfies Group[]).flatMap(picturesOf)
await mkdir(out, { recursive: true })
for (const [name, picture, room] of photos) {
  const { svg } = pictures.find(each => each.name.endsWith(`/${picture}.png`))!
  const [wall, light, floor, rug] = rooms[room]
  const scene = `<svg xmlns="http://www.w3.org/2000/svg" width="900" height="900" viewBox="0 0 360 360">
    <path fill="${wall}" d="M0 0H360V360H0Z"/><path fill="${light}" d="M214 0H316L196 236H74Z"/>
    <path fill="${floor}" d="M0 236H360V360H0Z"/><ellipse fill="${rug}" cx="180" cy="296" rx="158" ry="40"/>
    ${svg.replace(/width="\d+" height="\d+"/, 'x="52" y="52" width="256" height="256"')}</svg>`
  await writeFile(
    new URL(`${name}.jpg`, out),
    await sharp(drawn(scene)).jpeg({ quality: 80, mozjpeg: true }).toBuffer(),
  )
}

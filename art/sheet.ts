// The contact sheet: every picture with its name, large and small, on the ground where it appears.
import sharp, { type OverlayOptions } from 'sharp'
import { words } from './letters'
import { type Picture, drawn } from './render'

const COLUMNS = 9, CELL = 168, ROW = 208, WIDE = 128, TINY = 32, HEAD = 46

export async function sheet(pictures: Picture[], folder: string, file: string) {
  const folders = new Map<string, Picture[]>()
  for (const picture of pictures) {
    const title = picture.name.slice(0, picture.name.lastIndexOf('/'))
    folders.set(title, [...folders.get(title) ?? [], picture])
  }
  const ground: string[] = [], placed: OverlayOptions[] = []
  let top = 0
  for (const [title, list] of folders) {
    ground.push(words(title, { x: 16, y: top + 32, size: 19, c: '#43354d', align: 'left' }))
    top += HEAD
    await Promise.all(list.map(async ({ name, says, svg, group, size: [w, h] }, i) => {
      const x = i % COLUMNS * CELL, y = top + Math.floor(i / COLUMNS) * ROW
      ground.push(`<rect x="${x + 3}" y="${y}" width="${CELL - 6}" height="${ROW - 6}" rx="14" fill="${group.ground ?? '#fff'}"/>`)
      const dark = group.ground && parseInt(group.ground.slice(1, 3), 16) < 0xb0
      ground.push(words(says, { x: x + 12, y: y + 164, size: 14, c: dark ? '#fff' : '#43354d', align: 'left' }), words(name.slice(title.length + 1).slice(0, 22), { x: x + 12, y: y + 184, size: 10.5, c: dark ? '#fff' : '#6e6078', align: 'left' }))
      for (const [room, cx, cy] of [[WIDE, x + CELL / 2, y + 72], [TINY, x + CELL - 26, y + 168]] as const) {
        const k = room / Math.max(w, h), wide = Math.max(1, Math.round(w * k)), high = Math.max(1, Math.round(h * k))
        placed.push({ input: await sharp(name.endsWith('.svg') ? drawn(svg) : folder + name).resize(wide, high).png().toBuffer(), left: Math.round(cx - wide / 2), top: Math.round(cy - high / 2) })
      }
    }))
    top += Math.ceil(list.length / COLUMNS) * ROW + 8
  }
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${COLUMNS * CELL}" height="${top}"><rect width="100%" height="100%" fill="#f0e7f4"/>${ground.join('')}</svg>`
  await sharp(drawn(svg)).composite(placed).png({ palette: true, effort: 7 }).toFile(file)
}

// The contact sheet: every picture with its name, large and small, on the ground where it appears.
import sharp, { type OverlayOptions } from 'sharp'
import { words } from './letters'
import { type Picture, drawn } from './render'

const COLUMNS = 14,
  CELL = 168,
  ROW = 222,
  LARGE = 128,
  SMALL = 32

export async function sheet(pictures: Picture[], folder: string, file: string) {
  const folderOf = ({ name }: Picture) => name.slice(0, name.lastIndexOf('/'))
  const sorted = pictures.toSorted((a, b) => folderOf(a).localeCompare(folderOf(b)))
  const grounds: string[] = []
  const placed = await Promise.all(
    sorted.map(async (picture, i) => {
      const {
        name,
        says,
        svg,
        group: { ground = '#ffffff' },
      } = picture
      const x = (i % COLUMNS) * CELL,
        y = Math.floor(i / COLUMNS) * ROW,
        dark = parseInt(ground.slice(3, 5), 16) < 0x90
      const line = (text: string, down: number, size: number, c: string) =>
        words(text, { x: x + 14, y: y + down, size, c: dark ? '#fff' : c, align: 'left' })
      grounds.push(
        `<rect x="${x + 4}" y="${y + 4}" width="${CELL - 8}" height="${ROW - 8}" rx="16" fill="${ground}"/>`,
        line(says, 166, 14.5, '#43354d'),
        line(name.slice(folderOf(picture).length + 1), 188, 10, '#6e6078'),
        line(folderOf(picture), 204, 10.5, '#7f718a'),
      )
      const shown = name.endsWith('.svg') ? drawn(svg) : folder + name
      return Promise.all(
        (
          [
            [LARGE, x + CELL / 2, y + 74],
            [SMALL, x + CELL - 28, y + 160],
          ] as const
        ).map(async ([room, cx, cy]): Promise<OverlayOptions> => {
          const { data, info } = await sharp(shown)
            .resize(room, room, { fit: 'inside' })
            .png()
            .toBuffer({ resolveWithObject: true })
          return { input: data, left: Math.round(cx - info.width / 2), top: Math.round(cy - info.height / 2) }
        }),
      )
    }),
  )
  const height = Math.ceil(sorted.length / COLUMNS) * ROW
  const paper = `<svg xmlns="http://www.w3.org/2000/svg" width="${COLUMNS * CELL}" height="${height}"><rect width="100%" height="100%" fill="#e6d9ee"/>${grounds.join('')}</svg>`
  await sharp(drawn(paper)).composite(placed.flat()).png({ palette: true, effort: 7 }).toFile(file)
}

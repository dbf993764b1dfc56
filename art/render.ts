import { mkdir, writeFile } from 'node:fs/promises'
import { dirname } from 'node:path'
import { Resvg } from '@resvg/resvg-js'
import sharp from 'sharp'
import type { Group } from './group'
import { begin, join } from './pen'

export interface Picture {
  name: string
  says: string
  svg: string
  size: [number, number]
  group: Group
}

export const picturesOf = (group: Group): Picture[] =>
  Object.entries(group.pictures).map(([file, [says, draw]]) => {
    const [w, h] = group.box ?? [256, 256]
    const size: [number, number] = [group.pixels, Math.round((group.pixels * h) / w)]
    const name = `${group.folder}/${file}`
    begin(name, group.pen)
    return {
      name,
      says,
      size,
      group,
      svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${size[0]}" height="${size[1]}" viewBox="0 0 ${w} ${h}">${join(draw())}</svg>`,
    }
  })

export const drawn = (svg: string) => new Resvg(svg, { font: { loadSystemFonts: false } }).render().asPng()

// Writes a picture and tells its bytes.
export async function render({ name, svg, group }: Picture, folder: string) {
  const image = sharp(drawn(svg))
  const bytes = name.endsWith('.svg')
    ? Buffer.from(svg)
    : name.endsWith('.png')
      ? await image.png({ palette: true, colours: group.colours ?? 96, effort: 7, dither: 0 }).toBuffer()
      : name.endsWith('.webp')
        ? await image.webp({ quality: 70, smartSubsample: true, effort: 6 }).toBuffer()
        : await image.flatten({ background: '#fff' }).jpeg({ quality: 80, mozjpeg: true }).toBuffer()
  await mkdir(dirname(folder + name), { recursive: true })
  await writeFile(folder + name, bytes)
  return bytes.length
}

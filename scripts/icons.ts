import { createRequire } from 'node:module'
import sharp from 'sharp'

const { resolve } = createRequire(import.meta.url)

/** Sharp on the finest screen, where the largest of them is 28 points wide. */
const WIDTH = 96
/** As many steps as an edge needs. */
const STEPS = 15

/**
 * A line icon as a small picture. Browsers lay out each SVG file as a document of its own, which takes a phone as long as
 * ten lines of text; a bitmap costs nothing.
 */
async function bitmap(file: string) {
  const { data, info } = await sharp(resolve(file))
    .resize(WIDTH)
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true })
  // Only how much it covers counts, since it is a mask.
  for (let at = 0; at < data.length; at += 4)
    data.set([0, 0, 0, Math.round((Math.round((data[at + 3]! / 255) * STEPS) / STEPS) * 255)], at)
  const { width, height, channels } = info
  const picture = await sharp(data, { raw: { width, height, channels } })
    .webp({ lossless: true, exact: true, effort: 6 })
    .toBuffer()
  return `url(data:image/webp;base64,${picture.toString('base64')})`
}

const drawn = new Map<string, Promise<string>>()

export const icons = {
  postcssPlugin: 'icons',
  async Declaration(declaration: { prop: string; value: string }) {
    const file = /^url\('(@phosphor-icons\/.+\.svg)'\)$/.exec(declaration.value)?.[1]
    if (!file) return
    if (!drawn.has(file)) drawn.set(file, bitmap(file))
    declaration.value = await drawn.get(file)!
  },
}

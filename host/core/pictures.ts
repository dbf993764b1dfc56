import { Refusal } from './context'

/** The app sends a quarter of that. Each takes four bytes of whoever looks at it, and a list shows several. */
const MOST_PIXELS = 16_000_000
/** A face is shown small, and drawn into reports. */
const MOST_OF_A_FACE = 2_000_000
/** Before the size comes what a camera notes; a long depth map is cut into hundreds. */
const MOST_NOTES = 5000

/** How many pixels each kind unfolds to, as its head says. It fails where the head is cut off. */
const pixels: Record<string, (head: Buffer) => number> = {
  jpg(head) {
    let at = 2
    for (let notes = 0; notes < MOST_NOTES; notes++) {
      at = head.indexOf(0xff, at)
      if (at < 0) break
      while (head[at] === 0xff) at++
      const mark = head[at]!
      const isFrame = mark >= 0xc0 && mark <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(mark)
      if (isFrame) return head.readUInt16BE(at + 4) * head.readUInt16BE(at + 6)
      const standsAlone = mark < 2 || (mark >= 0xd0 && mark <= 0xd9)
      at += 1 + (standsAlone ? 0 : head.readUInt16BE(at + 1))
    }
    return 0
  },
  png: head => head.readUInt32BE(16) * head.readUInt32BE(20),
  gif(head) {
    const colours = head.readUInt8(10)
    let at = 13 + (colours & 0x80 ? 3 * 2 ** ((colours & 7) + 1) : 0)
    while (head[at] === 0x21) {
      at += 2
      while (head[at]) at += head[at]! + 1
      at++
    }
    // Browsers make room for a first picture that is larger than the whole.
    const [left, top, width, height] = [1, 3, 5, 7].map(field => head.readUInt16LE(at + field)) as [
      number,
      number,
      number,
      number,
    ]
    return Math.max(head.readUInt16LE(6), left + width) * Math.max(head.readUInt16LE(8), top + height)
  },
  webp(head) {
    const format = head.toString('latin1', 12, 16)
    if (format === 'VP8X') return (head.readUIntLE(24, 3) + 1) * (head.readUIntLE(27, 3) + 1)
    if (format === 'VP8 ') return (head.readUInt16LE(26) & 0x3fff) * (head.readUInt16LE(28) & 0x3fff)
    const sides = head.readUInt32LE(21)
    return ((sides & 0x3fff) + 1) * (((sides >>> 14) & 0x3fff) + 1)
  },
}

/** Refuses a few bytes that unfold to a huge picture: whoever looks at it would run out of memory. Its path tells what it is. */
export function expectSmall(path: string, picture: Buffer) {
  const [place, , kind = ''] = path.split(/[/.]/)
  let size = 0
  try {
    size = pixels[kind]?.(picture) ?? 0
  } catch {
    // It can't be shown either.
  }
  if (!size) throw new Refusal('图片无法读取，请换一张 JPG 或 PNG 图片')
  if (size > (place === 'avatars' ? MOST_OF_A_FACE : MOST_PIXELS))
    throw new Refusal('图片尺寸太大，请换一张小一些的图片')
}

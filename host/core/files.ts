import { createHash, randomUUID } from 'node:crypto'
import { createReadStream, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs'
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Refusal } from './context'
import { syncFolder, type Database } from './database'
import { expectSmall } from './pictures'

type Look = (bytes: Buffer) => boolean
/** First bytes of what a browser can show. The name and the type that a caller gives prove nothing. */
const pictures: [string, Look][] = [
  ['jpg', bytes => bytes.subarray(0, 3).equals(Buffer.from([0xff, 0xd8, 0xff]))],
  ['png', bytes => bytes.subarray(0, 4).equals(Buffer.from([0x89, 0x50, 0x4e, 0x47]))],
  ['gif', bytes => bytes.subarray(0, 4).toString('latin1') === 'GIF8'],
  ['webp', bytes => bytes.subarray(8, 12).toString('latin1') === 'WEBP'],
]
const brand =
  (fits: RegExp): Look =>
  bytes =>
    bytes.toString('latin1', 4, 8) === 'ftyp' && fits.test(bytes.toString('latin1', 8, 12))
const videos: [string, Look][] = [
  ['mov', brand(/^qt/)],
  ['3gp', brand(/^3g/)],
  // Pictures of some phones begin alike.
  ['mp4', brand(/^(?!hei|hev|mif|msf|avi)/)],
  ['webm', bytes => bytes.subarray(0, 4).equals(Buffer.from([0x1a, 0x45, 0xdf, 0xa3]))],
]
const media = {
  picture: { kinds: pictures, refusal: '只支持上传 JPG、PNG、GIF 或 WebP 图片' },
  video: { kinds: videos, refusal: '只支持上传 MP4、MOV、3GP 或 WebM 视频' },
}

const DAY = 24 * 60 * 60_000

const PATH = String.raw`\w+/[0-9a-f]{32}\.\w+`

/** All kept files that a database names, in whatever text. */
export function filesIn(db: Database) {
  const columns = db.all<{ table: string; name: string }>(
    `SELECT t.name AS "table", c.name FROM sqlite_schema AS t JOIN pragma_table_info(t.name) AS c
     WHERE t.type = 'table' AND c.type = 'TEXT'`,
  )
  const texts = columns.flatMap(({ table, name }) =>
    db.all<{ text: string }>(`SELECT "${name}" AS text FROM "${table}" WHERE "${name}" GLOB '*/*.*'`),
  )
  return new Set(texts.flatMap(({ text }) => text.match(new RegExp(PATH, 'g')) ?? []))
}

function wrongAddress(): never {
  throw new Refusal('图片地址无效')
}

/** The pictures that a host keeps in its folder, and the files that are on their way in. */
export function openFiles(folder: string) {
  const kept = join(folder, 'uploads')
  const incoming = join(folder, 'incoming')
  for (const each of [kept, incoming]) mkdirSync(each, { recursive: true })
  // Left over from hosts that were cut off; what is new may belong to one that runs.
  for (const name of readdirSync(incoming))
    if (statSync(join(incoming, name)).mtimeMs < Date.now() - DAY) rmSync(join(incoming, name))

  /** A place for a file until it's known what becomes of it. */
  const aside = () => join(incoming, randomUUID())

  /**
   * Keeps a copy of a picture, or of a video, under a name made from its content, so the same picture sent twice lies there once.
   * It gets that name when all of it has reached the disk, and not before.
   */
  async function keep(place: string, file: string | URL, medium: keyof typeof media = 'picture') {
    const { kinds, refusal } = media[medium]
    const hash = createHash('sha256')
    let kind: string | undefined
    async function* look() {
      for await (const piece of createReadStream(file) as AsyncIterable<Buffer>) {
        kind ??= kinds.find(([, fits]) => fits(piece))?.[0]
        if (!kind) return
        hash.update(piece)
        yield piece
      }
    }
    const copy = aside()
    try {
      await writeFile(copy, look(), { flush: true })
      if (!kind) throw new Refusal(refusal)
      const path = `${place}/${hash.digest('hex').slice(0, 32)}.${kind}`
      if (medium === 'picture') expectSmall(path, await readFile(copy))
      await mkdir(join(kept, place), { recursive: true })
      await rename(copy, join(kept, path))
      await syncFolder(join(kept, place))
      return path
    } finally {
      await rm(copy, { force: true })
    }
  }

  /**
   * The path of a picture, by whatever name the host was called when it gave the address. No other address will do:
   * whoever looks at a record would be led there.
   */
  function path(address: string) {
    const path = new RegExp(`^(?:https?://[^/]+/cdn/)?(${PATH})$`).exec(address)?.[1]
    return path ?? wrongAddress()
  }

  /** For whoever wants to look into a picture. Some were kept when nobody asked for their size yet. */
  async function read(address: string) {
    const picture = await readFile(join(kept, path(address))).catch(wrongAddress)
    expectSmall(path(address), picture)
    return picture
  }

  const discard = (paths: Iterable<string>) => {
    for (const path of paths) rmSync(join(kept, path), { force: true })
  }

  return { kept, aside, keep, path, read, discard }
}

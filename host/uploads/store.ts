import { randomBytes } from 'node:crypto'
import { createReadStream, createWriteStream } from 'node:fs'
import { rm } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'
import { Refusal } from '../core/context'
import type { Database } from '../core/database'
import type { openFiles } from '../core/files'

export const uploadTables = `
-- Who sent a file. Some that are shown on phones alone, as in a talk with zor, are named nowhere else.
CREATE TABLE IF NOT EXISTS upload (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  path TEXT NOT NULL,
  PRIMARY KEY (account_id, path)
) STRICT, WITHOUT ROWID;
`

export const noteUpload = (db: Database, accountId: number, path: string) =>
  db.run('INSERT OR IGNORE INTO upload VALUES (?, ?)', accountId, path)

const MB = 1024 * 1024
const LARGEST = 30 * MB
/** What a film may have that is shown to others. */
const LARGEST_SHOWN = 1024 * MB
/** So much gets through a slow line before anybody gives up. */
const PART = MB
/** Bytes that a slow line moves in a millisecond. */
const SLOWEST = 15
/** How long a place can be written to, beyond the time that its file takes on a slow line. */
const OPEN = 15 * 60_000

export interface Place {
  /** Exactly so many. */
  bytes: number
  ends: number
  /** Gets a file that came whole; answers the path of what became of it, if that can be told already. */
  take(file: string, etag: string): Promise<string | undefined>
}

interface Video {
  owner: number
  ends: number
  parts: ({ file: string; etag: string } | undefined)[]
  /** Its path, once somebody asked for the parts to be put together. */
  joined?: Promise<string>
}

const secret = () => randomBytes(24).toString('base64url')
const plain = (etag = '') => etag.replaceAll('"', '').toUpperCase()

/**
 * Places that the host gives away, each for one file of a known size and for a short time. Whoever knows the address
 * may write there, as in the object stores to which such addresses usually lead.
 */
export class Uploads {
  #places = new Map<string, Place>()
  #videos = new Map<string, Video>()

  constructor(
    readonly files: Pick<ReturnType<typeof openFiles>, 'aside' | 'keep'>,
    readonly clock: () => number,
    readonly db: Database,
  ) {}

  async #keep(owner: number, ...what: Parameters<ReturnType<typeof openFiles>['keep']>) {
    const path = await this.files.keep(...what)
    noteUpload(this.db, owner, path)
    return path
  }

  place(name: string) {
    const place = this.#places.get(name)
    return place && place.ends > this.clock() ? place : undefined
  }

  #open(place: Omit<Place, 'ends'>, whole = 0) {
    const now = this.clock()
    for (const [name, { ends }] of this.#places) if (ends <= now) this.#places.delete(name)
    const name = secret()
    this.#places.set(name, { ...place, ends: now + OPEN + whole / SLOWEST })
    return `/upload/put/${name}`
  }

  /** Answers the address for a picture, below the host's own. */
  forPicture(owner: number, bytes: number) {
    if (bytes > LARGEST) throw new Refusal('图片不能超过 30MB')
    return this.#open({
      bytes,
      take: file => this.#keep(owner, 'photos', file).finally(() => rm(file, { force: true })),
    })
  }

  forVideo(owner: number, bytes: number, purpose: string) {
    const largest = purpose === 'community' ? LARGEST_SHOWN : LARGEST
    if (bytes > largest) throw new Refusal(`视频不能超过 ${largest === LARGEST ? '30MB' : '1GB'}`)
    const now = this.clock()
    for (const [id, video] of this.#videos) if (video.ends <= now) this.#forget(id)
    const id = secret()
    const parts: Video['parts'] = Array.from({ length: Math.ceil(bytes / PART) })
    this.#videos.set(id, { owner, parts, ends: now + 2 * OPEN + bytes / SLOWEST })
    const addresses = parts.map((_, index) =>
      this.#open(
        {
          bytes: Math.min(PART, bytes - index * PART),
          async take(file, etag) {
            const before = parts[index]
            parts[index] = { file, etag }
            if (before) await rm(before.file, { force: true })
            return undefined
          },
        },
        bytes,
      ),
    )
    return { id, partSize: PART, addresses }
  }

  /** Puts the parts together; answers the path of the whole. */
  join(owner: number, id: string, etags: [number: number, etag: string][]) {
    const video = this.#videos.get(id)
    if (video?.owner !== owner) throw new Refusal('上传已过期，请重新上传', 404)
    if (video.joined) return video.joined
    const sent = new Map(etags)
    const files = video.parts.flatMap((part, index) => (part?.etag === plain(sent.get(index + 1)) ? part.file : []))
    if (files.length < video.parts.length) throw new Refusal('视频没有传完整，请重新上传')
    video.joined = this.#join(owner, files)
    // Asked again, it hears the same reason.
    video.joined.catch(error => error instanceof Refusal || this.#forget(id))
    return video.joined
  }

  async #join(owner: number, files: string[]) {
    const whole = this.files.aside()
    try {
      for (const file of files) await pipeline(createReadStream(file), createWriteStream(whole, { flags: 'a' }))
      return await this.#keep(owner, 'videos', whole, 'video')
    } finally {
      for (const file of [whole, ...files]) await rm(file, { force: true })
    }
  }

  #forget(id: string) {
    const parts = this.#videos.get(id)?.parts ?? []
    this.#videos.delete(id)
    for (const part of parts) if (part) void rm(part.file, { force: true })
  }
}

import { randomBytes } from 'node:crypto'
import { createReadStream, createWriteStream } from 'node:fs'
import { rm } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'
import { Refusal } from '../core/context'
import type { Database } from '../core/database'
import type { openFiles } from '../core/files'
import { SLOWEST } from '../core/reading'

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
/** How long a place can be written to, beyond the time that its file takes on a slow line. */
const OPEN = 15 * 60_000
/** How many a person has on their way at a time. One more takes the place of the oldest, which nobody sends any more. */
const MOST = { pictures: 100, films: 5 }

export interface Place {
  /** Exactly so many. */
  bytes: number
  /** Gets a file that came whole; answers the path of what became of it, if that can be told already. */
  take(file: string, etag: string): Promise<string | undefined>
}

/** A file that somebody has announced. */
interface Coming {
  owner: number
  bytes: number
  ends: number
  /** Of a film: those that are there. */
  parts?: ({ file: string; etag: string } | undefined)[]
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
  #coming = new Map<string, Coming>()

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

  /** By the end of its address: the name of a picture, or of a film with the number of a part. */
  place(name: string): Place | undefined {
    const [id = '', part = ''] = name.split('.')
    const coming = this.#coming.get(id)
    if (!coming || coming.ends <= this.clock()) return
    const { owner, bytes, parts } = coming
    if (!parts)
      return { bytes, take: file => this.#keep(owner, 'photos', file).finally(() => rm(file, { force: true })) }
    const index = Number(part)
    if (!(index in parts)) return
    return {
      bytes: Math.min(PART, bytes - index * PART),
      take: async (file, etag) => {
        const before = parts[index]
        parts[index] = { file, etag }
        // The film may have been given up while this was on its way.
        const useless = this.#coming.has(id) ? before?.file : file
        if (useless) await rm(useless, { force: true })
        return undefined
      },
    }
  }

  #announce(coming: Omit<Coming, 'ends'>) {
    const now = this.clock()
    const own: string[] = []
    for (const [id, { owner, parts, ends }] of this.#coming) {
      if (ends <= now) this.#forget(id)
      else if (owner === coming.owner && !parts === !coming.parts) own.push(id)
    }
    if (own.length >= MOST[coming.parts ? 'films' : 'pictures']) this.#forget(own[0]!)
    const id = secret()
    // The parts of a film have to be put together, too.
    this.#coming.set(id, { ...coming, ends: now + OPEN * (coming.parts ? 2 : 1) + coming.bytes / SLOWEST })
    return id
  }

  /** Answers the address for a picture, below the host's own. */
  forPicture(owner: number, bytes: number) {
    if (bytes > LARGEST) throw new Refusal('图片不能超过 30MB')
    return `/upload/put/${this.#announce({ owner, bytes })}`
  }

  forVideo(owner: number, bytes: number, purpose: string) {
    const largest = purpose === 'community' ? LARGEST_SHOWN : LARGEST
    if (bytes > largest) throw new Refusal(`视频不能超过 ${largest === LARGEST ? '30MB' : '1GB'}`)
    const parts: Coming['parts'] = Array.from({ length: Math.ceil(bytes / PART) })
    const id = this.#announce({ owner, bytes, parts })
    return { id, partSize: PART, addresses: parts.map((_, index) => `/upload/put/${id}.${index}`) }
  }

  /** Puts the parts together; answers the path of the whole. */
  join(owner: number, id: string, etags: [number: number, etag: string][]) {
    const film = this.#coming.get(id)
    if (film?.owner !== owner || !film.parts) throw new Refusal('上传已过期，请重新上传', 404)
    if (film.joined) return film.joined
    const sent = new Map(etags)
    const files = film.parts.flatMap((part, index) => (part?.etag === plain(sent.get(index + 1)) ? part.file : []))
    if (files.length < film.parts.length) throw new Refusal('视频没有传完整，请重新上传')
    film.joined = this.#join(owner, files)
    // Asked again, it hears the same reason.
    film.joined.catch(error => error instanceof Refusal || this.#forget(id))
    return film.joined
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
    const parts = this.#coming.get(id)?.parts ?? []
    this.#coming.delete(id)
    for (const part of parts) if (part) void rm(part.file, { force: true })
  }
}

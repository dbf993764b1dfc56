import { createHash } from 'node:crypto'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { uploads } from '../api/uploads'
import { Refusal, type Context, type Handlers, type UploadedFile } from './context'

/** First bytes of the pictures that a browser can show. The name and the type that a caller gives prove nothing. */
const pictures: [string, (bytes: Buffer) => boolean][] = [
  ['jpg', bytes => bytes.subarray(0, 3).equals(Buffer.from([0xff, 0xd8, 0xff]))],
  ['png', bytes => bytes.subarray(0, 4).equals(Buffer.from([0x89, 0x50, 0x4e, 0x47]))],
  ['gif', bytes => bytes.subarray(0, 4).toString('latin1') === 'GIF8'],
  ['webp', bytes => bytes.subarray(8, 12).toString('latin1') === 'WEBP'],
]

/** Keeps a picture under a name made from its content, so the same picture sent twice lies there once. */
export async function keepPicture(root: string, folder: string, file: UploadedFile) {
  const kind = pictures.find(([, fits]) => fits(file.bytes))
  if (!kind) throw new Refusal('只支持上传 JPG、PNG、GIF 或 WebP 图片')
  const name = `${createHash('sha256').update(file.bytes).digest('hex').slice(0, 32)}.${kind[0]}`
  await mkdir(join(root, folder), { recursive: true })
  await writeFile(join(root, folder, name), file.bytes)
  return `${folder}/${name}`
}

/** The path of a picture that the host keeps, by whatever name the host was called when it gave the address. */
export const pathOf = (address: string) => /^(?:https?:\/\/[^/]+\/cdn\/)?(\w+\/[0-9a-f]{32}\.\w+)$/.exec(address)?.[1]

/** The host's own copy of a picture that it kept; nothing for any other address. */
export async function readPicture(root: string, address: string) {
  const path = pathOf(address)
  return path ? readFile(join(root, path)).catch(() => undefined) : undefined
}

/** Keeps a photo that comes with the host. */
export const takePhoto = async (keep: Context['keep'], photo: URL) =>
  keep('photos', { name: 'photo.jpg', type: 'image/jpeg', bytes: await readFile(photo) })

export const uploadHandlers: Handlers<typeof uploads> = {
  async '/daily_data/upload_file'(_, { files, keep, address }) {
    return { cdn_url_list: [address(await keep('photos', files[0]!))] }
  },
}

import { afterEach, beforeEach, expect, test } from 'vitest'
import { jpeg, testHost, type TestHost } from '../testing'

let host: TestHost
let userid: string
beforeEach(async () => {
  host = await testHost()
  userid = host.signUp()
})
afterEach(() => host.close())

const put = async (url: string, body: string | Blob) => {
  const answer = await fetch(url, { method: 'PUT', body })
  return [answer.status, await answer.text()] as const
}
const open = async (size: number) => {
  const answer = await host.post('/upload/upload_pic', { files: { 'a.png': size }, ppj: 'community' }, userid)
  return answer.upload_presign_result['a.png']!.presign_url
}

test('a place takes only what was announced, and only for a while', async () => {
  expect(await put(await open(4), 'too long')).toEqual([400, expect.stringContaining('<Message>文件比说好的大')])
  expect(await put(await open(400), 'too short')).toEqual([400, expect.stringContaining('<Message>文件没有传完整')])
  expect((await put(`${host.url}/upload/put/guessed`, 'a'))[0]).toBe(403)
  const place = await open(4)
  host.pass(16 * 60_000)
  expect(await put(place, 'late')).toEqual([403, expect.stringContaining('<Code>AccessDenied')])
})

test('a video is put together once, by its sender alone, and only when it is whole', async () => {
  const bytes = '    ftypisom'
  const asked = { file_size: bytes.length, file_name: 'a.mp4', ppj: 'assist_cat' }
  const { upload_presign_result: places } = await host.post('/upload/upload_video/init', asked, userid)
  const complete = (etag: string, token = userid) => {
    const { object_name, upload_id } = places
    return host.post('/upload/upload_video/complete', { object_name, upload_id, upload_parts: [[1, etag]] }, token)
  }
  expect(await complete('')).toMatchObject({ error_msg: '视频没有传完整，请重新上传' })
  const answer = await fetch(places.presign_list[0]!.part_url, { method: 'PUT', body: bytes })
  const etag = answer.headers.get('etag')!
  expect(await complete('"D41D8CD98F00B204E9800998ECF8427E"')).toMatchObject({ status: 'FAILED' })
  expect(await complete(etag, host.signUp('13700137000'))).toMatchObject({ code: 404 })
  const { cdn_url } = await complete(etag)
  expect(await (await fetch(cdn_url)).text()).toBe(bytes)
  expect((await complete(etag)).cdn_url).toBe(cdn_url)
})

test('a few bytes that unfold to a huge picture are kept nowhere', async () => {
  const picture = (head: string) => new Blob([Uint8Array.from(head, sign => sign.charCodeAt(0))])
  const side = String.fromCharCode(12_000 >> 8, 12_000 & 255)
  const edis = [...side].toReversed().join('')
  // What a camera notes comes first, with a small picture of its own.
  const noted = '\xff\xd8\xff\xe1\0\x0b\xff\xc0\0\x08\x08\0\x01\0\x01'
  const heads = {
    jpg: `${noted}\xff\xff\xc2\0\x08\x08${side}${side}`,
    png: `\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0${side}\0\0${side}`,
    gif: `GIF89a${edis}${edis}\0\0\0,\0\0\0\0\x01\0\x01\0\0`,
    'gif with a larger picture': `GIF89a\x01\0\x01\0\0\0\0!\xf9\x01\0\0,\0\0\0\0${edis}${edis}\0`,
    webp: `RIFF....WEBPVP8 ....\0\0\0\x9d\x01*${edis}${edis}`,
    'exact webp': 'RIFF....WEBPVP8L....\x2f\xdf\xee\xb7\x0b',
    'webp in parts': 'RIFF....WEBPVP8X....\0\0\0\0\xdf\x2e\0\xdf\x2e\0',
  }
  for (const [name, head] of Object.entries(heads))
    expect(await put(await open(head.length), picture(head)), name).toEqual([
      400,
      expect.stringContaining('图片尺寸太大'),
    ])
  const small = jpeg()
  expect((await put(await open(small.size), small))[0]).toBe(200)
  expect(await put(await open(4), 'GIF8')).toEqual([400, expect.stringContaining('图片无法读取')])
})

test('however many films somebody announces, the last few are on their way and nobody waits', async () => {
  const announce = async () => {
    const asked = { file_size: 2 ** 30, file_name: 'a.mp4', ppj: 'community' }
    return (await host.post('/upload/upload_video/init', asked, userid)).upload_presign_result.presign_list
  }
  const first = await announce()
  for (let times = 0; times < 200; times++) await announce()
  const last = await announce()
  const full = new Blob([new Uint8Array(2 ** 20)])
  expect((await put(first[0]!.part_url, full))[0]).toBe(403)
  expect((await put(last.at(-1)!.part_url, full))[0]).toBe(200)
})

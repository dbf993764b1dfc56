import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let userid: string
beforeEach(async () => {
  host = await testHost()
  userid = host.signUp()
})
afterEach(() => host.close())

const put = async (url: string, body: string) => {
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

/*
 * Uploads made-up videos and pictures to the test host, with the global fetch wrapped where a test
 * must count or replace the answers to single parts. The stubs are taken away after each test, so
 * that the next one wraps the real functions again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { keepFile } from '../../platform/files'
import { jpeg } from '../../../host/testing'
import { useTestApp } from '../../testing'
import { uploadMultipartVideo, uploadPresignMedia } from './uploads'

useTestApp()
afterEach(() => vi.unstubAllGlobals())

const MB = 1024 * 1024
function video(size: number) {
  const bytes = new Uint8Array(size)
  bytes.set(new TextEncoder().encode('    ftypisom'))
  // A byte array drops the fraction and wraps at 256: at 4196 the value 1.02 is stored as 1.
  for (let at = 100; at < size; at += 4096) bytes[at] = at / 4096
  return { bytes, path: keepFile(new Blob([bytes], { type: 'video/mp4' })) }
}
const ppj = 'assist_cat'

/** The store's answers to the next parts, in place of the host's own; nothing lets one through. */
function answerParts(...answers: (Response | undefined)[]) {
  // Taken before the stub replaces it, or the stub would call itself without end.
  const send = fetch
  const sent: string[] = []
  vi.stubGlobal('fetch', (url: string, init?: RequestInit) => {
    if (init?.method !== 'PUT') return send(url, init)
    sent.push(url)
    // An undefined entry and a used-up list both fall through to the host.
    return Promise.resolve(answers.shift() ?? send(url, init))
  })
  return sent
}

test('a video goes up in parts, a refused one again, and comes back whole', async () => {
  const { bytes, path } = video(4 * MB)
  // The second part gets the 503 and is sent again after a second: five requests to four places.
  const sent = answerParts(undefined, new Response('', { status: 503 }))
  const seen: number[] = []
  const address = await uploadMultipartVideo(path, { ppj, onProgress: uploaded => seen.push(uploaded / MB) })
  expect(seen).toEqual([1, 2, 3, 4])
  expect([sent.length, new Set(sent).size]).toEqual([5, 4])

  const kept = await fetch(address, { headers: { range: `bytes=${1.5 * MB}-` } })
  expect([kept.status, kept.headers.get('content-type')]).toEqual([206, 'video/mp4'])
  expect(Buffer.from(await kept.arrayBuffer()).equals(bytes.subarray(1.5 * MB))).toBe(true)
})

test('whoever leaves stops it, and nothing more is sent', async () => {
  const leaving = new AbortController()
  const sent = answerParts()
  const upload = uploadMultipartVideo(video(20 * MB).path, {
    ppj,
    signal: leaving.signal,
    // Leaving after the first part is noticed by the check before the second, so one request is
    // all that goes out.
    onProgress: () => leaving.abort(),
  })
  await expect(upload).rejects.toMatchObject({ kind: 'dropped' })
  expect(sent).toHaveLength(1)
})

test('a picture can be loaded when it is said to be there; a refusal is read', async () => {
  let loads = 0
  vi.stubGlobal(
    'Image',
    class {
      src = ''
      naturalWidth = 3
      naturalHeight = 2
      async decode() {
        // The first look fails like a picture that isn't spread yet; the upload waits a second and
        // looks again, hence two loads.
        if (!loads++) throw new Error('not yet')
        if (!(await fetch(this.src)).ok) throw new Error('missing')
      }
    },
  )
  const photo = keepFile(new Blob([jpeg()], { type: 'image/jpeg' }))
  expect(await uploadPresignMedia(photo, { ppj })).toMatch(/\/cdn\/photos\/\w+\.jpg$/)
  expect(loads).toBe(2)

  const nothing = keepFile(new Blob(['no picture'], { type: 'image/jpeg' }))
  // Only the size is checked before sending, so this refusal is the host's answer.
  await expect(uploadPresignMedia(nothing, { ppj })).rejects.toThrow('只支持上传 JPG')
  // Ten bytes against a limit of five: this one ends before anything is asked of the host.
  await expect(uploadPresignMedia(nothing, { ppj, maxBytes: 5 })).rejects.toThrow('图片不能超过')
})

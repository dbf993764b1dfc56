/*
 * Tests how chosen pictures and videos reach the app, using files made on the spot. `choose`
 * answers the browser's file dialog and hands back what the chooser returned. `shown` then draws
 * the resulting path inside the page to learn its size, type and colours. `start` runs before each
 * test and readies `window.stage`, on which both rely.
 */
import type { Page } from '@playwright/test'
import sharp from 'sharp'
import { expect, start, test } from './onStage'
test.beforeEach(async ({ page }) => {
  await start(page)
})

type Call = 'chooseImages' | 'chooseVideo'

/** Calls a chooser and picks these files in the browser's own dialog. */
async function choose(
  page: Page,
  call: Call,
  options: object,
  files: { name: string; mimeType: string; buffer: Buffer }[],
) {
  // Listened for before the call is made, or the dialog could open unnoticed.
  const dialog = page.waitForEvent('filechooser')
  // Not awaited here, as the call can't finish until files are set. A rejection is turned into a
  // plain value, so that tests can compare failures like answers.
  const answer = page.evaluate(
    async ([call, options]): Promise<unknown> => window.stage[call](options).catch((error: unknown) => error),
    [call, options] as const,
  )
  const chooser = await dialog
  await chooser.setFiles(files)
  return { chooser, answer: await answer }
}

/** Size, type and the colour of the corners of a picture as the app shows it. */
const shown = (page: Page, path: string) =>
  page.evaluate(async path => {
    const image = new Image()
    image.src = window.stage.displayUrl(path)
    // The picture must be decoded before its natural size and its pixels can be used.
    await image.decode()
    const canvas = document.createElement('canvas')
    ;[canvas.width, canvas.height] = [image.naturalWidth, image.naturalHeight]
    const pen = canvas.getContext('2d')!
    pen.drawImage(image, 0, 0)
    const file = window.stage.fileAt(path)!
    // Half of the red channel is enough to tell red from blue, and leaves room for the small
    // shifts that JPEG compression causes.
    const red = (x: number, y: number) => pen.getImageData(x, y, 1, 1).data[0]! > 128
    return {
      width: canvas.width,
      height: canvas.height,
      type: file.type,
      size: file.size,
      top: red(5, 5),
      bottom: red(5, canvas.height - 5),
    }
  }, path)

test('a large photo comes upright and small enough to send', async ({ page }) => {
  // Red above blue as it lies in the file; the camera notes that it was held on its side.
  const noise = {
    create: {
      width: 2400,
      height: 900,
      channels: 3,
      background: 'blue',
      noise: { type: 'gaussian', mean: 0, sigma: 60 },
    },
  } as const
  // The noise compresses badly, which makes the photo large and the later comparison of sizes
  // meaningful.
  const blue = await sharp(noise).png().toBuffer()
  // Orientation 3 stands for a half turn. Upright, the blue half therefore lies on top and the red
  // one below, and width and height keep their places.
  const photo = await sharp({ create: { width: 2400, height: 1800, channels: 3, background: 'red' } })
    .composite([{ input: blue, left: 0, top: 900 }])
    .withMetadata({ orientation: 3 })
    .jpeg({ quality: 98 })
    .toBuffer()
  const picked = await choose(page, 'chooseImages', { count: 1 }, [
    { name: 'IMG_1.JPG', mimeType: 'image/jpeg', buffer: photo },
  ])
  expect(picked.chooser.isMultiple()).toBe(false)
  const [path] = (picked.answer as { tempFilePaths: string[] }).tempFilePaths
  expect(path).toMatch(/^_file\/\d+\.jpg$/)
  const picture = await shown(page, path!)
  // 2400 by 1800 comes down by a factor of 0.8 to 1920 by 1440. The blue top and red bottom show
  // that the turn was applied once: left out or done twice, they would be swapped.
  expect(picture).toMatchObject({ width: 1920, height: 1440, type: 'image/jpeg', top: false, bottom: true })
  expect(picture.size).toBeLessThan(photo.length / 2)
})

test('no more pictures than asked for, and small ones as they are', async ({ page }) => {
  const buffer = await sharp({ create: { width: 40, height: 30, channels: 4, background: 'red' } })
    .png()
    .toBuffer()
  const files = [1, 2, 3].map(number => ({ name: `${number}.png`, mimeType: 'image/png', buffer }))
  const { answer } = await choose(page, 'chooseImages', { count: 2 }, files)
  const { tempFilePaths } = answer as { tempFilePaths: string[] }
  expect(tempFilePaths).toHaveLength(2)
  // The same number of bytes as went in shows that a small PNG isn't encoded again.
  expect(await shown(page, tempFilePaths[1]!)).toMatchObject({ width: 40, type: 'image/png', size: buffer.length })
  expect(await page.evaluate(() => window.stage.notices.toast?.title)).toBe('最多选择2张图片')
})

test('a small picture of a kind that hosts refuse comes as one that they take', async ({ page }) => {
  const buffer = await sharp({ create: { width: 40, height: 30, channels: 3, background: 'red' } })
    .avif()
    .toBuffer()
  const { answer } = await choose(page, 'chooseImages', {}, [{ name: 'a.avif', mimeType: 'image/avif', buffer }])
  const [path] = (answer as { tempFilePaths: string[] }).tempFilePaths
  // At 40 pixels wide there was nothing to shrink, so the change to JPEG comes from the type
  // alone.
  expect(await shown(page, path!)).toMatchObject({ width: 40, type: 'image/jpeg', top: true })
})

test('choosing nothing is a cancel, and a wrong file a failure', async ({ page }) => {
  const { answer } = await choose(page, 'chooseImages', {}, [])
  // A cancel has its own `errMsg`, which lets callers tell it from a real failure such as the
  // wrong file below.
  expect(answer).toEqual({ errMsg: 'choose:fail cancel' })
  const text = { name: 'notes.txt', mimeType: 'text/plain', buffer: Buffer.from('x') }
  expect((await choose(page, 'chooseVideo', {}, [text])).answer).toEqual({ errMsg: '请选择视频' })
})

test('a video comes with its length and first picture, unless it is too long', async ({ page }) => {
  // Records a real clip in the page: 30 frames, 50 milliseconds apart, make about a second and a
  // half.
  const video = await page.evaluate(async () => {
    const canvas = document.createElement('canvas')
    ;[canvas.width, canvas.height] = [320, 180]
    const pen = canvas.getContext('2d')!
    // The recorder may take its first picture before anything else is drawn.
    pen.fillStyle = 'red'
    pen.fillRect(0, 0, 320, 180)
    const recorder = new MediaRecorder(canvas.captureStream(20), { mimeType: 'video/webm' })
    const parts: Blob[] = []
    recorder.addEventListener('dataavailable', event => parts.push(event.data))
    recorder.start()
    for (let frame = 0; frame < 30; frame++) {
      // The colour alternates because a captured canvas yields new frames when it is drawn on.
      // Both shades count as red in `shown`, whichever frame becomes the thumbnail.
      pen.fillStyle = frame % 2 ? 'red' : 'crimson'
      pen.fillRect(0, 0, 320, 180)
      await new Promise(resolve => setTimeout(resolve, 50))
    }
    // The listener is set before `stop` is called. The last data arrives before the stop event, so
    // the parts are complete after the wait.
    const stopped = new Promise(resolve => recorder.addEventListener('stop', resolve))
    recorder.stop()
    await stopped
    // Turned into a plain array of numbers, which can be passed from the page to the test.
    return [...new Uint8Array(await new Blob(parts).arrayBuffer())]
  })
  const file = { name: 'a.webm', mimeType: 'video/webm', buffer: Buffer.from(video) }
  const { answer } = await choose(page, 'chooseVideo', {}, [file])
  const { thumbTempFilePath, ...rest } = answer as { thumbTempFilePath: string }
  expect(rest).toMatchObject({ tempFilePath: expect.stringMatching(/\.webm$/), size: video.length })
  expect(await shown(page, thumbTempFilePath)).toMatchObject({ width: 320, height: 180, top: true })
  // With a limit of zero, a clip of any length is too long.
  expect((await choose(page, 'chooseVideo', { maxDuration: 0 }, [file])).answer).toEqual({ errMsg: '视频不能超过0秒' })

  // Many recorders don't write down how long it was.
  await page.evaluate(() => Object.defineProperty(HTMLMediaElement.prototype, 'duration', { value: Infinity }))
  // An infinite length would exceed any limit, so it has to count as unknown: the video is
  // accepted and reports 0. This comes last because the changed property stays for the life of the
  // page.
  expect((await choose(page, 'chooseVideo', {}, [file])).answer).toMatchObject({ duration: 0, width: 320 })
})

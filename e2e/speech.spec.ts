import { mkdtempSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import type { Context } from '../host/core/context'
import { findChromium } from '../scripts/chromium.mjs'
import { button, expect, finger, startWith, test } from './fixtures'

/** What the microphone hears: a tone, as a browser takes it from a WAV file. */
const TONE = 400
function tone() {
  const rate = 48_000
  const wav = Buffer.alloc(44 + rate * 2)
  wav.write('RIFF\0\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0', 'latin1')
  wav.writeUInt32LE(wav.length - 8, 4)
  wav.writeUInt32LE(rate, 24)
  wav.writeUInt32LE(rate * 2, 28)
  wav.write('\x02\0\x10\0data', 32, 'latin1')
  wav.writeUInt32LE(rate * 2, 40)
  for (let at = 0; at < rate; at++)
    wav.writeInt16LE(Math.round(9000 * Math.sin((at / rate) * TONE * 2 * Math.PI)), 44 + at * 2)
  const file = join(mkdtempSync(join(tmpdir(), 'tabiro-')), 'tone.wav')
  writeFileSync(file, wav)
  return file
}

/** The pitch of each sound that was sent, at 16 000 samples a second. */
let heard: number[]
async function recognize(_: unknown, { files: [file] }: Context) {
  const sound = await readFile(file!.path)
  const samples = Array.from({ length: sound.length / 2 }, (_, at) => sound.readInt16LE(at * 2))
  const waves = samples.filter((sample, at) => sample >= 0 && samples[at - 1]! < 0).length
  heard.push(waves / (samples.length / 16_000))
  return { result: ' 布丁今天没吃饭 ' }
}

test.use({
  household: true,
  hostOptions: {
    more: { contract: {}, handlers: { '/asr/recognize': recognize } },
    async *model() {
      yield '喵'
    },
  },
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-audio-capture=${tone()}`,
    ],
  },
})
test.beforeEach(async ({ page, host }) => {
  heard = []
  await startWith(page, { userid: host.signUp() })
  await button(page, 'zor').tap()
  await page.getByText('我是zor').waitFor()
})
const mine = (page: Page) => page.locator('.mine .bubble')

test('what is said while the field is held is sent; moved up, it is not', async ({ page }) => {
  const talking = await finger(page, page.locator('label', { hasText: '发送消息或者按住说话' }))
  await page.getByText('松开发送').waitFor()
  await page.waitForTimeout(800)
  await talking.move(0, -70)
  await page.getByText('松开手指，取消发送').waitFor()
  await talking.move(0, -20)
  await page.getByText('松开发送').waitFor()
  await talking.lift()
  await expect(mine(page)).toHaveText('布丁今天没吃饭')
  expect(heard[0]).toBeGreaterThan(TONE * 0.9)
  expect(heard[0]).toBeLessThan(TONE * 1.1)

  await button(page, '说话').tap()
  const regretting = await finger(page, page.getByText('按住说话', { exact: true }))
  await page.getByText('松开发送').waitFor()
  await regretting.move(0, -70)
  await page.getByText('松开手指，取消发送').waitFor()
  await regretting.lift()
  await page.getByText('按住说话', { exact: true }).waitFor()
  expect(heard).toHaveLength(1)
  await expect(mine(page)).toHaveCount(1)
})

test('what is said in the chat goes there, also when another mode is on by the time it is understood', async ({
  page,
  host,
}) => {
  const understood = host.faults.hold('/asr/recognize')
  await button(page, '说话').tap()
  const talking = await finger(page, page.getByText('按住说话', { exact: true }))
  await page.getByText('松开发送').waitFor()
  await page.waitForTimeout(300)
  await talking.lift()
  await page.getByText('识别中...').waitFor()
  await button(page, '全能管家').tap()
  await page.getByRole('menuitemradio', { name: /记账管理/ }).tap()
  const sent = page.waitForRequest(/doctor_cat_stream_qa|parse_text2ledger/)
  understood()
  expect((await sent).url()).toContain('doctor_cat_stream_qa')
  await expect(mine(page)).toHaveCount(0)
  await button(page, 'zar').tap()
  await expect(mine(page)).toHaveText('布丁今天没吃饭')
})

test('let go before the microphone was allowed, it stays off; a refusal is read', async ({ page }) => {
  await page.evaluate(() => {
    const { mediaDevices } = navigator
    const ask = mediaDevices.getUserMedia.bind(mediaDevices)
    const asked = Object.assign(window, { allow: () => {}, states: (): string[] => [] })
    mediaDevices.getUserMedia = async what => {
      await new Promise<void>(resolve => (asked.allow = resolve))
      const stream = await ask(what)
      asked.states = () => stream.getTracks().map(track => track.readyState)
      return stream
    }
  })
  await button(page, '说话').tap()
  const bar = page.getByText('按住说话', { exact: true })
  await (await finger(page, bar)).lift()
  await page.evaluate('allow()')
  await expect.poll(() => page.evaluate('states()')).toEqual(['ended'])

  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await (await finger(page, bar)).lift()
  await expect(page.getByText('没有麦克风权限')).toBeVisible()
  expect(heard).toEqual([])
})

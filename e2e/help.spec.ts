import { truncate, writeFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { button, expect, says, startWith, test } from './fixtures'

const FEEDBACK = '/package_accounting/pages/vuzurezo/feedback'
const TICKETS = '/package_accounting/pages/vuzurezo/tickets'
const picture = 'app/public/static/images/cat_happy.png'

async function choose(page: Page, name: string, files: Parameters<Page['setInputFiles']>[1], kind?: string) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, name).tap()
  if (kind) await button(page, kind).tap()
  await (await chooser).setFiles(files)
}
const text = (page: Page) => page.getByPlaceholder(/请详细描述/)

test('pictures go with a feedback and open from its ticket, which can be deleted', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(FEEDBACK)
  await text(page).fill(' 日期叠在一起 ')
  await choose(page, '添加附件', [picture, picture], '图片')
  await choose(page, '添加图片', picture)
  await expect(page.getByText('3/9')).toBeVisible()
  host.faults.add({ path: '/voveruzore_cat/assistant/feedback', answer: { status: 500, body: '' }, times: 1 })
  await expect(page.getByText('上传中')).toHaveCount(0)
  await button(page, '提交反馈').tap()
  await says(page, '提交失败，请重试')
  await button(page, '提交反馈').dblclick()
  await says(page, '反馈提交成功')

  await page.goto(TICKETS)
  await expect(page.getByRole('article')).toHaveCount(1)
  await button(page, '查看第2张图片').tap()
  await expect(page.locator('.picture-viewer')).toBeVisible()
  await button(page, '关闭').tap()
  await expect(page.locator('.picture-viewer')).toHaveCount(0)
  await button(page, /^反馈 /).tap({ position: { x: 40, y: 60 } })
  await expect(page.getByText('图片（3张）')).toBeVisible()
  await button(page, '删除反馈').tap()
  await button(page, '删除').last().tap()
  await expect(page.getByText('暂无反馈记录')).toBeVisible()
})

test('a large video goes in parts; whoever leaves in the middle leaves nothing behind', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  const film = { name: 'cat.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(3 * 1024 * 1024, 7) }
  film.buffer.write('\0\0\0\x18ftypmp42')
  await page.goto(FEEDBACK)
  await text(page).fill('跳来跳去')
  host.faults.add({ path: '/upload/upload_video/init', delay: 1000, times: 1 })
  await choose(page, '添加附件', film, '视频')
  await expect(page.getByText('上传中 5%')).toBeVisible()
  await button(page, '返回').tap()
  await expect(text(page)).toBeHidden()
  await page.goto(FEEDBACK)
  await expect(text(page)).toHaveValue('')

  await text(page).fill('跳来跳去')
  await choose(page, '添加附件', film, '视频')
  await expect(page.getByText('1/3')).toBeVisible()
  await expect(page.getByText('上传中')).toHaveCount(0)
  await button(page, '提交反馈').tap()
  await says(page, '反馈提交成功')
  await page.goto(TICKETS)
  await expect(page.getByRole('article')).toHaveCount(1)
  await button(page, '播放第1个视频').tap()
  const url = await page.locator('video').getAttribute('src')
  const kept = await fetch(url!)
  expect(Buffer.from(await kept.arrayBuffer()).equals(film.buffer)).toBe(true)
})

test('what can’t be sent says why, at once where that can be seen', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(FEEDBACK)
  const film = (bytes: Buffer) => ({ name: 'cat.mp4', mimeType: 'video/mp4', buffer: bytes })
  const large = test.info().outputPath('cat.mp4')
  await writeFile(large, '')
  await truncate(large, 31 * 1024 * 1024)
  await choose(page, '添加附件', large, '视频')
  await says(page, '视频不能超过 30MB')
  await choose(page, '添加附件', { ...film(Buffer.from('no picture')), name: 'a.heic', mimeType: 'image/heic' }, '图片')
  await says(page, '图片无法读取，请换一张 JPG 或 PNG 图片')
  await choose(page, '添加附件', film(Buffer.from('no film at all')), '视频')
  await expect(page.getByText('只支持上传 MP4、MOV、3GP 或 WebM 视频')).toBeVisible()
})

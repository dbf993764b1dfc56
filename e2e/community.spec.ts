import type { Page } from '@playwright/test'
import { button, expect, says, startWith, stored, test } from './fixtures'

const at = '/package_discover/pages/discover'
const picture = 'app/public/static/images/cat_happy.png'
const card = (page: Page, words: string) => page.getByRole('article').filter({ hasText: words })

test.use({ household: true })

test('who publishes in a hurry, on a bad line, publishes once; others find it, and are told apart', async ({
  page,
  host,
}) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/feed-publish`)
  await page.getByLabel('标题').fill('雪地里的脚印')
  await page.getByLabel('正文').fill('一共四只脚，五个梅花🐾 #雪天')
  await button(page, '发布').tap()
  await says(page, '请至少添加一张图片')
  const choose = async (count: number) => {
    const chooser = page.waitForEvent('filechooser')
    await button(page, '添加图片').tap()
    await (await chooser).setFiles(Array.from({ length: count }, () => picture))
  }
  await choose(2)
  await expect(page.locator('.tile.success')).toHaveCount(2)
  host.faults.add({ path: '/community/push_feed', loseAnswer: true, times: 1 })
  // Those that were chosen last are still being looked at.
  await choose(5)
  await button(page, '发布').dblclick()
  await expect(page.getByRole('heading', { name: '动态详情' })).toBeVisible({ timeout: 15_000 })
  await expect(button(page, /^查看第\d张图片/)).toHaveCount(7)
  await expect(button(page, '管理')).toBeVisible()

  // Somebody else looks for it, on a host that says no to the first like.
  // Signing out would have taken the first one's name away.
  await startWith(page, { userid: host.signUp('13900139000'), community_unique_random_id: '' })
  await page.goto(`${at}/feed`)
  await button(page, '搜索').tap()
  await page.getByRole('searchbox').fill('雪天')
  await page.getByRole('searchbox').press('Enter')
  await expect(page.getByRole('article')).toHaveCount(1)
  host.faults.add({
    path: '/community/feed_like',
    answer: { body: { code: 400, status: 'FAILED', msg: '稍后再试' } },
    times: 1,
  })
  const like = card(page, '雪地里的脚印').getByRole('button', { name: /^赞/ })
  await like.tap()
  await says(page, '稍后再试')
  await expect(like).toHaveText('赞 0')
  await like.tap()
  await expect(like).toHaveText('赞 1')

  // What was done on one page is so on the other, without asking anew.
  await card(page, '雪地里的脚印').locator('.open').tap()
  await expect(button(page, '已赞 1')).toBeVisible()
  await button(page, '关注').last().tap()
  await page.getByLabel('评论').fill('第五个是谁的？')
  host.faults.add({ path: '/community/feed_comment', loseAnswer: true, times: 1 })
  await button(page, '发送').dblclick()
  await expect(page.getByText('第五个是谁的？')).toHaveCount(1)
  await button(page, '回复').tap()
  await page.getByLabel(/^回复 @/).fill('我猜是尾巴')
  await button(page, '发送').tap()
  // Whoever goes on writing doesn't have to touch the field again.
  await expect(page.getByLabel('评论')).toBeFocused()
  await expect(page.getByText('我猜是尾巴')).toBeVisible()
  await page.reload()
  await expect(button(page, '已赞 1')).toBeVisible()
  await expect(button(page, '已关注')).toBeVisible()
  await expect(page.getByText('评 1', { exact: true })).toBeVisible()
})

test('a post keeps its words and the look of its cover when the app is closed; whoever leaves it is asked first', async ({
  page,
  host,
}) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/feed-publish`)
  await page.getByRole('tab', { name: '文字封面' }).tap()
  await page.getByLabel('标题').fill('雪地里的脚印')
  await page.getByRole('radio', { name: '海蓝' }).tap()
  await page.reload()
  await expect(page.getByRole('radio', { name: '海蓝' })).toBeChecked()
  await expect(page.getByLabel('标题')).toHaveValue('雪地里的脚印')
  await button(page, '返回').tap()
  await expect(page.getByText('动态还没有发布，确定要离开吗？')).toBeVisible()
  await button(page, '确定').tap()
  await expect(page.getByLabel('标题')).toBeHidden()
})

test('a message that fails after its talk was closed stands there again', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/message`)
  const said = page.getByPlaceholder('发消息…')
  await button(page, /^花卷/).tap()
  await said.fill('带上小鱼干')
  host.faults.add({ path: '/community/send_dm', delay: 500, answer: { status: 500, body: {} }, times: 1 })
  await button(page, '发送').tap()
  await expect(page.locator('.talk').getByText('带上小鱼干')).toBeVisible()
  await page.goBack()
  await says(page, '私信没能保存，重新打开即可继续')
  await button(page, /^花卷/).tap()
  await expect(said).toHaveValue('带上小鱼干')
  await button(page, '发送').tap()
  await expect(said).toHaveValue('')
  await expect(page.locator('.talk').getByText('带上小鱼干')).toHaveCount(1)
})

test('the next message is one of its own, whatever becomes of the one before', async ({ page, host }) => {
  const path = '/community/send_dm'
  const events =
    "SELECT payload ->> 'text' AS text FROM community_event WHERE type = 'new_dm' AND account_id <> actor_id"
  const before = host.db.all(events).length
  const sent = () =>
    host.db
      .all<{ text: string }>(events)
      .map(({ text }) => text)
      .slice(before)
  await startWith(page, { userid: host.signUp() })
  const open = async (page: Page) => {
    await page.goto(`${at}/message`)
    await button(page, /^花卷/).tap()
    return page.getByPlaceholder('发消息…')
  }
  const said = await open(page)
  const send = (page: Page) => button(page, '发送').tap()

  // The first has arrived, but nobody knows.
  host.faults.add({ path, loseAnswer: true })
  await said.fill('在吗')
  await send(page)
  await expect(button(page, '发送')).toBeDisabled()
  await expect(button(page, '发送')).toBeEnabled({ timeout: 20_000 })
  host.faults.clear()
  await said.fill('周六见')
  await send(page)
  await expect(said).toHaveValue('')
  expect(sent()).toEqual(['在吗', '周六见'])

  // The app is closed while one is sent and the next is typed. At its next start there is no line yet.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '选图').tap()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
  await said.fill('它俩')
  host.faults.add({ path, answer: { status: 502, body: '' } })
  const begun = page.waitForRequest(`**${path}`)
  await send(page)
  await begun
  await said.pressSequentially('带猫条')
  await expect.poll(() => stored(page)).toContain('"带猫条"')
  await page.close()
  const next = await page.context().newPage()
  await next.goto('/')
  await says(next, '私信没能保存')
  host.faults.clear()
  await next.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(sent).toEqual(['在吗', '周六见', '它俩'])
  const field = await open(next)
  await expect(field).toHaveValue('带猫条')
  await expect(next.getByAltText('要发送的图片')).toHaveCount(0)

  // Refused, it is one with what was typed since.
  let answer = () => {}
  const until = new Promise<void>(resolve => (answer = resolve))
  host.faults.add({ path, times: 1, until, answer: { body: { code: 400, msg: '太快了' } } })
  await send(next)
  await field.pressSequentially('吗')
  answer()
  await says(next, '太快了')
  await expect(field).toHaveValue('带猫条吗')
  await send(next)
  await expect(field).toHaveValue('')
  expect(sent()).toEqual(['在吗', '周六见', '它俩', '带猫条吗'])
})

test('a link can’t give a stranger a friend’s name, nor a friend another one', async ({ page, host }) => {
  const idOf = (nickname: string) =>
    host.db.get<{ id: string }>('SELECT unique_random_id AS id FROM account WHERE nickname = ?', nickname)!.id
  host.signUp('13600136000')
  host.db.run("UPDATE account SET nickname = '路人' WHERE phonenumber = '13600136000'")
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/message`)
  await expect(button(page, /^花卷/)).toBeVisible()
  for (const [name, called] of [
    ['路人', '花卷'],
    ['花卷', '客服'],
  ] as const) {
    await page.goto(`${at}/chat?target_unique_id=${idOf(name)}&nickname=${called}`)
    await expect(page.getByRole('heading', { name, exact: true })).toBeVisible()
    await page.goto(`${at}/user-relation?unique_id=${idOf(name)}&nickname=${called}`)
    await expect(page.getByRole('heading', { name: `${name}的关注`, exact: true })).toBeVisible()
  }
  await page.goto(`${at}/message`)
  await expect(button(page, /^花卷/)).toHaveCount(1)
  await expect(button(page, /^客服/)).toHaveCount(0)
})

test('a film never goes with the cover of the one before; private, it is its author’s alone', async ({
  page,
  host,
}) => {
  const film = { name: 'cat.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(2_500_000, 7) }
  film.buffer.write('\0\0\0\x18ftypmp42')
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/feed-publish`)
  const choose = async (name: string, file: Parameters<Page['setInputFiles']>[1]) => {
    const chooser = page.waitForEvent('filechooser')
    await button(page, name).tap()
    await (await chooser).setFiles(file)
  }
  await page.getByRole('tab', { name: '视频' }).tap()
  await choose('点击选择视频', film)
  await says(page, '未获取到封面，请手动选封面')
  await choose('换封面', picture)
  await expect(page.locator('video')).toHaveAttribute('poster', /^blob:/)
  await choose('更换视频', film)
  await page.getByLabel('标题').fill('追尾巴')
  await page.getByLabel('正文').fill('第三圈追上了')
  await button(page, '可见性').tap()
  await button(page, '发布').tap()
  await says(page, '请选择视频封面')
  await choose('换封面', picture)
  await button(page, '发布').tap()
  await expect(page.getByRole('heading', { name: '动态详情' })).toBeVisible({ timeout: 15_000 })
  const url = await page.locator('video').getAttribute('src')
  expect((await (await fetch(url!)).arrayBuffer()).byteLength).toBe(film.buffer.length)

  await button(page, '管理').tap()
  await expect(button(page, '权限设置')).toContainText('私密')
  await button(page, '置顶').tap()
  await says(page, '已置顶')
  await page.locator('.who button').tap()
  await expect(page.getByRole('article').first()).toContainText('追尾巴')
  await page.goto(`${at}/feed`)
  await expect(card(page, '下雪了')).toBeVisible()
  await expect(card(page, '追尾巴')).toHaveCount(0)
})

import { button, expect, says, startWith, test } from './fixtures'

const at = '/package_discover/pages/discover'

test.use({ household: true })

test('whoever signs up for an activity is signed up, once, and finds it again without a network; others lead on', async ({
  page,
  host,
}) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto(`${at}/activity-list`)
  await button(page, /旧毛线找新主人/).tap()
  await expect(button(page, '名额已满')).toBeDisabled()
  await page.goBack()
  await button(page, /^新年第一拍/).tap()
  host.faults.add({ path: '/activity/sign_up_activity', loseAnswer: true, times: 1 })
  await button(page, '立即报名').dblclick()
  await says(page, '报名成功')
  await expect(page.getByText('327 / 500')).toBeVisible()
  await page.reload()
  await expect(button(page, '已报名')).toBeDisabled()

  host.faults.add({ path: '/activity/get_activity_details', answer: { status: 502, body: {} }, times: 9 })
  await page.reload()
  await expect(page.getByRole('heading', { name: /新年第一拍/ })).toBeVisible()

  // One with a page of its own leads there.
  await page.goto(`${at}/index`)
  await button(page, /冬天怎么让猫多喝水/).tap()
  await expect(page.frameLocator('iframe').getByRole('heading', { name: '离饭碗远一点' })).toBeVisible()

  // One that is on in the app leads there, too.
  await page.goto(`${at}/activity-list`)
  await button(page, /过完节，称一称/).tap()
  await button(page, '参与活动').tap()
  await expect(button(page, '记录体重')).toBeVisible()
})

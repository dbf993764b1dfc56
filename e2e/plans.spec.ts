/*
 * Follows health plans from the form to the overview and through failures of the host. Accounts
 * and diary entries are made directly on the host, and the page then shows what it makes of them.
 * Faults are added for one path at a time and cleared before the retry.
 */
import { button, expect, says, signUp, signUpWithCats, startWith, test } from './fixtures'

test('a plan is made, filled by the diary, and asks before it goes', async ({ page, host }) => {
  const { userid, petids } = await signUpWithCats(host, '布丁')
  // Records one meal for the first cat. `host.now` is in milliseconds, while the record wants
  // seconds as a string.
  const eat = (name: string) =>
    host.post(
      '/daily_data/single_eat_and_drink',
      {
        petid: petids[0]!,
        input_type: 'eat',
        msg_json: ['主食', name, ['鸡肉'], '适中', '', -1, '', ''],
        record_ts: String(Math.floor(host.now / 1000)),
      },
      userid,
    )
  // Eaten before the plan exists, which lets the plan's dialog offer 罐头 by name.
  await eat('罐头')
  const open = (name: string) => page.goto(`/package_vip/${name}/${name}`)
  await startWith(page, { userid })
  await open('health-care')
  await expect(page.getByText('还没有计划')).toBeVisible()

  await open('health-plan')
  await page.getByLabel('计划名').fill('冬天多吃罐头')
  await button(page, '吃吃喝喝计划 添加').tap()
  await page.getByRole('dialog').getByText('罐头', { exact: true }).tap()
  await button(page, '确认').tap()
  await page.getByRole('dialog').getByRole('textbox').fill('4')
  await button(page, '确认').tap()
  await expect(button(page, '罐头 4')).toBeVisible()
  for (const label of ['计划开始时间', '计划结束时间']) {
    await button(page, label).tap()
    await button(page, '确认').tap()
  }
  await button(page, '创建').tap()
  await says(page, '创建成功')
  // The second meal of the four planned. With the one from before, two of four give the 50%
  // expected below.
  await eat('罐头')
  await button(page, '计算').tap()
  await says(page, '计算成功')

  await open('health-care')
  await expect(page.getByText('冬天多吃罐头')).toBeVisible()
  await expect(page.getByText('50%')).toBeVisible()

  await open('health-plan')
  await button(page, '冬天多吃罐头').tap()
  await button(page, '删除').tap()
  // Cancelling must leave the plan in place, so the deletion is asked for twice and confirmed the
  // second time.
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await expect(button(page, '冬天多吃罐头')).toBeVisible()
  await button(page, '删除').tap()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).tap()
  await says(page, '删除成功')
  await expect(button(page, '冬天多吃罐头')).toBeHidden()
})

test('plans that didn’t come aren’t taken for none, and one that hasn’t come yet isn’t written over', async ({
  page,
  host,
}) => {
  const { userid, petids } = await signUpWithCats(host, '布丁')
  const amounts = { eat_big_things_plan: {}, eat_meat_plan: {}, cat_supplements_plan: {}, playplay_plan: {} }
  const rest = { neiqu_quchong_plan: 0, waiqu_quchong_plan: 0, plan_startdate: '20260101', plan_enddate: '20261231' }
  for (const plan_name of ['春天', '夏天'])
    await host.post('/health_diy_plan/diy_plan_creation', { petid: petids[0]!, plan_name, ...amounts, ...rest }, userid)
  await startWith(page, { userid })
  // The list of plans fails, not the plans themselves: two exist, and the page must not look as if
  // there were none.
  host.faults.add({ path: '/health_diy_plan/get_all_diy_plan_id', answer: { status: 500, body: '' } })
  await page.goto('/package_vip/health-plan/health-plan')
  const name = page.getByLabel('计划名')
  await expect(page.getByText('服务器错误')).toBeVisible()
  // An empty form here would invite someone to make a plan anew, so it stays away until the list
  // has come.
  await expect(name).toBeHidden()
  host.faults.clear()
  await button(page, '重试').tap()
  await button(page, '春天').tap()
  await expect(name).toHaveValue('春天')

  // The list is there now, and just the content of a single plan fails.
  host.faults.add({ path: '/health_diy_plan/get_diy_plan_msg', answer: { status: 500, body: '' } })
  await button(page, '夏天').tap()
  await expect(page.getByText('获取信息失败，请重试')).toBeVisible()
  // The form last held 春天. An update now could write those values over 夏天, so the button stays
  // disabled until 夏天 itself has loaded.
  await expect(button(page, '更新')).toBeDisabled()
  host.faults.clear()
  await button(page, '获取').tap()
  await expect(name).toHaveValue('夏天')
  await expect(button(page, '更新')).toBeEnabled()
})

test('a plan outlasts the session that ended while it was written', async ({ page, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid, im_user_phone_number: '13800138000' })
  const at = '/package_vip/health-plan/health-plan'
  await page.goto(at)
  for (const label of ['计划开始时间', '计划结束时间']) {
    await button(page, label).tap()
    await button(page, '确认').tap()
  }
  await page.getByLabel('计划名').fill('减重')
  // The session ends after the form is filled and before it is sent, so what was typed is all that
  // could be lost.
  host.expire(userid)
  await button(page, '创建').tap()
  await signUp(page, host)
  // A full load drops whatever the page held in memory, so the name has to come back from
  // somewhere more lasting.
  await page.goto(at)
  await expect(page.getByLabel('计划名')).toHaveValue('减重')
})

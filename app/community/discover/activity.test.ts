/*
 * Checks how rows become activities with a status and a button text, and how a detail falls back
 * on the cached row.
 */
import { expect, test } from 'vitest'
import { mapActivityDetailResponse, mapActivityItem, signUpState } from './activity'

/**
 * In whole seconds; the rows lie a minute to either side, so a slow run doesn't change their
 * status.
 */
const now = Math.floor(Date.now() / 1000)
/**
 * The blanks around the id show that it is trimmed.
 */
const row = { adv_id: ' 7 ', activity_type: '报名活动', activity_datas: { activity_title: '领养日' } }

test.each([
  ['open, in seconds', { start_ts: now - 60, end_ts: now + 60 }, '报名中', '立即报名'],
  ['over, in milliseconds', { end_ts: (now - 60) * 1000 }, '已结束', '报名已截止'],
  ['still to come', { start_ts: now + 60 }, '未开始', '尚未开始'],
  ['full', { limit_user: 2, sign_up_user: 2 }, '报名中', '名额已满'],
  ['over, for whoever signed up', { end_ts: now - 60, is_signed_up: 1 }, '已结束', '已报名'],
])('%s', (_, fields, status, text) => {
  const activity = mapActivityItem({ ...row, ...fields } as object)!
  expect([activity.advId, activity.statusLabel, signUpState(activity).text]).toEqual(['7', status, text])
})

test('a detail that lacks what the list knew is filled up from there', () => {
  const cached = { raw: row }
  // This reply has an id but no title, so the title comes from the cached row, while the sign-up
  // flag is still the reply's.
  expect(mapActivityDetailResponse({ activity: { adv_id: '7' }, is_signed_up: 1 }, cached)).toMatchObject({
    title: '领养日',
    isSignedUp: true,
  })
  expect(mapActivityDetailResponse(undefined, cached)).toMatchObject({ title: '领养日', isSignedUp: false })
  // No id in the reply and nothing cached, so there is no activity.
  expect(mapActivityDetailResponse({})).toBeUndefined()
})

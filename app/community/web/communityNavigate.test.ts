import { expect, test } from 'vitest'
import { globalData } from '../../core/requests/globalData'
import { switchAccount } from '../../core/session/session'
import { openPendingPage } from '../../core/start/pendingPage'
import { openPages, reLaunch, startPages } from '../../platform/pages'
import { useTestApp } from '../../testing'
import { buildCommunityWebviewUrl } from './communityAddress'
import { keepSharedFeed, openPendingFeed, routeFeedDeepLink } from './communityNavigate'

const app = useTestApp()
const component = async () => ({ default: {} })
const paths = ['/pages/tabbar-container/tabbar-container', '/package_discover/pages/discover/feed-detail']

test('a shared feed waits for a sign-in, and opens once', async () => {
  const credential = app.host.signUp()
  await startPages(paths.map(path => ({ path, title: '', colours: 'white', load: component })))
  switchAccount()
  keepSharedFeed({ path: '/s/feed', query: { feed_id: ' 7 ' } })
  await openPendingFeed()
  expect(openPages.value).toHaveLength(1)
  switchAccount(credential)
  await openPendingFeed()
  await openPendingFeed()
  expect(openPages.value.map(({ query }) => query)).toEqual([{}, { feed_id: '7' }])
})

test('a feed of which two ways tell at once lies over what was open, and survives a session that is over', async () => {
  const home = () => reLaunch(paths[0]!)
  const feeds = () => openPages.value.map(({ query }) => query.feed_id)
  await home()
  await Promise.all(['wechat-open-tag', 'sharetrace-wakeup'].map(source => routeFeedDeepLink('8', { source })))
  expect(feeds()).toEqual([undefined, '8'])
  switchAccount()
  await home()
  switchAccount(app.host.signUp())
  await openPendingPage()
  expect(feeds()).toEqual([undefined, '8'])
})

test('a code opens the community once, in a session of its own', async () => {
  globalData.host_http = 'http://host:5180/'
  expect(buildCommunityWebviewUrl('a b', { feedId: '7' })).toBe(
    'http://host:5181/#/pages/sso/tabiro_feed?token_code=a%20b&feed_open=7',
  )
  const userid = app.host.signUp()
  const { token_code } = await app.host.post('/account_sys/get_token_code', { code_type: 'comm_h5' }, userid)
  const { token, phonenumber } = await app.host.post('/account_sys/open_by_token_code', { token_code })
  expect([token === userid, phonenumber]).toEqual([false, '13800138000'])
  expect(await app.host.post('/account_sys/open_by_token_code', { token_code })).toMatchObject({ code: 400 })
})

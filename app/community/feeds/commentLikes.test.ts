import { expect, test } from 'vitest'
import { signIn } from '../../core/session/accounts'
import { useTestApp } from '../../testing'
import { fetchUserUniqueId } from '../communityApi'
import { isCommentLiked, turnCommentLike } from './commentLikes'

const app = useTestApp()

test('a like that arrives when somebody else is signed in isn’t kept as theirs', async () => {
  let arrive = () => {}
  const until = new Promise<void>(resolve => (arrive = resolve))
  const answer = { body: { code: 200, status: 'SUCCESS' } }
  app.host.faults.add({ path: '/community/feed_comment_like', until, answer })
  await fetchUserUniqueId()
  const liking = turnCommentLike('1', '2', true)
  await new Promise(resolve => setTimeout(resolve))
  signIn(app.host.signUp('13900139000'), '13900139000')
  await fetchUserUniqueId()
  arrive()
  await liking
  expect(isCommentLiked('2')).toBe(false)
})

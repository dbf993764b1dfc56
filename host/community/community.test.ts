/*
 * Runs the community's paths against a host of its own for each test, with people signed up
 * afresh. Requests go through host.post with a person's token, as the app would send them, and
 * answers are checked by their code, their message or what they list. Where an answer doesn't show
 * enough, the tests read the tables directly: heard for the events, texts for the words that were
 * stored.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { accountOf } from '../account/accounts'
import { testHost, type TestHost } from '../testing'

let host: TestHost
// void keeps the hook from returning the host, as Vitest takes a function returned from beforeEach
// for a teardown.
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

/**
 * Signs up first, then looks up the id by which others know the account. me is spread into bodies
 * that have to name their sender, who must be the owner of the token.
 */
function person(phonenumber: string) {
  const token = host.signUp(phonenumber)
  const { unique_random_id: id } = accountOf(host.db, host.now, phonenumber)
  return { token, id, me: { user_unique_id: id } }
}
type Someone = ReturnType<typeof person>

/**
 * A path that push_feed accepts, in contrast to the addresses that are turned down further below.
 */
const picture = `photos/${'0'.repeat(32)}.gif`
/**
 * more comes after the defaults and can replace them, or add entry_id and revision.
 * author_unique_id is set last, so a feed is published in the name of the token's owner whatever
 * more holds.
 */
async function publish({ token, id }: Someone, title: string, more = {}) {
  const feed = { title, text: title, tags: [], pic_url_list: [picture], visibility_type: '公开可见' as const, ...more }
  const { feed_id } = await host.post('/community/push_feed', { ...feed, author_unique_id: id }, token)
  return feed_id
}
/**
 * The types of all events, whoever they are for, in the order in which they were first told.
 */
const heard = () =>
  host.db.all<{ type: string }>('SELECT type FROM community_event ORDER BY id').map(({ type }) => type)

test('what is private is nobody else’s: not to be seen, liked, said anything to or found', async () => {
  const [anna, ben] = [person('13800138000'), person('13900139000')]
  const feed_id = await publish(anna, '秘密基地', { visibility_type: '私密' })
  await host.post('/community/feed_comment', { feed_id, comment_text: '只有我', ...anna.me }, anna.token)
  const { comments } = await host.post('/community/get_feed_msgs', { feed_id }, anna.token)
  const comment_id = comments[0]!.comment_id

  // Reading the comments isn't refused: to Ben the page looks like that of a feed without any.
  expect(await host.post('/community/get_feed_msgs', { feed_id }, ben.token)).toMatchObject({ code: 200, comments: [] })
  // All of these come to expectFeed before they do anything. Deleting is among them, and gives 404
  // rather than 403, because 403 would tell Ben that the feed exists.
  const refusals = await Promise.all([
    host.post('/community/feed_like', { feed_id, ...ben.me }, ben.token),
    host.post('/community/feed_collect', { feed_id, ...ben.me }, ben.token),
    host.post('/community/feed_comment', { feed_id, comment_text: '在吗', ...ben.me }, ben.token),
    host.post('/community/feed_report', { feed_id, comment_text: '其他', ...ben.me }, ben.token),
    host.post('/community/get_feed_comment_resps', { feed_id, comment_id }, ben.token),
    host.post('/community/feed_comment_like', { feed_id, comment_id, ...ben.me }, ben.token),
    host.post('/community/del_feed', { feed_id }, ben.token),
  ])
  expect(refusals.map(({ code }) => code)).toEqual(refusals.map(() => 404))
  // Ben's lists must leave the feed out even where he searches for a word of its title or asks for
  // Anna's own page.
  const lists = await Promise.all([
    host.post('/community/get_feed_public_page', { unique_id: ben.id }, ben.token),
    host.post('/community/get_feed_public_page_cond', { search_text: '秘密' }, ben.token),
    host.post('/community/get_feed_user_common', { unique_id: anna.id }, ben.token),
  ])
  expect(lists.map(({ feed_list }) => feed_list)).toEqual([[], [], []])
  // In the name of another nobody does anything, not even to their own.
  const open = await publish(ben, '阳台')
  expect((await host.post('/community/feed_like', { feed_id: open, ...anna.me }, ben.token)).code).toBe(403)
})

test('pinned ones come first, page by page, and each feed once', async () => {
  const anna = person('13800138000')
  const ids = []
  // One after the other, so that the ids rise with the index and the order expected below is
  // certain. 25 are more than fit on one page.
  for (let number = 0; number < 25; number++) ids.push(await publish(anna, `第${number}只`))
  for (const feed_id of [ids[3]!, ids[8]!])
    await host.post('/community/user_set_top_feed', { feed_id, action: 1 }, anna.token)
  const list = (next_token?: string) =>
    host.post('/community/get_feed_user_common', { unique_id: anna.id, next_token }, anna.token)
  const first = await list('')
  const second = await list(first.next_token)
  // Joined without removing doubles, so a feed that came on both pages, or on neither, would show.
  const shown = [...first.feed_list, ...second.feed_list].map(({ feed_id }) => feed_id)
  const rest = ids.filter((_, index) => index !== 3 && index !== 8).reverse()
  // The eighth stands before the third although both are pinned: among pinned ones the newer feed
  // wins. The rest follow from the newest down.
  expect(shown).toEqual([ids[8], ids[3], ...rest])
  expect([first.has_next, second.has_next]).toEqual([1, 0])
})

test('the author hears of each like once, of each comment, and never of their own', async () => {
  const [anna, ben] = [person('13800138000'), person('13900139000')]
  const feed_id = await publish(anna, '晒太阳')
  // Anna acts on her own feed first, which tells nobody. Ben's first round gives a like, a comment
  // and a follow. In his second the like is known already and the follow is there, so just the new
  // comment is told: four events in all.
  for (const { token, me, id } of [anna, ben, ben]) {
    await host.post('/community/feed_like', { feed_id, ...me }, token)
    await host.post('/community/del_feed_like', { feed_id }, token)
    await host.post('/community/feed_like', { feed_id, ...me }, token)
    await host.post('/community/feed_comment', { feed_id, comment_text: '真好', ...me }, token)
    await host.post('/community/user_follow', { unique_id: id, follow_unique_id: anna.id }, token)
  }
  expect(heard()).toEqual(['new_feed_like', 'new_feed_comment', 'new_follow_user', 'new_feed_comment'])
  const { feed_msg } = await host.post('/community/get_feed_msgs', { feed_id }, ben.token)
  // Three comments are Anna's one and Ben's two. The likes are two because each of them counts
  // once, however often it was taken back and given again.
  expect(feed_msg).toMatchObject({ like_count: 2, is_like: 1, is_follow: 1, comment_count: 3 })
  const again = await host.post('/community/user_follow', { unique_id: ben.id, follow_unique_id: anna.id }, ben.token)
  expect(again.code).toBe(71012)
})

test('pictures from elsewhere aren’t published, nor too many words', async () => {
  const anna = person('13800138000')
  // Answers the message of the refusal, or undefined if the feed was published.
  const tried = async (change: object) => {
    const feed = { title: '猫', text: '猫', tags: [], pic_url_list: [picture], visibility_type: '公开可见' as const }
    const body = { ...feed, author_unique_id: anna.id, ...change }
    return (await host.post('/community/push_feed', body, anna.token)).msg
  }
  expect(await tried({ pic_url_list: ['https://elsewhere.example/cat.jpg'] })).toBe('图片地址无效')
  // The picture is a good one here, so it must be main_page that is refused.
  expect(await tried({ pic_url_list: [{ url: picture, main_page: 'javascript:alert(1)' }] })).toBe('图片地址无效')
  // This cat is one sign to the reader but four units to a string's length. Fifty of them have a
  // length of 200 and still pass, so the limit has to count signs as they are seen.
  expect(await tried({ title: '🐈‍⬛'.repeat(51) })).toBe('标题最多50字')
  expect(await tried({ title: '🐈‍⬛'.repeat(50) })).toBeUndefined()
})

test('what is said again in other words stands once, as it was said last, also where others hear of it', async () => {
  const [anna, ben] = [person('13800138000'), person('13900139000')]
  const feed_id = await publish(anna, '晒太阳')
  await host.post('/community/feed_comment', { feed_id, comment_text: '猫呢', ...anna.me }, anna.token)
  const { comments } = await host.post('/community/get_feed_msgs', { feed_id }, ben.token)
  const { comment_id } = comments[0]!
  const both = { unique_id: ben.id, target_unique_id: anna.id }
  // Four ways to say something, all with the same shape, so that one loop can send each of them
  // three times over.
  const ways = {
    post: (text: string, sent: object) => publish(ben, text, sent),
    comment: (comment_text: string, sent: object) =>
      host.post('/community/feed_comment', { feed_id, comment_text, ...ben.me, ...sent }, ben.token),
    reply: (comment_text: string, sent: object) =>
      host.post('/community/feed_comment_resp', { feed_id, comment_id, comment_text, ...ben.me, ...sent }, ben.token),
    message: (text: string, sent: object) =>
      host.post('/community/send_dm', { ...both, text, pic_url_list: [], ...sent }, ben.token),
  }
  // The name of the way serves as entry_id, so no two ways share one. Revision 1 adds the row, 3
  // rewords it, and 2, coming last, must change nothing.
  for (const [what, say] of Object.entries(ways)) {
    await say('一', { entry_id: what, revision: 1 })
    await say('二', { entry_id: what, revision: 3 })
    // Held up on its way.
    await say('三', { entry_id: what, revision: 2 })
  }
  const texts = (table: string) =>
    host.db.all<{ text: string }>(`SELECT text FROM ${table} ORDER BY id`).map(({ text }) => text)
  // The first feed and the first comment are Anna's, sent without an entry_id. Ben's stand once
  // each, in the words of revision 3.
  expect([texts('feed'), texts('feed_comment'), texts('feed_reply')]).toEqual([
    ['晒太阳', '二'],
    ['猫呢', '二'],
    ['二'],
  ])
  const { checkpoint_list } = await host.post('/community/update_personal_checkpoint', {}, anna.token)
  // Newest first, and one event for each thing said to Anna, with its last words. Ben's feed isn't
  // among them, as publishing tells nobody, nor is Anna's comment on her own feed.
  expect(
    checkpoint_list.map(({ receive_msg }) => Object.entries(receive_msg).map(([type, { text }]: any) => [type, text])),
  ).toEqual([[['new_dm', '二']], [['new_feed_comment_resp', '二']], [['new_feed_comment', '二']]])
})

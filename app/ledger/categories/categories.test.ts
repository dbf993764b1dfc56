import { expect, test } from 'vitest'
import { switchAccount } from '../../core/session/session'
import { useTestApp } from '../../testing'
import { categoryStore, getLedgerClassNamesCached } from './categories'

const app = useTestApp()

test('each account keeps its own categories, and none that was deleted', async () => {
  await categoryStore.refresh()
  await categoryStore.add('玩具')
  await categoryStore.add('618')
  await categoryStore.order(['玩具', '食品', '618'])
  expect(categoryStore.names.slice(0, 4)).toEqual(['玩具', '食品', '618', '用品'])
  await categoryStore.remove('玩具')
  expect(Object.keys(await getLedgerClassNamesCached())).not.toContain('玩具')

  switchAccount(app.host.signUp('13900139000'))
  expect(categoryStore.names).toEqual([])
  expect(Object.keys(await getLedgerClassNamesCached())).toHaveLength(6)
})

import type { ReplyOf } from '../../../api'
import { askTogether } from '../../core/lists/askTogether'
import { credential } from '../../core/session/session'
import { storedRef } from '../../platform/storage'
import { ledgerApi } from '../ledgerApi'

type Classes = Pick<ReplyOf<'/ledger_sys/get_user_class'>, 'user_define_class' | 'rank_class_list'>

export interface Category {
  name: string
  /** The user's own can be deleted. */
  source: 'user' | 'system'
}

declare module '../../platform/storage' {
  interface StoredValues {
    'ledger_class_names_cache_*': Classes
  }
}
const stored = storedRef(() => `ledger_class_names_cache_${credential()}` as const)
const read = (): Classes => stored.value ?? { user_define_class: {}, rank_class_list: [] }
const keep = ({ user_define_class, rank_class_list }: Classes) =>
  void (stored.value = { user_define_class, rank_class_list })

/** The named ones in their order, then what else there is. */
export function buildRankedClassList(names: readonly string[], map: Classes['user_define_class']): Category[] {
  const all = new Set([...names, ...Object.keys(map)].filter(Boolean))
  return Array.from(all, name => ({ name, source: map[name] === '2' ? 'user' : 'system' }))
}

/** The kinds of spending and income, as this device last heard of them. */
export const categoryStore = {
  get list() {
    const { user_define_class, rank_class_list } = read()
    return buildRankedClassList(rank_class_list, user_define_class)
  },
  get names() {
    return categoryStore.list.map(({ name }) => name)
  },

  refresh: askTogether(
    () => stored.value,
    () => ledgerApi.getUserClass(),
    keep,
  ),

  async add(classname: string) {
    await ledgerApi.editClass({ classname, control: '1' }, { loadingTitle: '新增中...' })
    const { user_define_class, rank_class_list } = read()
    keep({
      user_define_class: { ...user_define_class, [classname]: '2' },
      rank_class_list: [...rank_class_list, classname],
    })
  },

  /** The entries keep its name. */
  async remove(classname: string) {
    await ledgerApi.editClass({ classname, control: '2' }, { loadingTitle: '删除中...' })
    const { user_define_class, rank_class_list } = read()
    const { [classname]: _, ...others } = user_define_class
    keep({ user_define_class: others, rank_class_list: rank_class_list.filter(name => name !== classname) })
  },

  async order(rank_class_list: string[]) {
    keep(await ledgerApi.editRank(rank_class_list, { loadingTitle: '保存排序中...' }))
  },
}

/** For whoever can't do without them: as they were last seen, else from the host. */
export async function getLedgerClassNamesCached() {
  if (!categoryStore.list.length) await categoryStore.refresh()
  return read().user_define_class
}

const pictures = new Map([
  ['保健', 'care'],
  ['洗护', 'wash'],
  ['其他', 'others'],
  ['用品', 'use'],
  ['医疗', 'treat'],
  ['食品', 'food'],
])
export const getLedgerCategoryIconSrc = (name: string) =>
  `/static/images/account/${pictures.get(name) ?? 'newtype'}.png`

import type { BodyOf, Path, ReadPath, WritePath } from '../../api'
import { write, type Said } from '../core/writing/keeper'
import { apiPost } from '../core/requests/client'
import type { ApiRequestConfig } from '../core/requests/sending'
import { credential } from '../core/session/session'

type Body<P extends Path> = Omit<BodyOf<P>, 'userid'>
type Options = Pick<ApiRequestConfig, 'showLoading' | 'loadingTitle'>

async function post<P extends ReadPath>(path: P, body: Body<P>, options?: Options) {
  if (!credential()) throw new Error('请先登录')
  return apiPost(path, body, options)
}
/** Covers the screen until it is done. */
async function change<P extends WritePath>(path: P, body: Said<P>, loadingTitle: string, options?: Options) {
  if (!credential()) throw new Error('请先登录')
  return write(path, body, { showLoading: true, loadingTitle, ...options })
}

/** No category chosen means all of them. */
const search = <Search extends { categories?: string[] }>(params: Search) => ({
  ...params,
  categories: params.categories?.length === 0 ? undefined : params.categories,
})

export type NewRecord = Omit<
  Body<'/ledger_sys/insert_new_record'>['insert_record_list'][number],
  'entry_id' | 'revision'
>
type SearchBody = Body<'/ledger_sys/search_record'>
export type SearchParams = SearchBody['search_params']
/** Where a page begins. */
export type Cursor = Pick<SearchBody, 'last_id' | 'last_record_time'>
type StatParams<P extends Path> = BodyOf<P> extends { search_params: infer Params } ? Params : never

/** The account book on the host. */
export const ledgerApi = {
  /** `entry_id` is the draft's in which they were written. */
  insertNewRecord: (insert_record_list: NewRecord[], entry_id: string, options?: Options) =>
    change('/ledger_sys/insert_new_record', { insert_record_list, entry_id }, '记账中...', options),
  deleteRecord: (del_datalist: Body<'/ledger_sys/del_record'>['del_datalist'], options?: Options) =>
    change('/ledger_sys/del_record', { del_datalist }, '删除中...', options),
  editRecord: (record: Body<'/ledger_sys/edit_record'>, options?: Options) =>
    change('/ledger_sys/edit_record', record, '保存中...', options),

  searchRecord: (
    { search_params, last_record_time = '', last_id = -1 }: Pick<SearchBody, 'search_params'> & Partial<Cursor>,
    options?: Options,
  ) => post('/ledger_sys/search_record', { search_params: search(search_params), last_record_time, last_id }, options),
  searchWeekStat: (params: StatParams<'/ledger_sys/search_week_stat'>, options?: Options) =>
    post('/ledger_sys/search_week_stat', { search_params: search(params) }, options),
  searchMonthStat: (params: StatParams<'/ledger_sys/search_month_stat'>, options?: Options) =>
    post('/ledger_sys/search_month_stat', { search_params: search(params) }, options),
  searchYearStat: (params: StatParams<'/ledger_sys/search_year_stat'>, options?: Options) =>
    post('/ledger_sys/search_year_stat', { search_params: search(params) }, options),

  getUserClass: (options?: Options) => post('/ledger_sys/get_user_class', {}, options),
  editClass: (edit: Body<'/ledger_sys/edit_class'>, options?: Options) =>
    change('/ledger_sys/edit_class', edit, '处理中...', options),
  editRank: (rank_class_list: string[], options?: Options) =>
    change('/ledger_sys/edit_rank', { rank_class_list }, '保存顺序中...', options),
}

import type { BodyOf, Path, ReadPath, ReplyOf, WritePath } from '../../api'
import type { BasicKind } from '../../api/diary'
import { ApiError, apiPost } from '../core/requests/client'
import { write, type Said } from '../core/writing/keeper'
import { toDate } from '../core/values/dates'
import { backToWelcome } from '../core/session/expiry'
import { isLoggedIn } from '../core/session/session'
import { petStore } from '../pets/petStore'
import { kinds, RECORD_TYPE_LIST, type RecordKind } from './kinds'
import { adaptCalendarData, adaptMonthSummary, adaptNewApiResponse, type Cursor } from './recordAdapter'

type Code =
  | 'NETWORK_ERROR'
  | 'HTTP_ERROR'
  | 'AUTH_ERROR'
  | 'RATE_LIMIT'
  | 'BUSINESS_ERROR'
  | 'UNKNOWN_ERROR'
  | 'INVALID_PARAM'
  | 'MISSING_USERID'
  | 'MISSING_PETID'
  | 'MISSING_PARAMS'

/** Why the diary couldn't be read or changed. */
export class RecordApiError extends ApiError {
  declare readonly code: Code

  constructor(code: Code, message: string, cause?: unknown) {
    const known = cause instanceof ApiError ? cause : undefined
    super(known?.kind ?? 'refused', message, known?.status, code, known?.answer)
    this.shown = known?.shown ?? false
    // Passed on, a text is no more the host's own than before.
    this.wordless = known?.message === message && known.wordless
    this.cause = cause
  }
}

/** Where an answer says in `code` alone that the session is over, nobody has acted on it yet. */
export function endedSession(error: unknown) {
  if (!(error instanceof ApiError) || error.kind === 'expired' || error.code !== 600) return error
  backToWelcome()
  return new ApiError('expired', error.message, error.status, error.code)
}

function toRecordApiError(thrown: unknown) {
  const error = endedSession(thrown)
  if (!(error instanceof ApiError))
    return new RecordApiError('UNKNOWN_ERROR', (error as Error).message || '未知错误', error)
  const { kind, status = 200, code, message, answer = {} } = error
  if (kind === 'dropped' || error instanceof RecordApiError) return error
  if (kind === 'expired') return new RecordApiError('AUTH_ERROR', '登录已过期，请重新登录', error)
  if (kind === 'offline' || kind === 'network' || kind === 'timeout')
    return new RecordApiError('NETWORK_ERROR', message, error)
  if (status !== 200) return new RecordApiError('HTTP_ERROR', `HTTP错误: ${status}`, error)
  if (code === 429) return new RecordApiError('RATE_LIMIT', '请求过于频繁，请稍后再试', error)
  return new RecordApiError('BUSINESS_ERROR', String(answer.msg || answer.error_msg || '请求失败'), error)
}

export interface RecordRequest {
  /** The pet whose diary it is: the current one, if not said otherwise. */
  petId?: number
  timeout?: number
  /** Names a change that may have to be sent again. */
  changeId?: string
}

/** What is meant for a pet, without the names of who asks and for whom. */
type About<P extends Path> = Omit<BodyOf<P>, 'userid' | 'petid'>

/** Says what is meant for a pet, and in the diary's words why it didn't work. Whoever asks shows that. */
async function about<P extends Path>(
  body: About<P>,
  { petId = petStore.current?.petId, changeId }: RecordRequest,
  [noUser, noPet]: [string, string],
  send: (body: Omit<BodyOf<P>, 'userid'>) => Promise<ReplyOf<P>>,
) {
  if (!isLoggedIn.value) throw new RecordApiError('MISSING_USERID', noUser)
  if (petId === undefined) throw new RecordApiError('MISSING_PETID', noPet)
  try {
    const about = { petid: petId, ...body, ...(changeId && { entry_id: changeId }) }
    const reply = await send(about as unknown as Omit<BodyOf<P>, 'userid'>)
    if ((reply as { code?: unknown }).code !== 200) throw new RecordApiError('BUSINESS_ERROR', '请求失败')
    return reply
  } catch (error) {
    // The pet was deleted on another phone.
    if (error instanceof ApiError && error.code === 404)
      petStore.refresh().catch(failure => console.warn('[diary]', failure))
    throw toRecordApiError(error)
  }
}
const missing: [string, string] = ['用户ID缺失，请先登录', '宠物ID缺失，请先选择宠物']

export const request = <P extends ReadPath>(url: P, body: About<P>, of: RecordRequest = {}, texts = missing) =>
  about<P>(body, of, texts, asked => apiPost(url, asked, { timeout: of.timeout ?? 10_000 }))

export const change = <P extends WritePath>(url: P, body: About<P>, of: RecordRequest = {}) =>
  about<P>(body, of, missing, said => write(url, said as unknown as Said<P>, { timeout: of.timeout ?? 10_000 }))

const invalid = (text: string) => new RecordApiError('INVALID_PARAM', text)

/** Where the phone is by now: its days begin there, wherever the host stands. */
const timezone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/** Days "YYYYMMDD", both of them included. */
export interface Period {
  start: string | number
  end: string | number
}

function checked({ start, end }: Period) {
  const [start_date, end_date] = [String(start), String(end)]
  for (const [name, day] of Object.entries({ 开始日期: start_date, 结束日期: end_date })) {
    if (!/^\d{8}$/.test(day)) throw invalid(`${name}格式错误，应为YYYYMMDD格式（如：20241201），支持字符串或数字类型`)
    if (!toDate(day)) throw invalid(`${name}无效`)
  }
  if (start_date > end_date) throw invalid('开始日期不能晚于结束日期')
  return { start_date, end_date, timezone: timezone() }
}

/** A page of one kind, from where the page before ended. `first` asks for the newest; each value travels in its form. */
const pages =
  <P extends ReadPath, First extends Cursor>(url: P, first: First, check?: (cursor: Cursor) => void) =>
  async (period: Period, cursor: Cursor = {}, options?: RecordRequest) => {
    const days = checked(period)
    const place = Object.entries(first).map(([name, none]) => {
      const value = cursor[name] ?? none
      return [name, typeof none === 'number' ? Number(value) : String(value)]
    })
    const asked: Cursor = { ...cursor, ...Object.fromEntries(place) }
    check?.(asked)
    return request(url, { ...days, ...asked } as unknown as About<P>, options)
  }

const basicKinds: readonly unknown[] = ['eat', 'drink', 'health', 'medication'] satisfies BasicKind[]
function checkKind({ input_type }: Cursor) {
  if (!basicKinds.includes(input_type)) throw invalid(`输入类型无效，支持的类型为：${basicKinds.join(', ')}`)
}

function checkName({ last_irtype, last_dateymd }: Cursor) {
  if ((last_irtype === '-1') !== (last_dateymd === -1))
    throw invalid('last_irtype 和 last_dateymd 必须同时有含义，要么都传，要么都不传（使用默认值）')
}
function checkWay(cursor: Cursor) {
  if (!['', '外驱', '内驱'].includes(String(cursor.irtype_key ?? '')))
    throw invalid('驱虫类型无效，支持的类型为：空字符串（查询所有）、外驱、内驱')
  checkName(cursor)
}

const edit =
  <P extends WritePath>(url: P) =>
  async (record: About<P>, options: RecordRequest = {}) => {
    if (!isLoggedIn.value || (options.petId ?? petStore.current?.petId) === undefined)
      throw new RecordApiError('MISSING_PARAMS', '用户ID或宠物ID缺失')
    return change(url, record, options)
  }

const byTime = { last_time_ts: -1, last_ts_id: '-1' }
const byName = { last_irtype: '-1', last_dateymd: -1 }

/** Everything that the host answers about a pet's diary. Each failure is a `RecordApiError`. */
export const recordApi = {
  /** The newest records of the kinds that `cursors` names, each from its cursor on. */
  async getDateMsg(period: Period, cursors: Partial<Record<RecordKind, Cursor>>, options?: RecordRequest) {
    const body = { ...checked(period), search_params: cursors }
    const answer = await request('/daily_data/get_date_msg', body, options, ['请先登录', '请先选择宠物'])
    return adaptNewApiResponse(answer, Object.keys(cursors) as RecordKind[])
  },
  /** Which kinds the days of a month "YYYY-MM" hold. */
  async searchMonthRecordSummary(
    month: string,
    types: readonly RecordKind[] = RECORD_TYPE_LIST,
    options?: RecordRequest,
  ) {
    const body = { date: month, select_time_type: 1, timezone: timezone() }
    return adaptMonthSummary(await request('/daily_data/check_record_data_sqlserver', body, options), types)
  },
  /** The newest month that holds records before a day. */
  searchRecordData: async (last_date = '-1', options?: RecordRequest) =>
    adaptCalendarData(
      await request('/daily_data/check_record_data_sqlserver', { last_date, timezone: timezone() }, options),
    ),

  getDateSingleBasicTypeMsg: pages('/daily_data/get_date_single_basic_type_msg', { last_record_ts: '-1' }, checkKind),
  getDateSingleEatAndDrink: pages(kinds.eat.read, { last_record_ts: '-1', last_ts_id: '-1' }, checkKind),
  getDateQuchong: pages(kinds.insectrepellent.read, byName, checkWay),
  getDateVaccinum: pages(kinds.vaccinum.read, byName, checkName),
  getDatePlayplay: pages(kinds.playplay.read, byTime),
  getDateGotoHospital: pages(kinds.treatment.read, { last_time_ts: -1 }),
  getDatePupuniao: pages(kinds.pupuniao.read, byTime),
  getDateCleaningCare: pages(kinds.cleaningcare.read, { last_dateymd: -1 }),
  getDateCleaningDisinf: pages(kinds.cleaningdisinf.read, { last_dateymd: -1 }),
  getWeightRecord: pages(kinds.weight.read, { last_record_ts: '-1' }),

  editEatAndDrink: edit(kinds.eat.edit),
  editPlayplay: edit(kinds.playplay.edit),
  editPupuniao: edit(kinds.pupuniao.edit),
  editGotoHospital: edit(kinds.treatment.edit),
  editQuchong: edit(kinds.insectrepellent.edit),
  editVaccinum: edit(kinds.vaccinum.edit),
  editCleaningCare: edit(kinds.cleaningcare.edit),
  editCleaningDisinf: edit(kinds.cleaningdisinf.edit),
}

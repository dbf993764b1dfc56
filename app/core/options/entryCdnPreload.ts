import type { AllLists, ListName } from '../../../api/lists'
import { httpRequest } from '../../platform/requests'
import { storage } from '../../platform/storage'
import { networkType } from '../../platform/system'
import { globalData } from '../requests/globalData'
import { listKeys } from './optionLists'

const nameOf: Record<keyof AllLists, ListName> = {
  eat_msg: 'eat_bigclass',
  drink_msg: 'drink_bigclass',
  healthproducts_msg: 'healthproducts_bigclass',
  medication_msg: 'medication_list',
  playplay_msg: 'playplay_list',
  health_other_msg: 'health_other_basic_list',
  vaccinum_msg: 'vaccinum_datas',
  treatment_msg: 'treatment_list',
}
const fields = Object.keys(nameOf) as (keyof AllLists)[]

/** The form for deworming looks for the vaccines under a key of its own. */
const keysOf = (field: keyof AllLists) => [
  listKeys[nameOf[field]],
  ...(field === 'vaccinum_msg' ? (['basic_quchong_data'] as const) : []),
]

/** The launch screen waits for this, so it has to end. */
const BUDGET = 9500
const ATTEMPTS = 3

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/**
 * Fetches the option lists of the diary forms while the launch screen shows, so that the forms open with them. Never
 * fails: a form fetches itself what is missing.
 */
export async function preloadEntryCdn() {
  const ends = Date.now() + BUDGET
  while (networkType() === 'none') {
    if (Date.now() >= ends) return console.warn('[entryCdnPreload] 等待网络超时，跳过预加载')
    await pause(400)
  }
  if (fields.flatMap(keysOf).every(key => storage.get(key))) return
  for (let attempt = 1; attempt <= ATTEMPTS && Date.now() < ends; attempt++) {
    try {
      const url = `${globalData.host_http}/basic_main/list_msg/cdn/get_all_config`
      const { status, data } = await httpRequest({ url, timeout: Math.min(10_000, ends - Date.now()) })
      if (status === 200 && typeof data === 'object' && data) keep(data)
      else console.warn(`[entryCdnPreload] 预加载失败: ${status}`)
      return
    } catch (error) {
      console.warn(`[entryCdnPreload] 第${attempt}次请求失败`, error)
      if (attempt < ATTEMPTS) await pause(800)
    }
  }
}

function keep(lists: Partial<AllLists>) {
  for (const field of fields)
    if (lists[field] !== undefined) for (const key of keysOf(field)) storage.set(key, lists[field])
}

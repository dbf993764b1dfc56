import { httpRequest } from '../../platform/requests'
import { storage } from '../../platform/storage'
import { networkType } from '../../platform/system'
import { checkCdnCache } from './cacheCheck'
import { globalData } from '../globalData'

/** Under which keys the forms look for each list. */
const keysOfField = {
  eat_msg: ['basic_eat_data'],
  drink_msg: ['basic_drink_data'],
  healthproducts_msg: ['basic_supplement_data'],
  medication_msg: ['basic_medication_data'],
  playplay_msg: ['basic_playplay_data'],
  health_other_msg: ['basic_pee_poo_data'],
  vaccinum_msg: ['basic_vaccinum_data', 'basic_quchong_data'],
  treatment_msg: ['basic_to_hospital_data'],
}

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
  if (Object.values(keysOfField).flat().every(checkCdnCache)) return
  for (let attempt = 1; attempt <= ATTEMPTS && Date.now() < ends; attempt++) {
    try {
      const url = `${globalData.host_http}/basic_main/list_msg/cdn/get_all_config`
      const { status, data } = await httpRequest({ url, timeout: Math.min(10_000, ends - Date.now()) })
      if (status === 200 && typeof data === 'object' && data) keep(data as Record<string, unknown>)
      else console.warn(`[entryCdnPreload] 预加载失败: ${status}`)
      return
    } catch (error) {
      console.warn(`[entryCdnPreload] 第${attempt}次请求失败`, error)
      if (attempt < ATTEMPTS) await pause(800)
    }
  }
}

function keep(lists: Record<string, unknown>) {
  for (const [field, keys] of Object.entries(keysOfField))
    if (lists[field] !== undefined) for (const key of keys) storage.set(key, lists[field])
}

import { storage } from '../platform/storage'
import { appIdentity } from './appIdentity'
import { apiPost, RetryConditions } from './client'
import { globalData } from './globalData'
import { credential } from './session'

/** The option lists of the forms, each a file below the CDN base. */
const lists = [
  'pet_basic_list',
  'breed_bigclass',
  'allergy_bigclass',
  'eat_bigclass',
  'playplay_list',
  'medicalhistory_bigclass',
  'drink_bigclass',
  'medication_list',
  'healthproducts_bigclass',
  'vaccinum_datas',
  'health_other_basic_list',
  'treatment_list',
] as const
export type ListName = (typeof lists)[number]

const DAY = 86_400_000
const PATH_LIFE = 7 * DAY
const VERSION_LIFE = DAY

const asking = {
  showNativeToast: false,
  repeatable: true,
  timeout: 10_000,
  retry: 3,
  retryCondition: RetryConditions.smartRetry,
}

/** Where option lists and pictures lie; null when the app wasn't told. */
export const getCdnPrefix = () => globalData.cdn_prefix || null

const keysOfPath = (name: ListName) => [`cdn_path_${name}`, `cdn_path_${name}_timestamp`, `cdn_path_${name}_version`]

/** The full address of a list's file. */
export async function generateCdnPath(name: ListName) {
  const prefix = getCdnPrefix()
  return prefix && lists.includes(name) ? `${prefix}/${await listPath(name)}` : null
}

/** The host tells where a list lies, once a week and with every new version of the app. */
async function listPath(name: ListName) {
  const usual = `list_msg_files/${name}`
  const [path, time, version] = keysOfPath(name) as [string, string, string]
  const known = storage.get<string>(path)
  const fresh = Date.now() - (storage.get<number>(time) ?? 0) < PATH_LIFE
  if (known && fresh && storage.get(version) === appIdentity.versionCode) return known
  if (!credential()) return usual
  try {
    const { url } = await apiPost(`/basic_main/list_msg/get_${name}`, {}, asking)
    if (!url) return usual
    storage.set(path, url)
    storage.set(time, Date.now())
    storage.set(version, appIdentity.versionCode)
    return url
  } catch {
    return known ?? usual
  }
}

export const clearPathCacheForType = (name: ListName) => keysOfPath(name).forEach(storage.remove)
export const clearPathMappingCache = () => lists.forEach(clearPathCacheForType)

/** Asks anew where a list lies. */
export function refreshPathMapping(name: ListName) {
  clearPathCacheForType(name)
  return listPath(name)
}

let askingVersion: Promise<string | null> | undefined

/** Changes when any list changes; asked for once a day. Null when it can't be had. */
export function getCdnVersion() {
  const known = storage.get<string>('cdn_version')
  if (known && Date.now() - (storage.get<number>('cdn_version_timestamp') ?? 0) < VERSION_LIFE)
    return Promise.resolve(known)
  return (askingVersion ??= askVersion().finally(() => {
    askingVersion = undefined
  }))
}

async function askVersion() {
  if (!credential()) return null
  try {
    const { version } = await apiPost('/basic_main/list_msg/get_list_msg_config_ver', {}, asking)
    if (!version) return null
    storage.set('cdn_version', version)
    storage.set('cdn_version_timestamp', Date.now())
    return version
  } catch {
    return null
  }
}

export function clearCdnVersionCache() {
  storage.remove('cdn_version')
  storage.remove('cdn_version_timestamp')
}

import { storage } from '../../platform/storage'
import { appIdentity } from '../start/appIdentity'
import { apiPost, cdnRequest, RetryConditions } from '../requests/client'
import { globalData } from '../globalData'
import { credential } from '../session/session'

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

/** Where each list lies if the host doesn't say otherwise. */
export const CDN_PATH_MAP = Object.fromEntries(lists.map(name => [name, `list_msg_files/${name}`])) as Record<
  ListName,
  string
>

/** Where option lists and pictures lie; null when the app wasn't told. */
export function getCdnPrefix() {
  if (!globalData.cdn_prefix) console.warn('[CDN管理器] globalData.cdn_prefix 未配置')
  return globalData.cdn_prefix || null
}

// The prefix is a setting of the build: there is nothing to fetch, to keep or to become outdated.
export const refreshCdnPrefix = getCdnPrefix
export const preloadCdnPrefix = () => void getCdnPrefix()
export function getCdnStatus() {
  const prefix = getCdnPrefix()
  return { isValid: prefix !== null, prefix, hasCache: false, isRequesting: false, source: 'globalData' }
}

const keysOfPath = (name: ListName) => [`cdn_path_${name}`, `cdn_path_${name}_timestamp`, `cdn_path_${name}_version`]

/** The full address of a list's file. */
export async function generateCdnPath(name: ListName) {
  const prefix = getCdnPrefix()
  return prefix && lists.includes(name) ? `${prefix}/${await listPath(name)}` : null
}

/** The host tells where a list lies, once a week and with every new version of the app. */
async function listPath(name: ListName) {
  const usual = CDN_PATH_MAP[name]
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

/** Fetches a list's file and keeps it under a key, if there is in it what `read` looks for. Answers that, or nothing. */
export async function fetchList<Found>(name: ListName, key: string, read: (file: unknown) => Found | undefined) {
  const address = await generateCdnPath(name)
  const file = address ? await cdnRequest(address) : undefined
  const found = read(file)
  if (found) storage.set(key, file)
  return found
}

export const clearPathCacheForType = (name: ListName) => keysOfPath(name).forEach(storage.remove)
export const clearPathMappingCache = () => lists.forEach(clearPathCacheForType)

/** Asks anew where a list lies; without a name forgets what was said of all of them. */
export async function refreshPathMapping(name?: ListName) {
  if (name) clearPathCacheForType(name)
  else clearPathMappingCache()
  return name ? listPath(name) : CDN_PATH_MAP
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
    const answer: { version?: string; data?: { version?: string } } = await apiPost(
      '/basic_main/list_msg/get_list_msg_config_ver',
      {},
      asking,
    )
    const version = answer.version || answer.data?.version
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

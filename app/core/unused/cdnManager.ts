import type { ListName } from '../../../api/lists'
import { storage } from '../../platform/storage'
import { globalData } from '../requests/globalData'
import { asking, keysOfPath, listKeys, listPath } from '../options/optionLists'
import { apiPost } from '../requests/client'
import { credential } from '../session/session'

const names = Object.keys(listKeys) as ListName[]
const DAY = 86_400_000

/** Where each list lies if the host doesn't say otherwise. */
export const CDN_PATH_MAP = Object.fromEntries(names.map(name => [name, `list_msg_files/${name}`]))

/** Where option lists and pictures lie; null when the app wasn't told. */
export const getCdnPrefix = () => globalData.cdn_prefix || null

// The prefix is a setting of the build: there is nothing to fetch, to keep or to become outdated.
export const refreshCdnPrefix = getCdnPrefix
export const preloadCdnPrefix = () => void getCdnPrefix()
export const getCdnStatus = () => ({
  isValid: getCdnPrefix() !== null,
  prefix: getCdnPrefix(),
  hasCache: false,
  isRequesting: false,
  source: 'globalData',
})

/** The full address of a list's file. */
export const generateCdnPath = async (name: ListName) =>
  getCdnPrefix() && names.includes(name) ? `${getCdnPrefix()}/${await listPath(name)}` : null

export const clearPathCacheForType = (name: ListName) => keysOfPath(name).forEach(storage.remove)
export const clearPathMappingCache = () => names.forEach(clearPathCacheForType)

/** Asks anew where a list lies; without a name forgets what was said of all of them. */
export async function refreshPathMapping(name?: ListName) {
  if (name) clearPathCacheForType(name)
  else clearPathMappingCache()
  return name ? listPath(name) : CDN_PATH_MAP
}

let askingVersion: Promise<string | null> | undefined

/** Changes when any list changes; asked for once a day. Null when it can't be had. */
export function getCdnVersion() {
  const known = storage.get('cdn_version')
  if (known && Date.now() - Number(storage.get('cdn_version_timestamp') ?? 0) < DAY)
    return Promise.resolve(String(known))
  return (askingVersion ??= askVersion().finally(() => (askingVersion = undefined)))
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

export const clearCdnVersionCache = () => ['cdn_version', 'cdn_version_timestamp'].forEach(storage.remove)

import type { ListName, OptionLists } from '../../../api/lists'
import { storage } from '../../platform/storage'
import { globalData } from '../requests/globalData'
import { apiPost, cdnRequest, RetryConditions } from '../requests/client'
import { credential } from '../session/session'
import { appIdentity } from '../start/appIdentity'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The option lists. */
    'basic_*': unknown
    /** Where they lie, and how old that is. */
    'cdn_*': string | number
  }
}

/** Under which key each list's file is kept here. */
export const listKeys = {
  pet_basic_list: 'basic_pet_data',
  breed_bigclass: 'basic_breed_data',
  allergy_bigclass: 'basic_allergy_data',
  medicalhistory_bigclass: 'basic_medical_data',
  eat_bigclass: 'basic_eat_data',
  drink_bigclass: 'basic_drink_data',
  healthproducts_bigclass: 'basic_supplement_data',
  medication_list: 'basic_medication_data',
  playplay_list: 'basic_playplay_data',
  health_other_basic_list: 'basic_pee_poo_data',
  vaccinum_datas: 'basic_vaccinum_data',
  treatment_list: 'basic_to_hospital_data',
} as const satisfies Record<ListName, string>

/** A file that can't be read counts as none, and any member may be missing. */
function read<Name extends ListName>(file: unknown) {
  try {
    const list: unknown = typeof file === 'string' ? JSON.parse(file) : file
    return typeof list === 'object' && list ? (list as Partial<OptionLists[Name]>) : undefined
  } catch {
    return undefined
  }
}

/** A list as it was fetched last, however long ago. */
export const keptList = <Name extends ListName>(name: Name) => read<Name>(storage.get(listKeys[name]))

/** Fetches a list's file and keeps it. */
export async function fetchList<Name extends ListName>(name: Name) {
  const list = read<Name>(await cdnRequest(`${globalData.cdn_prefix}/${await listPath(name)}`))
  if (!list) throw new Error(`no such list: ${name}`)
  storage.set(listKeys[name], list)
  return list
}

const PATH_LIFE = 7 * 86_400_000

/** For questions that only read and that nobody sees. */
export const asking = {
  repeatable: true,
  timeout: 10_000,
  retry: 3,
  retryCondition: RetryConditions.smartRetry,
}

export const keysOfPath = (name: ListName) =>
  [`cdn_path_${name}`, `cdn_path_${name}_timestamp`, `cdn_path_${name}_version`] as const

/** Where a list's file lies below the CDN base. The host tells, once a week and with every new version of the app. */
export async function listPath(name: ListName) {
  const usual = `list_msg_files/${name}`
  const [path, time, version] = keysOfPath(name)
  const known = storage.get(path)
  const fresh = Date.now() - Number(storage.get(time) ?? 0) < PATH_LIFE
  if (known && fresh && storage.get(version) === appIdentity.versionCode) return String(known)
  if (!credential()) return usual
  try {
    const { url } = await apiPost(`/basic_main/list_msg/get_${name}`, {}, asking)
    if (!url) return usual
    storage.set(path, url)
    storage.set(time, Date.now())
    storage.set(version, appIdentity.versionCode)
    return url
  } catch {
    return String(known ?? usual)
  }
}

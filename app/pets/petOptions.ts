import { shallowReactive } from 'vue'
import { fetchList, type ListName } from '../core/lists/cdnManager'
import { storage } from '../platform/storage'

/** What the pet form offers to choose from, under the names that the lists' files have for it. */
interface PetOptions {
  /** Chinese and English names by the first letter of their pinyin. */
  pinyin_catbreeds: Record<string, [string, string][]>
  /** By category: the names, or an object with the names as its keys. */
  cat_allergens: Record<string, object>
  diseases_names: string[]
  /** Flavours; a part of the list that the meal form uses. */
  meat_list: string[]
}
type Part = keyof PetOptions

const files: Record<Part, { name: ListName; key: string; failure: string }> = {
  pinyin_catbreeds: { name: 'breed_bigclass', key: 'basic_breed_data', failure: '获取品种列表失败' },
  cat_allergens: { name: 'allergy_bigclass', key: 'basic_allergy_data', failure: '获取过敏列表失败' },
  diseases_names: { name: 'medicalhistory_bigclass', key: 'basic_medical_data', failure: '获取病历列表失败' },
  meat_list: { name: 'eat_bigclass', key: 'basic_eat_data', failure: '获取口味列表失败' },
}
const parts = Object.keys(files) as Part[]

/** Nothing for a file of another shape, so that it is fetched again. */
function partOf(file: unknown, part: Part) {
  const found = (file as Partial<PetOptions> | null | undefined)?.[part]
  const wantsList = part === 'diseases_names' || part === 'meat_list'
  return found && typeof found === 'object' && Array.isArray(found) === wantsList ? found : undefined
}

export function usePetOptions() {
  const options = shallowReactive(
    Object.fromEntries(parts.map(part => [part, partOf(storage.get(files[part].key), part)])) as Partial<PetOptions>,
  )
  const missing = () => parts.filter(part => !options[part])

  /** Fetches what is missing. Never fails: answers what the user should read, if anything. */
  async function loadOptions() {
    const failures = await Promise.all(
      missing().map(async part => {
        try {
          const { name, key, failure } = files[part]
          const found = await fetchList(name, key, file => partOf(file, part))
          if (!found) return part === 'pinyin_catbreeds' ? '品种列表格式错误' : failure
          Object.assign(options, { [part]: found })
        } catch (error) {
          console.warn('[pets]', error)
          return files[part].failure
        }
      }),
    )
    return failures.find(Boolean)
  }
  return { options, missing, loadOptions }
}

import { shallowReactive } from 'vue'
import type { ListName, OptionLists } from '../../api/lists'
import { fetchList, keptList } from '../core/options/optionLists'

/** What the pet form offers to choose from, under the names that the lists have for it. */
type PetOptions = OptionLists['breed_bigclass'] &
  OptionLists['allergy_bigclass'] &
  OptionLists['medicalhistory_bigclass'] &
  Pick<OptionLists['eat_bigclass'], 'meat_list'>
type Part = keyof PetOptions

const lists: Record<Part, { name: ListName; failure: string }> = {
  pinyin_catbreeds: { name: 'breed_bigclass', failure: '获取品种列表失败' },
  cat_allergens: { name: 'allergy_bigclass', failure: '获取过敏列表失败' },
  diseases_names: { name: 'medicalhistory_bigclass', failure: '获取病历列表失败' },
  meat_list: { name: 'eat_bigclass', failure: '获取口味列表失败' },
}
const parts = Object.keys(lists) as Part[]

/** Nothing for a list of another shape, so that it is fetched again. */
function partOf(list: object | undefined, part: Part) {
  const found = (list as Partial<PetOptions> | undefined)?.[part]
  const wantsList = part === 'diseases_names' || part === 'meat_list'
  return found && typeof found === 'object' && Array.isArray(found) === wantsList ? found : undefined
}

export function usePetOptions() {
  const options = shallowReactive(
    Object.fromEntries(parts.map(part => [part, partOf(keptList(lists[part].name), part)])) as Partial<PetOptions>,
  )
  const missing = () => parts.filter(part => !options[part])

  /** Fetches what is missing. Never fails: answers what the user should read, if anything. */
  async function loadOptions() {
    const failures = await Promise.all(
      missing().map(async part => {
        const { name, failure } = lists[part]
        try {
          const found = partOf(await fetchList(name), part)
          if (!found) return part === 'pinyin_catbreeds' ? '品种列表格式错误' : failure
          Object.assign(options, { [part]: found })
        } catch (error) {
          console.warn('[pets]', error)
          return failure
        }
      }),
    )
    return failures.find(Boolean)
  }
  return { options, missing, loadOptions }
}

import { computed } from 'vue'
import type { FamilyRecord } from '../../api/family'
import { failureText } from '../core/failure'
import { usePagedList } from '../core/lists/usePagedList'
import type { ToastControls } from '../ui/overlays/toast'
import { familyApi } from './familyApi'
import { getFamilyListCache, setFamilyListCache } from './familyCaches'

/** The families of the person who is signed in. */
export const useFamilies = ({ showToast }: Pick<ToastControls, 'showToast'>) =>
  usePagedList<FamilyRecord, number>({
    key: family => family.family_id,
    async load(cursor) {
      try {
        const { family_msg_list, has_next, next_token } = await familyApi.searchFamily({ next_token: cursor })
        return { rows: family_msg_list, next: has_next === 1 && next_token !== -1 ? next_token : undefined }
      } catch (error) {
        const text = failureText(error, { failed: '加载家庭失败' })
        if (text) showToast(text, 'error', 1500)
        throw error
      }
    },
    stored: computed({ get: () => getFamilyListCache() ?? undefined, set: list => setFamilyListCache(list ?? []) }),
  })

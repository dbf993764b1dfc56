import type { FamilyRecord } from '../../api/family'
import { dropped } from '../core/requests/sending'
import { completeFamilySwitch, exitFamilyMode, switchFamily } from '../core/session/familyMode'
import { familyApi } from './familyApi'

/**
 * From here on the app shows what the owner of that family shares. Whoever comes from a visit to their own is at home.
 * `mayEnter`: nobody is taken there who has gone on to something else while the host was asked.
 */
export async function enterFamily(
  { family_id, family_name, nickname_family, role }: Omit<FamilyRecord, 'family_id'> & { family_id: number | string },
  mayEnter: () => boolean,
) {
  async function loginFamily(id: number | string) {
    const answer = await familyApi.loginFamilyAsMainAccount(id, { showLoading: false })
    if (!mayEnter()) throw dropped()
    return answer
  }
  if (role === 'owner') exitFamilyMode()
  else await switchFamily(family_id, { family_name, nickname_family, role }, { loginFamily })
  await completeFamilySwitch()
}

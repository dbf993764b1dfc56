import type { FamilyRecord } from '../../api/family'
import { completeFamilySwitch, exitFamilyMode, switchFamily } from '../core/session/familyMode'
import { familyApi } from './familyApi'

/** From here on the app shows what the owner of that family shares. Whoever comes from a visit to their own is at home. */
export async function enterFamily({
  family_id,
  family_name,
  nickname_family,
  role,
}: Omit<FamilyRecord, 'family_id'> & { family_id: number | string }) {
  const loginFamily = (id: number | string) => familyApi.loginFamilyAsMainAccount(id, { showLoading: false })
  if (role === 'owner') exitFamilyMode()
  else await switchFamily(family_id, { family_name, nickname_family, role }, { loginFamily })
  await completeFamilySwitch()
}

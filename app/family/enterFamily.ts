import type { FamilyRecord } from '../../api/family'
import { completeFamilySwitch, switchFamily } from '../core/session/familyMode'
import { familyApi } from './familyApi'

/** From here on the app shows what the owner of that family shares. */
export async function enterFamily({
  family_id,
  family_name,
  nickname_family,
  role,
}: Omit<FamilyRecord, 'family_id'> & { family_id: number | string }) {
  const loginFamily = (id: number | string) => familyApi.loginFamilyAsMainAccount(id, { showLoading: false })
  await switchFamily(family_id, { family_name, nickname_family, role }, { loginFamily })
  await completeFamilySwitch()
}

import type { FamilyRole } from '../../api/family'

export const roleText = (role: FamilyRole) => (role === 'owner' ? '户主' : '成员')

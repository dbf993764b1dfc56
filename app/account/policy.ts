import { globalData } from '../core/globalData'
import { navigateTo } from '../platform/pages'

export const POLICY_TYPE = { terms: 'terms', privacy: 'privacy' } as const
export type PolicyType = keyof typeof POLICY_TYPE

const { site } = globalData

export const POLICY_URLS: Record<PolicyType, string> = {
  terms: `${site}/tabiro/user-agreement`,
  privacy: `${site}/tabiro/user-privacy-policy`,
}

export const openPolicy = (type: PolicyType) => void navigateTo(`/pages/common/policy/policy?type=${type}`)

export const openTerms = () => openPolicy('terms')
export const openPrivacy = () => openPolicy('privacy')

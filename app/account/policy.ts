/*
 * Keeps the addresses of the two policies, opens the page that shows one of them, and asks for
 * consent where it is missing.
 */
import { globalData } from '../core/requests/globalData'
import { showNotice } from '../platform/notices'
import { navigateTo, pageUrl } from '../platform/pages'

export const POLICY_TYPE = { terms: 'terms', privacy: 'privacy' } as const
export type PolicyType = keyof typeof POLICY_TYPE

/**
 * Read once, when the module loads: a later change of globalData.site doesn't reach POLICY_URLS.
 */
const { site } = globalData

export const POLICY_URLS: Record<PolicyType, string> = {
  terms: `${site}/tabiro/user-agreement`,
  privacy: `${site}/tabiro/user-privacy-policy`,
}

export const openPolicy = (type: PolicyType) => void navigateTo(pageUrl('/pages/common/policy/policy', { type }))

export const openTerms = () => openPolicy('terms')
export const openPrivacy = () => openPolicy('privacy')

/** Nobody signs in who hasn't agreed to both. */
export const askToAgree = () => showNotice({ title: '请先阅读并同意用户协议与隐私政策', duration: 2000 })

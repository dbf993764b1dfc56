import { pageUrl, redirectTo } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { MP_INVENTORY_EMBED_PAGE, MP_RECORD_EMBED_PAGE, TABBAR_PAGE } from './pageRoutes'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The assistant opens at the next chance. */
    pendingOpenDoctorCat: '1'
    pendingOpenDoctorCatConsultation: '1'
  }
}

/** The log and the stock also come as pages with a tab bar of their own. They replace each other, so none piles up. */
export type TabName = 'home' | 'record' | 'doctorCat' | 'inventory' | 'mine'

export const mpOpenRecordEmbedPage = () => redirectTo(MP_RECORD_EMBED_PAGE)
export const mpOpenInventoryEmbedPage = () => redirectTo(MP_INVENTORY_EMBED_PAGE)

export const mpOpenTabbarWithTab = (tab: TabName = 'home', { openDoctorCat = false } = {}) =>
  openDoctorCat ? mpOpenDoctorCatEmbedPage({ returnTab: tab }) : redirectTo(pageUrl(TABBAR_PAGE, { tab }))

interface Assistant {
  /** The tab that lies under the assistant. */
  returnTab?: TabName
  /** False only goes where it lives. */
  autoOpen?: boolean
}

/** The assistant lives in the tab container and opens itself there when it is asked to. */
export function mpOpenDoctorCatEmbedPage({ returnTab = 'home', autoOpen = true }: Assistant = {}) {
  if (autoOpen) storage.set('pendingOpenDoctorCat', '1')
  return redirectTo(pageUrl(TABBAR_PAGE, { tab: returnTab }))
}

export function mpOpenDoctorCatConsultationPage({ returnTab }: Assistant = {}) {
  storage.set('pendingOpenDoctorCatConsultation', '1')
  return mpOpenDoctorCatEmbedPage({ returnTab })
}

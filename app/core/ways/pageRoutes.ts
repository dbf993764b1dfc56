import { pageUrl } from '../../platform/pages'

/** Addresses of the pages that others open. The whole table is app/routes.ts. */
export const TABBAR_PAGE = '/pages/tabbar-container/tabbar-container'
export const LOGIN_PAGE = '/pages/login/login'

export const LEDGER_PAGE = '/package_accounting/pages/accounting/accounting'
export const VUZUREZO_PAGE = '/package_accounting/pages/vuzurezo/vuzurezo'
export const VUZUREZO_FEEDBACK_PAGE = '/package_accounting/pages/vuzurezo/feedback'
export const VUZUREZO_TICKETS_PAGE = '/package_accounting/pages/vuzurezo/tickets'
export const VUZUREZO_HELP_PAGE = '/package_accounting/pages/vuzurezo/help'

export const REMIND_LIST_PAGE = '/package_reminder/pages/remind-list/remind-list'
export const REMIND_EDIT_PAGE = '/package_reminder/pages/remind-edit/remind-edit'

export const FAMILY_LIST_PAGE = '/package_family/pages/family-list/family-list'
export const FAMILY_MEMBERS_PAGE = '/package_family/pages/family-members/family-members'
export const FAMILY_MESSAGES_PAGE = '/package_family/pages/family-messages/family-messages'

export const MP_TABBAR_PAGE = TABBAR_PAGE
export const MP_RECORD_EMBED_PAGE = '/package_daily_data/record-daily/pages/record-embed'
export const MP_INVENTORY_EMBED_PAGE = '/package_vip/inventory-system/pages/inventory-embed'
/** No page: the name under which the assistant is asked for. */
export const MP_DOCTOR_CAT_EMBED_PAGE = '/package_doctor_cat/pages/doctor-cat-embed'

/** Where an address leads. Here it is always the page's own; another build may put one page in another's place. */
export const resolvePageUrl = (url = '') => url

/** Without a task it opens an empty form. */
export const buildRemindEditUrl = (taskUuid?: string | number) => pageUrl(REMIND_EDIT_PAGE, { task_uuid: taskUuid })

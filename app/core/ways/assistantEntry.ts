import { events } from '../../platform/events'
import { guardFamilyNavigation } from '../session/familyGuard'
import { MP_DOCTOR_CAT_EMBED_PAGE } from './pageRoutes'

declare module '../../platform/events' {
  interface AppEvents {
    /** The tab container shows the assistant, ready for a consultation. */
    'doctorCat:openConsultation': undefined
  }
}

/** False: the account that is open may not. */
export function openDoctorCatConsultation() {
  if (!guardFamilyNavigation(MP_DOCTOR_CAT_EMBED_PAGE)) return false
  events.emit('doctorCat:openConsultation')
  return true
}

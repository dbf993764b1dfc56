import { apiPost } from '../../core/requests/client'

/** Who a pet is, as its reports name it. */
export const getPetInfo = (petid: number) => apiPost('/account_sys/get_pet_basic_msg', { petid })

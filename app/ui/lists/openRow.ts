import { shallowRef } from 'vue'

/** The row that is swiped open: one at a time, whatever list it belongs to. */
export const openRow = shallowRef<object>()
export const closeRow = () => void (openRow.value = undefined)

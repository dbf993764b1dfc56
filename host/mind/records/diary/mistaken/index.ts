import { care } from './care'
import { litter } from './litter'
import { meals } from './meals'
import { others } from './others'
import { visits } from './visits'

/** They are asked in this order, each of what those before it made of a part. */
export const mistaken = [...visits, ...meals, ...litter, ...care, ...others]

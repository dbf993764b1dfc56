import { amounts } from './amounts'
import { care } from './care'
import { doses } from './doses'
import { drinks } from './drinks'
import { hours } from './hours'
import { litter } from './litter'
import { meals } from './meals'
import { others } from './others'
import { visits } from './visits'
import { weights } from './weights'
import { whose } from './whose'

/** They are asked in this order, each of what those before it made of a part. */
export const mistaken = [
  ...visits,
  ...weights,
  ...meals,
  ...amounts,
  ...drinks,
  ...doses,
  ...litter,
  ...care,
  ...whose,
  ...hours,
  ...others,
]

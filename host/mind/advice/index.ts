import { care } from './care'
import { emergencies } from './emergencies'
import { habits } from './habits'
import { illness } from './illness'

export { aboutFood, unknownFood } from './foods'
export { aboutMedicine } from './medicines'
export type { Advice, Look } from './advice'

/** Tried in this order: what can't wait comes first. Each group has its own words above what is to be done. */
export const advices = [
  { title: '现在先这样做', list: emergencies },
  { title: '可以这样做', list: habits },
  { title: '在家先这样照顾', list: illness },
  { title: '可以这样做', list: care },
].flatMap(({ title, list }) => list.map(advice => ({ title, ...advice })))

export { advices, advise, alert, openings, warn } from './counsel'
export { aboutFood, unknownFood } from './foods'
export { aboutMedicine } from './medicines'
export type { Advice, Look } from './advice'

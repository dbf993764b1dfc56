// The owner: a hand from a lilac sleeve.
import { C } from './colours'
import { type Place, at, box, line, solid } from './pen'

// Closed around something that lies along the x axis; the sleeve is at the right.
export const hand = (place: Place) =>
  at(place, () => [
    solid(box(16, -23, 30, 46, 11), C.deep),
    solid(box(-22, -21, 48, 43, 19), C.skin),
    line('M-12 10L2 10M-13-1L2-1'),
  ])

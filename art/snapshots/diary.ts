// What an owner photographs for the diary: the cat's pictures, each in a room.
import type { Group } from '../group'
import { at } from '../pen'
import care from '../pictures/care'
import diary from '../pictures/diary'
import notices from '../pictures/notices'
import { type Room, inRoom } from '../rooms'

const pictures = Object.assign({}, ...[...care, ...diary, ...notices].map(group => group.pictures)) as Group['pictures']
const snapshot = (picture: string, room: Room): Group['pictures'][string] => {
  const [says, draw] = pictures[`${picture}.png`]!
  return [says, inRoom(room, () => at({ x: 52, y: 52 }, draw))]
}

export default [
  {
    folder: 'diary/photos',
    pixels: 900,
    box: [360, 360],
    pictures: {
      'eat.jpg': snapshot('cat_eat', 'kitchen'),
      'drink.jpg': snapshot('cat_drink', 'kitchen'),
      'play.jpg': snapshot('cat_playplay', 'livingRoom'),
      'nap.jpg': snapshot('cat_loading_0', 'balcony'),
      'brush.jpg': snapshot('cat_brush', 'livingRoom'),
      'bath.jpg': snapshot('cat_bath', 'bathroom'),
      'clinic.jpg': snapshot('cat_treatment', 'clinic'),
      'vaccine.jpg': snapshot('cat_vaccinum', 'clinic'),
    },
  },
] satisfies Group[] as Group[]

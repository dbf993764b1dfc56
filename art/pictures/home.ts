// The icons that home shows first, side by side: phones fetch and read one picture faster than many.
import { iconSheet } from '../../app/ui/media/iconSheet'
import type { Group } from '../group'
import { at, type Ink } from '../pen'
import quick from './quick'
import symbols from './symbols'

const drawings = new Map<string, () => Ink>()
for (const { folder, pictures } of [...quick, ...symbols])
  for (const [file, [, draw]] of Object.entries(pictures)) drawings.set(`${folder}/${file}`, draw)
const side = 256

export default [
  {
    folder: 'images/tabbar',
    pixels: 132 * iconSheet.length,
    box: [side * iconSheet.length, side],
    colours: 128,
    pen: 1.15,
    pictures: {
      'home.png': ['首页', () => iconSheet.map((icon, place) => at({ x: side * place }, drawings.get(icon)!))],
    },
  },
] satisfies Group[]

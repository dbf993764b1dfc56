// The cat that tells how something went.
import { arm, head, lying, sitting, tail } from '../cat'
import type { Group } from '../group'
import { line } from '../pen'
import * as T from '../things'

export default [{
  folder: 'appimages/showtoast', pixels: 288, pictures: {
    'cat_success.png': ['成功', () => {
      const arms = (w?: number) => [arm('M92 206Q38 204 28 152', w), arm('M164 206Q218 204 228 152', w)]
      return [arms(), sitting({ x: 128, y: 184, s: .92 }), arms(0), line('M24 152L23 144M33 150L32 142M232 152L233 144M223 150L224 142'),
        T.tick({ x: 128, y: 56 }), head({ x: 128, y: 146, s: .88, eyes: 'happy', mouth: 'open' }), T.sparkle({ x: 40, y: 62, s: 1.2 }), T.sparkle({ x: 216, y: 62, s: 1.2 })]
    }],
    'cat_error.png': ['出错', () => [
      lying('M14 222C14 186 60 176 128 176C196 176 242 186 242 222Q242 240 226 240L30 240Q14 240 14 222Z'),
      head({ x: 128, y: 170, ears: .85, eyes: 'squeeze', mouth: 'wavy' }), T.alarm({ x: 134, y: 66, r: 10 })]],
    'cat_loading.png': ['等待', () => [
      lying('M14 176C14 110 74 80 132 80C190 80 244 112 242 172C240 220 190 238 130 238C70 238 14 222 14 176Z', 'M0 60L260 60L260 190Q200 180 170 130L0 200Z'),
      head({ x: 108, y: 168, s: .88, ears: .3, eyes: 'closed' }), tail('M228 186Q214 232 142 226', 26), T.zzz({ x: 180, y: 18 })]],
  },
}] satisfies Group[]

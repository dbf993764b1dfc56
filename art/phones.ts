// What an Android phone shows of the app outside of it. `npm run phone` draws it into the project.
import { head, pawprint, sitting, tail } from './cat'
import type { Group } from './group'
import { at } from './pen'

const densities = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 }

export default [
  {
    folder: 'mipmap-xxxhdpi',
    pixels: 432,
    pen: 0.72,
    // Launchers cut it to a shape of their own, of which only the middle is certain.
    pictures: { 'ic_launcher_foreground.png': ['应用图标', () => head({ x: 128, y: 130, s: 0.7, eyes: 'wide' })] },
  },
  {
    folder: 'drawable-xxhdpi',
    pixels: 864,
    pen: 0.72,
    // The system shows it in a circle of two thirds of its width.
    pictures: {
      'splash.png': [
        '启动',
        () =>
          at({ x: 55, y: 58, s: 0.55 }, () => [
            tail('M178 226Q232 230 222 176'),
            sitting({ x: 128, y: 170 }),
            head({ x: 128, y: 80, eyes: 'wide', mouth: 'open' }),
          ]),
      ],
    },
  },
  ...Object.entries(densities).map(([density, scale]): Group => ({
    folder: `drawable-${density}`,
    pixels: 24 * scale,
    // Only its shape counts: the system colours it.
    pictures: { 'ic_notification.png': ['通知', () => pawprint({ x: 128, y: 142, s: 5.2 })] },
  })),
] satisfies Group[] as Group[]

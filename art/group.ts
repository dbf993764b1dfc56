import type { Ink } from './pen'

// Pictures that live in one folder and are made alike. The ending of a name says the format: png, jpg, jpeg, webp or svg.
export interface Group {
  folder: string // under the app's static folder
  pixels: number // width of the file; three for each point of its largest place on screen
  box?: [w: number, h: number] // the paper it is drawn on, 256 × 256 unless told otherwise
  colours?: number // of the palette; more for large pictures with many soft steps
  ground?: string // where it appears, for the contact sheet
  pen?: number // how wide the pen is cut, 1 unless the paper is large
  pictures: Record<string, [says: string, draw: () => Ink]>
}

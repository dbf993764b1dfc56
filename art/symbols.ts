// Line symbols from Phosphor, in the colours of the theme.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { type Ink, at, flat, line, oval } from './pen'

const { resolve } = createRequire(import.meta.url)
const theme = readFileSync(new URL('../app/ui/theme.css', import.meta.url), 'utf8')
export function colour(name: string) {
  const value = theme.match(new RegExp(`--${name}: (#\\w+)`))?.[1]
  if (!value) throw new Error(`The theme has no colour --${name}`)
  return value
}

// name: as in Phosphor, with its weight ("copy-bold"), or without one for the regular weight.
export function symbol(name: string, fill: string, { s = 1, r = 0 } = {}): Ink {
  const weight = name.match(/-(bold|fill)$/)?.[1] ?? 'regular'
  const file = readFileSync(resolve(`@phosphor-icons/core/assets/${weight}/${name}.svg`), 'utf8')
  const shapes = file.replace(/^<svg[^>]*>|<\/svg>$/g, '')
  return at({ x: 128, y: 128, r, s }, () => at({ x: -128, y: -128 }, () => flat(shapes, colour(fill))))
}
export const disc = (fill: string) => flat(oval(128, 128, 122), colour(fill))
export const ring = (c: string) => line('M128 15A113 113 0 0 1 128 241A113 113 0 0 1 128 15', { w: 17, c: colour(c) })

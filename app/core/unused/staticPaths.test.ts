/*
 * Checks that a static path is cut out of styles and addresses without query or hash, and that
 * "mystatic/" doesn't count as the folder.
 */
import { expect, test } from 'vitest'
import { normalizeToStaticPath } from './staticPaths'

test.each([
  ["url('/static/images/noImage.jpg?v=2')", '/static/images/noImage.jpg'],
  [' URL( static/icons/cat.png ) ', '/static/icons/cat.png'],
  ['https://cdn.example/mystatic/a/static/images/b.png#x', '/static/images/b.png'],
  ['https://cdn.example/images/b.png', null],
  [undefined, null],
])('%s holds %s', (value, path) => expect(normalizeToStaticPath(value)).toBe(path))

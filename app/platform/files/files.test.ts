/*
 * Checks the paths that kept files get from their type, how they are shown and dropped, and the
 * sizes that pictures are scaled to. Each case drops the file it kept, as the map of files is
 * shared.
 */
import { expect, test } from 'vitest'
import { displayUrl, dropFile, fileAt, keepFile } from '.'
import { fit } from './pictures'

test.each([
  ['image/jpeg', 'jpg'],
  ['image/png', 'png'],
  ['video/quicktime', 'mov'],
  ['audio/webm;codecs=opus', 'webm'],
  ['audio/mpeg', 'mp3'],
  ['', 'bin'],
])('a file of type "%s" gets a path that ends in .%s', (type, extension) => {
  const path = keepFile(new Blob(['x'], { type }))
  expect(path).toMatch(new RegExp(`^_file/\\d+\\.${extension}$`))
  expect(displayUrl(path)).toMatch(/^blob:/)
  dropFile(path)
  expect(fileAt(path)).toBeUndefined()
})

test('any other address is shown as it is', () => {
  for (const url of ['https://host/a.jpg', '/static/images/a.png', '']) expect(displayUrl(url)).toBe(url)
})

// The last row is scaled by 1920 / 30,000 = 0.064: its short side comes to 0.64 and rounds to 1.
test.each([
  [4000, 3000, 1920, 1440],
  [3000, 4000, 1440, 1920],
  [800, 600, 800, 600],
  [30_000, 10, 1920, 1],
])('a picture of %i × %i is sent as %i × %i', (width, height, ...size) => {
  expect(fit(width, height, 1920)).toEqual(size)
})

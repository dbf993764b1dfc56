/*
 * Checks the drawn curve and its summary on weighings a day apart, passed through `readWeighings`
 * first.
 */
import { expect, test } from 'vitest'
import { drawCurve } from './curve'
import { readWeighings, summarize } from './weights'

const DAY = 86_400
const noon = new Date('2026-03-05T12:00:00+08:00').getTime() / 1000
const weighings = (...weights: number[]) =>
  readWeighings(weights.map((weight, index) => ({ record_ts: String(noon + index * DAY), weight })))

// A single 4 is spread by 0.5 both ways, to 3.5 and 4.5. For 0.3 the lower end stops at 0.
test.each([
  [[4], ['4.5', '4.2', '3.8', '3.5']],
  [[0.3], ['0.8', '0.5', '0.3', '0.0']],
  [
    [4.2, 4.3],
    ['4.4', '4.3', '4.2', '4.1'],
  ],
  [
    [3, 6],
    ['6.0', '5.0', '4.0', '3.0'],
  ],
])('%j kg stand between lines that tell them apart', (weights, labels) => {
  expect(drawCurve(weighings(...weights), 18)!.lines.map(line => line.label)).toEqual(labels)
})

test('of many weighings the newest are drawn, and only dates that have room', () => {
  const { points } = drawCurve(weighings(...Array.from({ length: 25 }, (_, index) => 4 + (index % 3) / 10)), 18)!
  expect([points.length, points[0]!.label]).toEqual([18, '3/12'])
  const dated = points.filter(point => point.dated)
  expect(dated.at(-1)).toBe(points.at(-1))
  // 18 points stand 267 / 17 ≈ 15.7 apart and a label needs 32, so every third is dated, about 47
  // apart.
  expect(dated[1]!.x - dated[0]!.x).toBeGreaterThan(30)
})

test('what a curve says', () => {
  const values = (...weights: number[]) => summarize(weighings(...weights)).map(({ value }) => value)
  // Neither 0 nor -1 counts as a weight, so nothing is left to summarize.
  expect(values(0, -1)).toEqual(['--', '--', '--', '--', '--', '--'])
  expect(values(4.3, 4.1, 4.2)).toEqual(['-0.1kg', '4.3kg', '4.1kg', '3天', '4.2kg', '2026.03.07'])
})

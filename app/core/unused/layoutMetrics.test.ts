/*
 * Checks the computed lengths against one sample phone. Each call gets its screen as an argument,
 * so no result depends on the cached system information.
 */
import { expect, test } from 'vitest'
import * as layout from './layoutMetrics'

const phone = {
  windowWidth: 375,
  windowHeight: 812,
  screenHeight: 812,
  statusBarHeight: 20,
  safeAreaInsets: { top: 18, bottom: 34 },
}

test('places things under the bar of a phone', () => {
  // At 375 wide a design unit is half a pixel, and the larger top inset, 20, counts. So the filter
  // bar lies at 20 + 200 / 2 = 120.
  expect([
    layout.getRecordFixedDateBarTopPx(phone),
    layout.getRecordFixedBarsStyle(phone).fixedFilterBarStyle.top,
    layout.getRecordTopSpacerFallbackPx(true, phone),
    layout.getRecordMpStickyHeaderPlaceholderPx({}, phone),
    layout.getRecordMpStickyHeaderPlaceholderPx({ headerPx: 99.6 }, phone),
    layout.getMailIconTopPx(phone),
    layout.getCenterContentWrapperStyle(phone),
    layout.getInventoryTopSpacerFallbackPx(phone),
    layout.getInventoryLayoutMetrics(phone).scrollSpacerSelectionPx,
  ]).toEqual([80, '120px', 92, 142, 116, 34, { paddingTop: '85px', height: '732px' }, 186, 117])
})

// The tab bar takes 75 + 34 = 109 and the plain bar 64: 812 - 64 - 109 = 639.
test.each([
  ['which the window leaves out', { windowHeight: 748 }, 639],
  ['which lies over the window', {}, 639],
  ['on a tiny screen', { windowHeight: 90, screenHeight: 90 }, 0],
])('leaves room for a plain bar, %s', (_, screen, height) =>
  expect(layout.computeMpEmbedContentAreaHeightPx({ ...phone, ...screen })).toBe(height),
)

import { systemInfo, type SystemInfo } from '../../platform/system'

/**
 * Lengths in pixels for scripts that place something by hand. Pages don't need them: QyPage keeps clear of the bar and
 * the insets by itself.
 */
type Info = Pick<SystemInfo, 'windowWidth' | 'windowHeight' | 'screenHeight' | 'statusBarHeight' | 'safeAreaInsets'>

export const QY_NAV_BAR_BODY_RPX = 120
export const CENTER_CONTENT_TOP_EXTRA_RPX = 10
export const INVENTORY_FILTER_RESULT_COUNT_ROW_EXTRA_RPX = 40
export const MP_TAB_BAR_HEIGHT_RPX = 150
export const MP_TAB_SHELL_NAV_BAR_BG_HEX = '#e1bee7'

let cached: SystemInfo | undefined

/** One look at the screen serves all that is computed in one go. Later the window may have another size. */
export function getSystemInfoCached(): Info {
  if (!cached) queueMicrotask(invalidateSystemInfoCache)
  return (cached ??= systemInfo())
}
export const invalidateSystemInfoCache = () => void (cached = undefined)

/** Design units: 750 are the width of the app's frame. */
export const rpxToPx = (value: number, width = getSystemInfoCached().windowWidth || 375) => (value / 750) * width
const px = (value: number, { windowWidth }: Info) => rpxToPx(value, windowWidth || 375)

export const getEffectiveTopInsetPx = ({ safeAreaInsets, statusBarHeight } = getSystemInfoCached()) =>
  Math.max(safeAreaInsets.top, statusBarHeight)
export const getEffectiveBottomInsetPx = ({ safeAreaInsets } = getSystemInfoCached()) => safeAreaInsets.bottom

/** So many design units below the phone's own status bar. */
const below =
  (rpx: number) =>
  (info = getSystemInfoCached()) =>
    getEffectiveTopInsetPx(info) + px(rpx, info)
const gap =
  (rpx: number) =>
  (info = getSystemInfoCached(), gapRpx = rpx) =>
    px(gapRpx, info)

// The log

/** The lower edge of the navigation bar. */
export const getRecordFixedDateBarTopPx = below(QY_NAV_BAR_BODY_RPX)
export const getRecordFixedFilterBarTopPx = below(QY_NAV_BAR_BODY_RPX + 80)
export const getRecordFixedBarsStyle = (info = getSystemInfoCached()) => ({
  fixedDateBarStyle: { top: `${getRecordFixedDateBarTopPx(info)}px` },
  fixedFilterBarStyle: { top: `${getRecordFixedFilterBarTopPx(info)}px` },
})
export const getRecordListGapPx = gap(32)
export const getRecordTopSpacerFallbackPx = (filterRowShown: boolean, info = getSystemInfoCached(), gapRpx = 32) =>
  px((filterRowShown ? 152 : 80) + gapRpx, info)
export const getRecordMpStickyHeaderPlaceholderPx = (
  { headerPx = 0 }: { headerPx?: number } = {},
  info = getSystemInfoCached(),
) => (headerPx > 0 ? Math.round(headerPx) : px(100 + 64 + 88, info)) + px(32, info)

// Home and the person's own page

export const getHomeTopModalStyle = (info = getSystemInfoCached()) => ({ paddingTop: `${below(8)(info)}px` })
/** Centred on the row with the pet's name. */
export const getMailIconTopPx = (info = getSystemInfoCached()) => below(8)(info) + Math.round(px(88, info) / 2) - 12
export function getCenterContentWrapperStyle(info = getSystemInfoCached(), extraRpx = CENTER_CONTENT_TOP_EXTRA_RPX) {
  const bar = getRecordFixedDateBarTopPx(info)
  const height = info.windowHeight ? `${info.windowHeight - bar}px` : `calc(100vh - ${bar}px)`
  return { paddingTop: `${bar + px(extraRpx, info)}px`, height }
}

// Stock

export const getInventorySubpageContentPaddingTopPx = below(QY_NAV_BAR_BODY_RPX)
export const getInventoryScrollTopSpacerNormalPx = below(QY_NAV_BAR_BODY_RPX + 204)
export const getInventoryScrollTopSpacerSelectionPx = below(194)
export const getInventoryListGapPx = gap(8)
export const getInventoryTopSpacerFallbackPx = (info = getSystemInfoCached(), gapRpx = 8) =>
  getInventoryScrollTopSpacerNormalPx(info) + px(gapRpx, info)
export const getInventoryScanToggleTopPx = below(QY_NAV_BAR_BODY_RPX + 20)
export const getInventoryLayoutMetrics = (info = getSystemInfoCached()) => ({
  searchFilterTopPx: getInventorySubpageContentPaddingTopPx(info),
  scrollSpacerNormalPx: getInventoryScrollTopSpacerNormalPx(info),
  scrollSpacerSelectionPx: getInventoryScrollTopSpacerSelectionPx(info),
})

// The log and the stock as pages of their own, between a plain bar above and a tab bar below

const tabBarPx = (info: Info) => px(MP_TAB_BAR_HEIGHT_RPX, info) + info.safeAreaInsets.bottom

export function computeMpEmbedContentAreaHeightPx(info = getSystemInfoCached()) {
  const { windowHeight, screenHeight, statusBarHeight } = info
  const underBar = (screenHeight || windowHeight) - Math.round(statusBarHeight + 44)
  // The window may leave out the bar already, give or take a few pixels.
  const height = windowHeight && windowHeight <= underBar + 8 ? windowHeight : underBar
  return Math.max(0, Math.round(height - tabBarPx(info)))
}

export const packMpEmbedContentAreaFlexStyle = (info = getSystemInfoCached()) => ({
  display: 'flex',
  flexDirection: 'column',
  flex: '1',
  minHeight: '0',
  width: '100%',
  boxSizing: 'border-box',
  paddingBottom: `${Math.round(tabBarPx(info))}px`,
})

import { systemInfo, type SystemInfo } from '../platform/system'

/**
 * Lengths in pixels for scripts that place something by hand. Pages don't need them: QyPage keeps clear of the bar and
 * the insets by itself.
 */
type Info = Pick<SystemInfo, 'windowWidth' | 'windowHeight' | 'statusBarHeight' | 'safeAreaInsets'>

export const QY_NAV_BAR_BODY_RPX = 120

/** Design units: 750 are the width of the app's frame. */
export const rpxToPx = (value: number, width = systemInfo().windowWidth || 375) => (value / 750) * width

export const getEffectiveTopInsetPx = ({ safeAreaInsets, statusBarHeight }: Info = systemInfo()) =>
  Math.max(safeAreaInsets.top, statusBarHeight)
export const getEffectiveBottomInsetPx = ({ safeAreaInsets }: Info = systemInfo()) => safeAreaInsets.bottom

const belowInset = (rpx: number, info: Info) => getEffectiveTopInsetPx(info) + rpxToPx(rpx, info.windowWidth || 375)

/** The lower edge of the navigation bar. */
export const getRecordFixedDateBarTopPx = (info: Info = systemInfo()) => belowInset(QY_NAV_BAR_BODY_RPX, info)
export const getRecordFixedFilterBarTopPx = (info: Info = systemInfo()) => belowInset(QY_NAV_BAR_BODY_RPX + 80, info)
/** Centred on the row with the pet's name. */
export const getMailIconTopPx = (info: Info = systemInfo()) =>
  belowInset(8, info) + Math.round(rpxToPx(88, info.windowWidth || 375) / 2) - 12
export const getInventoryScanToggleTopPx = (info: Info = systemInfo()) => belowInset(QY_NAV_BAR_BODY_RPX + 20, info)

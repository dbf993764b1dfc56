import type { LaunchOptions } from '../../platform/lifecycle'
import { navigateTo } from '../../platform/pages'

/** The app was opened by the link on a gift's card: its code stands in the form at once. */
export function openGiftLink({ path, query }: LaunchOptions) {
  if (!/^\/qy\/redeem(\/|$)/.test(path)) return
  const code = query.code || query.redeem_code
  const page = '/pages/redeem-gifts/redeem-gifts'
  void navigateTo(code ? `${page}?redeem_code=${encodeURIComponent(code)}` : page)
}

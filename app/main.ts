import { createApp } from 'vue'
import './ui/text/letters.css'
import './ui/theme.css'
import './ui/frame.css'
import { askDevicePrivacy } from './account/devicePrivacy'
import { keepInvitation } from './account/invitations'
import App from './App.vue'
import { keepSharedFeed } from './community/web/communityNavigate'
import { LOGIN_PAGE, TABBAR_PAGE } from './core/pageRoutes'
import { isLoggedIn } from './core/session/session'
import { startApp } from './core/start/start'
import { openGiftLink } from './gifts/orders/giftLink'
import { launched, startLaunchScreen } from './platform/launchScreen'
import { mendMissingParts } from './platform/missingParts'
import { keepOffline } from './platform/offline/keepOffline'
import { launchOptions, startPages } from './platform/pages'
import { startPhone } from './platform/phone'
import { openStorage } from './platform/storage'
import { routes } from './routes'
import { hideBrokenPictures } from './ui/media/brokenPictures'
import { startTypeface } from './ui/text/typeface'

async function start() {
  const stored = openStorage()
  const shell = startPhone()
  if (shell) {
    await Promise.all([shell, stored])
    await askDevicePrivacy()
  }
  startLaunchScreen()
  void startTypeface()
  void launched.then(keepOffline)
  hideBrokenPictures()
  mendMissingParts()
  createApp(App).mount('#app')
  await stored
  const launch = launchOptions()
  keepInvitation(launch)
  keepSharedFeed(launch)
  startApp()
  await startPages(routes, () => (isLoggedIn.value ? TABBAR_PAGE : LOGIN_PAGE))
  openGiftLink(launch)
}
void start()

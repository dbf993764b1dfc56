import { createApp } from 'vue'
import './ui/text/letters.css'
import './ui/theme.css'
import './ui/frame.css'
import { askDevicePrivacy } from './account/devicePrivacy'
import App from './App.vue'
import { LOGIN_PAGE, TABBAR_PAGE } from './core/ways/pageRoutes'
import { isLoggedIn } from './core/session/session'
import { startApp } from './core/start/start'
import { startLinks } from './links'
import { launched, startLaunchScreen } from './platform/phone/launchScreen'
import { keepFocus } from './platform/focus'
import { mendMissingParts } from './platform/offline/missingParts'
import { keepOffline } from './platform/offline/keepOffline'
import { startPages } from './platform/pages'
import { startPhone } from './platform/phone'
import { openStorage } from './platform/storage'
import { routes } from './routes'
import { hideBrokenPictures } from './ui/media/brokenPictures'
import { startTypeface } from './ui/text/typeface'

/** A stranger can't do without a network. The rest of the app comes to those who begin to sign in. */
const stays = () => isLoggedIn.value || new Promise(begin => addEventListener('input', begin, { once: true }))

async function start() {
  const stored = openStorage()
  const shell = startPhone()
  if (shell) {
    await Promise.all([shell, stored])
    await askDevicePrivacy()
  }
  startLaunchScreen()
  void startTypeface()
  void launched.then(stays).then(keepOffline)
  hideBrokenPictures()
  keepFocus()
  mendMissingParts()
  createApp(App).mount('#app')
  await stored
  await startLinks()
  startApp()
  await startPages(routes, () => (isLoggedIn.value ? TABBAR_PAGE : LOGIN_PAGE))
}
void start()

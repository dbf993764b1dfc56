import { createApp } from 'vue'
import './ui/fonts.css'
import './ui/theme.css'
import './ui/frame.css'
import { keepInvitation } from './account/invitations'
import App from './App.vue'
import { LOGIN_PAGE, TABBAR_PAGE } from './core/pageRoutes'
import { isLoggedIn } from './core/session/session'
import { startApp } from './core/start/start'
import { startLaunchScreen } from './platform/launchScreen'
import { mendMissingParts } from './platform/missingParts'
import { keepOffline } from './platform/offline/keepOffline'
import { launchOptions, startPages } from './platform/pages'
import { openStorage } from './platform/storage'
import { routes } from './routes'
import { hideBrokenPictures } from './ui/brokenPictures'

startLaunchScreen(keepOffline)
hideBrokenPictures()
mendMissingParts()
const stored = openStorage()
createApp(App).mount('#app')
await stored
keepInvitation(launchOptions())
startApp()
await startPages(routes, () => (isLoggedIn.value ? TABBAR_PAGE : LOGIN_PAGE))

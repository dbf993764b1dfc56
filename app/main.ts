import { createApp } from 'vue'
import './ui/fonts.css'
import './ui/theme.css'
import './ui/frame.css'
import App from './App.vue'
import { startLaunchScreen } from './platform/launchScreen'
import { keepOffline } from './platform/offline/keepOffline'
import { startPages } from './platform/pages'
import { openStorage } from './platform/storage'
import { routes } from './routes'

startLaunchScreen(keepOffline)
await openStorage()
createApp(App).mount('#app')
await startPages(routes)

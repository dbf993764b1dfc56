import { createApp, h } from 'vue'
import '../../../app/ui/theme.css'
import '../../../app/ui/frame.css'
import * as files from '../../../app/platform/files'
import { startLifecycle } from '../../../app/platform/lifecycle'
import { mendMissingParts } from '../../../app/platform/offline/missingParts'
import * as notices from '../../../app/platform/notices'
import { keepOffline } from '../../../app/platform/offline/keepOffline'
import * as pickers from '../../../app/platform/files/pickers'
import * as pages from '../../../app/platform/pages'
import PageStack from '../../../app/platform/pages/PageStack.vue'
import * as system from '../../../app/platform/system'
import { anyStorage, openStorage, storage, storageSaved } from '../../../app/platform/storage'

/** The platform without the app: one plain page under many addresses, and everything within reach of the tests. */
export type Stage = typeof files &
  typeof pickers &
  typeof system &
  typeof notices &
  typeof pages & {
    storage: typeof anyStorage & Omit<typeof storage, 'get' | 'set'>
    storageSaved: typeof storageSaved
    keepOffline: typeof keepOffline
    log: string[]
    version: string
    /** Of the page that opened last. */
    reachBottom?: () => void
    pullDown?: () => Promise<void>
  }
declare global {
  interface ImportMetaEnv {
    readonly VERSION: string
  }
  interface Window {
    stage: Stage
  }
}
const log: string[] = []
window.stage = {
  ...files,
  ...pickers,
  ...system,
  ...notices,
  ...pages,
  storage: { ...storage, ...anyStorage },
  storageSaved,
  keepOffline,
  log,
  version: import.meta.env.VERSION,
}

const load = () => import('./StagePage.vue')
const route = (path: string, settings: Partial<pages.Route> = {}) => ({
  path,
  title: path,
  load,
  colours: 'grey',
  ...settings,
})

async function start() {
  mendMissingParts()
  await openStorage()
  createApp({ render: () => h(PageStack) }).mount('#app')
  startLifecycle(pages.launchOptions(), {
    launch: options => void log.push(`app launch ${JSON.stringify(options)}`),
    show: () => void log.push('app show'),
    hide: () => void log.push('app hide'),
  })
  await pages.startPages([
    route('/pages/home', { quit: true }),
    route('/pages/a'),
    route('/pages/b'),
    route('/pages/plain', { title: '用户协议', plainBar: true }),
    route('/pages/late', { load: () => import('./LatePage.vue') }),
  ])
  log.push('started')
}
void start()

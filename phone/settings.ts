import type { CapacitorConfig } from '@capacitor/cli'
import { appIdentity } from '../app/core/start/appIdentity'

/** What makes the shells a maker's own. README.md says what each setting is for. */
export function readSettings(env: Record<string, string | undefined>) {
  const { VITE_API_HOST: host = '', VITE_SITE: site = host, SHARETRACE_APP_KEY: appKey, SHARETRACE_LINKS } = env
  const web = site.startsWith('https:') ? [new URL(site).hostname] : []
  return {
    appId: env.APP_ID || 'com.tabiro.app',
    /** Links of these schemes open the app, and on an iPhone so do those to these hosts. */
    schemes: ['tabiro', ...(appKey ? [`st${appKey}`] : [])],
    linkHosts: [...web, ...(appKey && SHARETRACE_LINKS ? [`${appKey}.${SHARETRACE_LINKS}`] : [])],
    /** A host in one's own network has no https. */
    plain: Object.entries(env).some(([name, value]) => name.startsWith('VITE_') && value?.startsWith('http:')),
    firebase: env.FIREBASE,
    appleTeam: env.APPLE_TEAM,
    installTrace: appKey ? { appKey } : undefined,
    wechat: env.WECHAT_APP_ID ? { appId: env.WECHAT_APP_ID, universalLink: env.WECHAT_LINK } : undefined,
  }
}
export type Settings = ReturnType<typeof readSettings>

/** What the native side of both shells reads. */
export const capacitorConfig = ({ appId, plain, installTrace, wechat }: Settings): CapacitorConfig => ({
  appId,
  appName: appIdentity.name,
  webDir: 'app',
  // A page that came by https gets nothing from a host without it.
  server: { androidScheme: plain ? 'http' : 'https' },
  plugins: {
    // The app closes it.
    SplashScreen: { launchAutoHide: false, launchFadeOutDuration: 200 },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#8a5cb0' },
    // Added by whoever has them.
    InstallTrace: installTrace,
    WeChat: wechat,
  },
})

import { ref } from 'vue'
import { App } from '@capacitor/app'
import { Capacitor, registerPlugin, type PermissionState } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { LocalNotifications } from '@capacitor/local-notifications'
import { PushNotifications, type PermissionStatus, type PushNotificationSchema } from '@capacitor/push-notifications'
import { Share } from '@capacitor/share'
import { SplashScreen } from '@capacitor/splash-screen'
import { SignInWithApple } from '@capacitor-community/apple-sign-in'
import { InAppReview } from '@capacitor-community/in-app-review'
import { Badge } from '@capawesome/capacitor-badge'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { asText } from '../files'
import { phone, type CarrierSignIn, type InstallTrace, type Phone, type WeChat } from '.'

// The phone's side of index.ts. Only a shell loads it.

/** What the native side of the bridge holds. */
const { PluginHeaders = [] } = Capacitor as typeof Capacitor & {
  PluginHeaders?: { name: string; methods: { name: string }[] }[]
}

/**
 * Whoever makes the shells may put a plugin of this name into them. The bridge would pretend that it has every method:
 * those that it lacks are missing here.
 */
function added<Plugin extends object>(name: string) {
  const header = PluginHeaders.find(each => each.name === name)
  if (!header) return
  const plugin = registerPlugin<Plugin>(name)
  return Object.fromEntries(header.methods.map(({ name }) => [name, plugin[name as keyof Plugin]])) as Plugin
}

const permission = ref<PermissionState>('prompt')
async function take({ receive }: PermissionStatus) {
  // An Android before 13 always says yes, whatever was switched off in its settings.
  const off = phone.system === 'android' && !(await LocalNotifications.areEnabled()).value
  permission.value = off && receive === 'granted' ? 'denied' : receive
}
const look = async () => take(await PushNotifications.checkPermissions())

function clientId() {
  return new Promise<string>((resolve, reject) => {
    const hearing = [
      PushNotifications.addListener('registration', ({ value }) => end(() => resolve(value))),
      PushNotifications.addListener('registrationError', ({ error }) => end(() => reject(new Error(error)))),
    ]
    const end = (tell: () => void) => {
      tell()
      for (const each of hearing) void each.then(listener => listener.remove())
    }
    Promise.all(hearing)
      .then(() => PushNotifications.register())
      .catch(error => end(() => reject(error)))
  })
}

/** What the sender wrote lies in `data`; the rest is what the system shows. */
const messageOf = ({ title, body, data }: PushNotificationSchema) => ({ title, content: body, ...data })

const push: NonNullable<Phone['push']> = {
  clientId,
  unregister: () => PushNotifications.unregister(),
  allowed: () => permission.value === 'granted',
  undecided: () => permission.value === 'prompt',
  async askPermission() {
    await take(await PushNotifications.requestPermissions())
    return push.allowed()
  },
  listen(hear) {
    void PushNotifications.addListener('pushNotificationReceived', notice => hear('receive', messageOf(notice)))
    void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
      hear('click', messageOf(notification)),
    )
    void LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) =>
      hear('click', notification.extra),
    )
  },
  notify({ title, content, message }) {
    // The system wants a 32-bit number that no other notice has.
    const id = Date.now() % 2 ** 31
    void LocalNotifications.schedule({ notifications: [{ id, title, body: content, extra: message }] })
  },
  setBadge: count => void Badge.set({ count }),
  clearNotices: () => void PushNotifications.removeAllDeliveredNotifications(),
}

async function appleSignIn() {
  try {
    // The first two are for other systems.
    return (await SignInWithApple.authorize({ clientId: '', redirectURI: '', scopes: 'email name' })).response
  } catch (error) {
    // The system's sentence is all that comes of a failure. This number in it stands for a change of mind.
    if (!/\b1001\b/.test((error as Error).message)) throw error
  }
}

export async function startShell() {
  const system = Capacitor.getPlatform() as 'ios' | 'android'
  Object.assign(phone, {
    system,
    // Some shells are made without it.
    push: Capacitor.isPluginAvailable('PushNotifications') ? push : undefined,
    links: {
      // After a reload it is an old one.
      launch: async () => (history.state ? undefined : (await App.getLaunchUrl())?.url),
      listen: hear => void App.addListener('appUrlOpen', ({ url }) => hear(url)),
    },
    async openSettings() {
      await NativeSettings.open({
        optionAndroid: AndroidSettings.AppNotification,
        optionIOS: IOSSettings.AppNotification,
      })
    },
    async openDocument(document, name) {
      const [, data = ''] = (await asText(document)).split(',')
      const { uri } = await Filesystem.writeFile({ path: name, data, directory: Directory.Cache })
      // It also fails when nothing was chosen.
      await Share.share({ title: name, files: [uri] }).catch(() => {})
    },
    closeLaunchScreen: () => void SplashScreen.hide(),
    carrier: added<CarrierSignIn>('CarrierSignIn'),
    installTrace: added<InstallTrace>('InstallTrace'),
    wechat: added<WeChat>('WeChat'),
    ...(system === 'ios'
      ? {
          askForReview: () => InAppReview.requestReview(),
          appleSignIn,
        }
      : { exit: () => void App.exitApp() }),
  } satisfies Phone)
  // Without it, "back" on the first page does nothing.
  if (system === 'android')
    void App.addListener('backButton', ({ canGoBack }) => (canGoBack ? history.back() : void App.minimizeApp()))
  if (!phone.push) return
  await look()
  void App.addListener('resume', look)
}

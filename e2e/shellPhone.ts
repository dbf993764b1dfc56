import type { Page } from '@playwright/test'
import { store } from './fixtures'

/** What each plugin's methods answer when a journey says nothing else. */
const ANSWERS = {
  'PushNotifications.checkPermissions': { receive: 'prompt' },
  'PushNotifications.requestPermissions': { receive: 'granted' },
  'PushNotifications.register': {},
  'PushNotifications.unregister': {},
  'PushNotifications.removeAllDeliveredNotifications': {},
  'LocalNotifications.areEnabled': { value: true },
  'LocalNotifications.schedule': {},
  'Badge.set': {},
  'App.getLaunchUrl': {},
  'App.exitApp': {},
  'App.minimizeApp': {},
  'SplashScreen.hide': {},
  'NativeSettings.open': { status: true },
  'InAppReview.requestReview': {},
  'Filesystem.writeFile': { uri: 'file:///cache/report.pdf' },
  'Share.share': {},
  'SignInWithApple.authorize': { response: { identityToken: 'apple' } },
}
type Answers = Record<string, unknown>

declare global {
  interface Window {
    shellPhone: {
      /** Every call of a plugin, in order, as "Plugin.method". */
      calls: { name: string; options: unknown }[]
      /**
       * What methods answer. `{ error }` makes one fail with it, `{ hangs: true }` never answers; one with
       * `{ callsBack: true }` hears what is told under its own name.
       */
      answers: Answers
      /** Something happens on the phone. It waits until the app listens, also through its start. */
      tell(plugin: string, event: string, data: unknown): void
    }
  }
}

/**
 * A phone of the tests' own: it plays the native side, so that the app believes to run in a shell. Call it before the app
 * opens. More `answers` add plugins or change what these say; a plugin that has none isn't there. The privacy prompt of an
 * Android phone was agreed to, if `agreed` doesn't say otherwise.
 */
export async function inShell(page: Page, system: 'ios' | 'android', answers: Answers = {}, agreed = true) {
  if (agreed) await page.addInitScript(store, [['privacy_consent_v1', true]] satisfies [string, unknown][])
  await page.addInitScript(
    ({ system, answers }) => {
      type Hear = (data: unknown) => void
      const listeners = new Map<string, Hear[]>()
      const waiting = new Map<string, unknown[]>()
      const phone: Window['shellPhone'] = {
        calls: [],
        answers,
        tell(plugin, event, data) {
          const name = `${plugin}.${event}`
          const hearing = listeners.get(name)
          if (hearing) hearing.forEach(hear => hear(data))
          else waiting.set(name, [...(waiting.get(name) ?? []), data])
        },
      }
      function listen(plugin: string, event: string, hear: Hear) {
        const name = `${plugin}.${event}`
        listeners.set(name, [...(listeners.get(name) ?? []), hear])
        waiting.get(name)?.forEach(hear)
        waiting.delete(name)
        return name
      }
      const callsBack = (name: string) =>
        !!((answers as Answers)[name] as { callsBack?: boolean } | undefined)?.callsBack
      const plugins = new Map<string, { name: string; rtype: string }[]>()
      for (const name of Object.keys(answers)) {
        const [plugin = '', method = ''] = name.split('.')
        const callbacks = ['addListener', 'removeListener'].map(each => ({ name: each, rtype: 'callback' }))
        plugins.set(plugin, [
          ...(plugins.get(plugin) ?? callbacks),
          { name: method, rtype: callsBack(name) ? 'callback' : 'promise' },
        ])
      }
      const bridge = {
        PluginHeaders: Array.from(plugins, ([name, methods]) => ({ name, methods })),
        nativeCallback(plugin: string, method: string, options: { eventName: string }, hear: Hear) {
          if (method === 'addListener') return listen(plugin, options.eventName, hear)
          if (callsBack(`${plugin}.${method}`)) return listen(plugin, method, hear)
          const name = `${plugin}.${options.eventName}`
          listeners.set(
            name,
            (listeners.get(name) ?? []).filter(each => each !== hear),
          )
        },
        async nativePromise(plugin: string, method: string, options: unknown) {
          const name = `${plugin}.${method}`
          phone.calls.push({ name, options })
          const answer = phone.answers[name] as { error?: object; hangs?: boolean } | undefined
          if (answer?.hangs) await new Promise(() => {})
          if (answer?.error) throw Object.assign(new Error(), answer.error)
          if (name === 'PushNotifications.register')
            setTimeout(() => phone.tell('PushNotifications', 'registration', { value: 'shell-phone' }))
          return answer
        },
      }
      const side = system === 'ios' ? { webkit: { messageHandlers: { bridge: {} } } } : { androidBridge: {} }
      Object.assign(window, side, { Capacitor: bridge, shellPhone: phone })
    },
    { system, answers: { ...ANSWERS, ...answers } },
  )
}

/** The options of every call of one method so far. */
export const called = (page: Page, name: string) =>
  page.evaluate(name => window.shellPhone.calls.filter(call => call.name === name).map(call => call.options), name)

/** From now on these methods answer something else. */
export const nowAnswers = (page: Page, answers: Answers) =>
  page.evaluate(answers => void Object.assign(window.shellPhone.answers, answers), answers)

import { readonly, ref } from 'vue'

export interface LaunchOptions {
  path: string
  query: Record<string, string>
}

export interface AppHooks {
  /** Once. The show hook follows without waiting for it. */
  launch(options: LaunchOptions): void
  /** At the start and each time the app comes back to the front. */
  show(options: LaunchOptions): void
  hide(): void
}

const front = ref(typeof document === 'undefined' || document.visibilityState !== 'hidden')

/** The app is in front, not behind another one. */
export const appShown = readonly(front)

export function startLifecycle(options: LaunchOptions, hooks: AppHooks) {
  hooks.launch(options)
  hooks.show(options)
  document.addEventListener('visibilitychange', () => {
    const now = document.visibilityState !== 'hidden'
    if (now === front.value) return
    front.value = now
    if (now) hooks.show({ path: options.path, query: {} })
    else hooks.hide()
  })
}

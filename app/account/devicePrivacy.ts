import { createApp } from 'vue'
import { phone } from '../platform/phone'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    /** What the prompt said in its first version was agreed to. */
    privacy_consent_v1: true
  }
}

const waiting: (() => void)[] = []

/** Whether what reads the device may start. An iPhone asks by itself; in a browser nothing of the kind ever runs. */
export const isDevicePrivacyAgreed = () =>
  phone.system === 'ios' || (phone.system === 'android' && storage.has('privacy_consent_v1'))

/** Runs it now or once it was agreed to. */
export function whenDevicePrivacyAgreed(run: () => void) {
  if (isDevicePrivacyAgreed()) run()
  else waiting.push(run)
}

/** The first start on an Android phone waits here for an answer. There is no way on without one. */
export async function askDevicePrivacy() {
  if (phone.system !== 'android' || isDevicePrivacyAgreed()) return
  const { default: DevicePrivacyPrompt } = await import('./DevicePrivacyPrompt.vue')
  // Nothing of the app stands yet that it could be a part of.
  const place = document.getElementById('frame')!.appendChild(document.createElement('div'))
  await new Promise<void>(agree => {
    const prompt = createApp(DevicePrivacyPrompt, {
      onAgree() {
        prompt.unmount()
        place.remove()
        agree()
      },
    })
    prompt.mount(place)
    phone.closeLaunchScreen?.()
  })
  storage.set('privacy_consent_v1', true)
  waiting.splice(0).forEach(run => run())
}

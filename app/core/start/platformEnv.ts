import { systemInfo } from '../../platform/system'

const squeeze = (text: string) => text.replace(/\s/g, '')

export function getRuntimePlatform() {
  const { platform, osName, runtime } = systemInfo()
  if (/harmony|ohos/i.test(platform + osName)) return 'harmony'
  return runtime === 'app' ? platform : 'web'
}

export const isIOS = () => systemInfo().platform === 'ios'
export const isAndroid = () => systemInfo().platform === 'android'
/** Inside the phone's shell, not in a browser. */
export const isAppPlus = () => systemInfo().runtime === 'app'

export function getDeviceBrand() {
  const { brand, deviceBrand } = systemInfo()
  return (brand || deviceBrand).trim()
}

/** The system's name and version in one word. */
export function getDevVersion() {
  const { osName, osVersion, system } = systemInfo()
  return squeeze(osName && osVersion ? osName + osVersion : system)
}

import { copyFile, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build, parse } from 'plist'
import sharp from 'sharp'
import { appIdentity } from '../app/core/start/appIdentity'
import { edit } from './edit'
import type { Settings } from './settings'

/** What the system says when it asks for the user. */
const REASONS = {
  NSUserNotificationsUsageDescription: '我们需要通知权限来向您发送重要消息',
  NSMicrophoneUsageDescription: '我们需要使用您的麦克风进行语音识别和录音功能，为您提供更便捷的语音交互体验',
  NSBluetoothAlwaysUsageDescription: '我们需要蓝牙权限来连接宠物设备',
  NSBluetoothPeripheralUsageDescription: '我们需要蓝牙权限来连接宠物设备',
  NSCameraUsageDescription: '我们需要相机权限来拍摄宠物照片',
  NSPhotoLibraryUsageDescription: '我们需要访问相册来选择宠物照片',
  // A picture that is held can be saved to the phone.
  NSPhotoLibraryAddUsageDescription: '我们需要访问相册来保存您选择的图片',
  NSLocationWhenInUseUsageDescription: '我们需要位置权限来提供基于位置的服务',
  NSLocationAlwaysAndWhenInUseUsageDescription: '我们需要位置权限来提供基于位置的服务',
}

const SCENES = {
  UIApplicationSupportsMultipleScenes: false,
  UISceneConfigurations: {
    UIWindowSceneSessionRoleApplication: [
      { UISceneConfigurationName: 'App', UISceneDelegateClassName: '$(PRODUCT_MODULE_NAME).SceneDelegate' },
    ],
  },
}

const information = ({ appId, schemes, wechat, plain }: Settings) => ({
  ...REASONS,
  CFBundleDevelopmentRegion: 'zh-Hans',
  CFBundleLocalizations: ['zh-Hans'],
  CFBundleURLTypes: [{ CFBundleURLName: appId, CFBundleURLSchemes: [...schemes, ...(wechat ? [wechat.appId] : [])] }],
  UIApplicationSceneManifest: SCENES,
  UIStatusBarStyle: 'UIStatusBarStyleDarkContent',
  UIUserInterfaceStyle: 'Light',
  ...(wechat && { LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI'] }),
  ...(plain && { NSAppTransportSecurity: { NSAllowsArbitraryLoadsInWebContent: true } }),
})

const rights = ({ linkHosts }: Settings) => ({
  // A build for the store gets "production" from its profile.
  'aps-environment': 'development',
  'com.apple.developer.applesignin': ['Default'],
  'com.apple.developer.associated-domains': linkHosts.map(host => `applinks:${host}`),
})

/** What the app sends to its host, by Apple's names; all of it belongs to an account, and the app needs it to work. */
const COLLECTED = [
  'Name',
  'EmailAddress',
  'PhoneNumber',
  'PhysicalAddress',
  'EmailsOrTextMessages',
  'PhotosorVideos',
  'AudioData',
  'CustomerSupport',
  'OtherUserContent',
  'UserID',
  'DeviceID',
]

/** The store takes no app without it. */
const PRIVACY = {
  NSPrivacyTracking: false,
  NSPrivacyTrackingDomains: [],
  NSPrivacyCollectedDataTypes: COLLECTED.map(name => ({
    NSPrivacyCollectedDataType: `NSPrivacyCollectedDataType${name}`,
    NSPrivacyCollectedDataTypeLinked: true,
    NSPrivacyCollectedDataTypeTracking: false,
    NSPrivacyCollectedDataTypePurposes: ['NSPrivacyCollectedDataTypePurposeAppFunctionality'],
  })),
  // Documents that are handed to the phone, and the number on the app's icon.
  NSPrivacyAccessedAPITypes: Object.entries({ FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }).map(
    ([name, reason]) => ({
      NSPrivacyAccessedAPIType: `NSPrivacyAccessedAPICategory${name}`,
      NSPrivacyAccessedAPITypeReasons: [reason],
    }),
  ),
}

/** Changes by which the project puts another file of the app's folder into the app. */
function addResource(name: string, type: string) {
  const [file, use] = ['7AB120000000000000000001', '7AB120000000000000000002']
  return {
    '/* End PBXBuildFile section */': `		${use} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${file} /* ${name} */; };
/* End PBXBuildFile section */`,
    '/* End PBXFileReference section */': `		${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = ${type}; path = ${name}; sourceTree = "<group>"; };
/* End PBXFileReference section */`,
    '				504EC3131FED79650016851F /* Info.plist */,\n': `				504EC3131FED79650016851F /* Info.plist */,
				${file} /* ${name} */,\n`,
    '				2FAD9763203C412B000D30F8 /* config.xml in Resources */,\n': `				2FAD9763203C412B000D30F8 /* config.xml in Resources */,
				${use} /* ${name} in Resources */,\n`,
  }
}

/** Turns the template's project into ours. */
export async function shapeIos(project: string, settings: Settings) {
  const { versionName, versionCode } = appIdentity
  const app = join(project, 'App/App')
  await edit(join(project, 'App/App.xcodeproj/project.pbxproj'), {
    'IPHONEOS_DEPLOYMENT_TARGET = 14.0;': 'IPHONEOS_DEPLOYMENT_TARGET = 15.0;',
    'CURRENT_PROJECT_VERSION = 1;': `CURRENT_PROJECT_VERSION = ${versionCode};`,
    'MARKETING_VERSION = 1.0;': `MARKETING_VERSION = ${versionName};`,
    // For Debug and Release alike.
    'CODE_SIGN_STYLE = Automatic;': `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;
				CODE_SIGN_STYLE = Automatic;${settings.appleTeam ? `\n				DEVELOPMENT_TEAM = ${settings.appleTeam};` : ''}`,
    'developmentRegion = en;': 'developmentRegion = "zh-Hans";',
    '				en,\n': '				"zh-Hans",\n',
    ...addResource('PrivacyInfo.xcprivacy', 'text.xml'),
  })
  const { UIMainStoryboardFile: _, ...template } = parse(await readFile(join(app, 'Info.plist'), 'utf8')) as object & {
    UIMainStoryboardFile?: string
  }
  await writeFile(join(app, 'Info.plist'), build({ ...template, ...information(settings) }))
  await writeFile(join(app, 'App.entitlements'), build(rights(settings)))
  await writeFile(join(app, 'PrivacyInfo.xcprivacy'), build(PRIVACY))
  await copyFile(new URL('native/AppDelegate.swift', import.meta.url), join(app, 'AppDelegate.swift'))

  const pictures = join(app, 'Assets.xcassets')
  const drawings = fileURLToPath(new URL('../app/public/static/images/', import.meta.url))
  await sharp(`${drawings}icon.png`)
    .png({ palette: false })
    .toFile(join(pictures, 'AppIcon.appiconset/AppIcon-512@2x.png'))
  // The same that the page shows while it starts, so that nobody sees one follow the other.
  const splash = join(pictures, 'Splash.imageset')
  for (const file of await readdir(splash)) await rm(join(splash, file))
  await sharp(`${drawings}launch.webp`).resize(1125).png({ palette: true }).toFile(join(splash, 'splash.png'))
  const images = [{ idiom: 'universal', filename: 'splash.png', scale: '3x' }]
  await writeFile(join(splash, 'Contents.json'), JSON.stringify({ images, info: { author: 'xcode', version: 1 } }))
}

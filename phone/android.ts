import { copyFile, readdir, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { appIdentity } from '../app/core/start/appIdentity'
import icons from '../art/phones'
import { picturesOf, render } from '../art/render'
import { edit } from './edit'
import type { Settings } from './settings'

const PERMISSIONS = [
  'ACCESS_NETWORK_STATE',
  'ACCESS_WIFI_STATE',
  'READ_PHONE_STATE',
  'CHANGE_WIFI_STATE',
  'RECEIVE_BOOT_COMPLETED',
  'WRITE_EXTERNAL_STORAGE',
  'VIBRATE',
  'GET_TASKS',
  'BROADCAST_PACKAGE_ADDED',
  'BROADCAST_PACKAGE_CHANGED',
  'BROADCAST_PACKAGE_INSTALL',
  'BROADCAST_PACKAGE_REPLACED',
  'RESTART_PACKAGES',
  'CHANGE_NETWORK_STATE',
  'MODIFY_AUDIO_SETTINGS',
  'RECORD_AUDIO',
  'CAMERA',
  'POST_NOTIFICATIONS',
]

const links = (schemes: string[]) => `
            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
${schemes.map(scheme => `                <data android:scheme="${scheme}" />`).join('\n')}
            </intent-filter>`

/** Nothing of the push service starts before the app asks for it, and that happens after the privacy prompt. */
const PUSH = `
        <meta-data android:name="firebase_messaging_auto_init_enabled" android:value="false" />
        <meta-data android:name="firebase_analytics_collection_enabled" android:value="false" />
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_icon"
            android:resource="@drawable/ic_notification" />`

/** Since Android 11 an app sees no other, the camera's own included, unless it says what it wants of them. */
const QUERIES = ['IMAGE_CAPTURE', 'VIDEO_CAPTURE']
  .map(
    name => `        <intent>\n            <action android:name="android.media.action.${name}" />\n        </intent>\n`,
  )
  .join('')

const STYLES = `<?xml version="1.0" encoding="utf-8"?>
<resources>
    <style name="AppTheme" parent="Theme.AppCompat.Light.NoActionBar" />

    <!-- The app draws what lies under the system's bars. -->
    <style name="AppTheme.NoActionBar">
        <item name="android:windowBackground">@color/window</item>
        <item name="android:statusBarColor">@android:color/transparent</item>
        <item name="android:navigationBarColor">@android:color/transparent</item>
        <item name="android:windowLightStatusBar">true</item>
        <item name="android:windowLightNavigationBar">true</item>
        <item name="android:forceDarkAllowed">false</item>
    </style>

    <style name="AppTheme.NoActionBarLaunch" parent="Theme.SplashScreen">
        <item name="windowSplashScreenBackground">@color/launch</item>
        <item name="windowSplashScreenAnimatedIcon">@drawable/splash</item>
        <item name="postSplashScreenTheme">@style/AppTheme.NoActionBar</item>
    </style>
</resources>
`
const COLOURS = `<?xml version="1.0" encoding="utf-8"?>
<resources>
    <color name="window">#F8F8F8</color>
    <color name="launch">#ECDCF3</color>
    <color name="ic_launcher_background">#DCC8F0</color>
</resources>
`

/** Turns the template's project into ours. */
export async function shapeAndroid(project: string, { schemes, plain, firebase, appId }: Settings) {
  const { versionName, versionCode } = appIdentity
  const [app, main] = [join(project, 'app'), join(project, 'app/src/main')]
  await edit(join(project, 'variables.gradle'), {
    'minSdkVersion = 23': 'minSdkVersion = 29',
    'compileSdkVersion = 35': 'compileSdkVersion = 36',
    'targetSdkVersion = 35': 'targetSdkVersion = 36',
  })
  // The first one that knows Android 36.
  await edit(join(project, 'build.gradle'), {
    'com.android.tools.build:gradle:8.7.2': 'com.android.tools.build:gradle:8.9.1',
  })
  await edit(join(app, 'build.gradle'), {
    'versionCode 1': `versionCode ${versionCode}`,
    'versionName "1.0"': `versionName "${versionName}"`,
  })
  await edit(join(main, 'AndroidManifest.xml'), {
    '            </intent-filter>\n': `            </intent-filter>\n${links(schemes)}\n`,
    '        </activity>\n': `        </activity>\n${PUSH}\n`,
    '    <!-- Permissions -->\n': `    <queries>\n${QUERIES}    </queries>\n`,
    'android:launchMode="singleTask"':
      'android:launchMode="singleTask"\n            android:windowSoftInputMode="adjustResize"',
    '    <uses-permission android:name="android.permission.INTERNET" />\n': ['INTERNET', ...PERMISSIONS]
      .map(name => `    <uses-permission android:name="android.permission.${name}" />\n`)
      .join(''),
    // Whoever gets at a copy of the phone would be signed in; all that is kept lies on the host.
    'android:allowBackup="true"': 'android:allowBackup="false"',
    ...(plain && { '<application\n': '<application\n        android:usesCleartextTraffic="true"\n' }),
  })
  const activity = join(main, 'java', ...appId.split('.'), 'MainActivity.java')
  await copyFile(new URL('native/MainActivity.java', import.meta.url), activity)
  await edit(activity, { 'package com.tabiro.app;': `package ${appId};` })
  if (firebase) await copyFile(firebase, join(app, 'google-services.json'))

  // The template's pictures and examples.
  const resources = join(main, 'res')
  for (const folder of await readdir(resources))
    if (/^drawable|dpi$/.test(folder)) await rm(join(resources, folder), { recursive: true })
  for (const examples of ['test', 'androidTest']) await rm(join(app, 'src', examples), { recursive: true })
  await rm(join(resources, 'values/ic_launcher_background.xml'))
  await writeFile(join(resources, 'values/colors.xml'), COLOURS)
  await writeFile(join(resources, 'values/styles.xml'), STYLES)
  await Promise.all(icons.flatMap(picturesOf).map(picture => render(picture, `${resources}/`)))
}

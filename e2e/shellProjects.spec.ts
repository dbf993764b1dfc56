/*
 * Generates the Android and iOS projects from given settings and reads the written files back as
 * text, property lists and JSON. `make` does this for one set of settings and returns the parsed
 * pieces that the tests compare. The first test takes full settings and goes through both
 * projects, the second takes a host with plain http and no Firebase. The last runs the command
 * itself in a process of its own, to see how it fails.
 */
import { execFile } from 'node:child_process'
import { mkdir, readdir, readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from '@playwright/test'
import { parse, parseOpenStep } from 'plist'
import { runnerImport } from 'vite'
import type * as Invitations from '../app/account/invitations'
import { makeProjects } from '../phone/projects'
import { readSettings } from '../phone/settings'

/** Every file of a folder with what it holds. */
async function filesOf(folder: string) {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const paths = entries.filter(entry => entry.isFile()).map(entry => join(entry.parentPath, entry.name))
  // `latin1` turns each byte into one character, so pictures survive as strings and can be
  // compared exactly. The key is the path inside the folder, without a leading slash.
  const files = paths.map(async path => [path.slice(folder.length + 1), await readFile(path, 'latin1')] as const)
  return Object.fromEntries(await Promise.all(files))
}

async function make(name: string, env: Record<string, string>) {
  const folder = test.info().outputPath(name)
  await mkdir(folder, { recursive: true })
  await makeProjects(folder, process.env.BUILT!, readSettings(env))
  const files = await filesOf(folder)
  // Everything is in memory by now, so the checks don't need the folder.
  await rm(folder, { recursive: true })
  // Turns the characters back into bytes and reads those as UTF-8, without which Chinese texts
  // would be garbled.
  const read = (path: string) => Buffer.from(files[path]!, 'latin1').toString()
  return {
    files,
    read,
    manifest: read('android/app/src/main/AndroidManifest.xml'),
    config: JSON.parse(read('android/app/src/main/assets/capacitor.config.json')) as { server: object },
    plugins: read('android/app/src/main/assets/capacitor.plugins.json'),
    information: parse(read('ios/App/App/Info.plist')) as Record<string, unknown>,
  }
}

/** Pictures, colours and styles that an Android project names and doesn't have. */
function missing(files: Record<string, string>) {
  const resources = Object.entries(files).filter(([path]) => path.startsWith('android/app/src/main/res/'))
  // Collects what exists as `kind/name`. A file outside `values` is a resource itself:
  // `mipmap-hdpi/icon.png` counts as `mipmap/icon`, whatever its density. A file in `values`
  // declares many, which are taken from its tags.
  const there = resources.flatMap(([path, text]) => {
    const [folder = '', file = ''] = path.split('/').slice(-2)
    if (folder !== 'values') return [`${folder.split('-')[0]}/${file.split('.')[0]}`]
    return Array.from(text.matchAll(/<(color|string|style) name="([^"]+)"/g), ([, kind, name]) => `${kind}/${name}`)
  })
  const texts = resources.filter(([path]) => path.endsWith('.xml')).map(([, text]) => text)
  texts.push(files['android/app/src/main/AndroidManifest.xml']!)
  return texts.flatMap(text => all(text, /"?@([a-z]+\/[\w.]+)/g)).filter(name => !there.includes(name!))
}

/**
 * What the first group of the pattern caught, for each match. The pattern needs the `g` flag, or
 * `matchAll` throws.
 */
const all = (text: string, pattern: RegExp) => Array.from(text.matchAll(pattern), ([, found]) => found)

// No phone's tools are at hand to build them, so what they hold is read back.
test('the projects of both phones hold what the settings say, twice the same', async () => {
  const env = {
    VITE_API_HOST: 'https://api.example.com',
    VITE_SITE: 'https://example.com',
    APP_ID: 'com.example.pets',
    SHARETRACE_APP_KEY: '0123456789abcdef',
    SHARETRACE_LINKS: 'links.example.net',
    FIREBASE: 'package.json',
  }
  const [{ files, read, manifest, plugins, information }, again] = await Promise.all([
    make('one', env),
    make('two', env),
  ])
  // Finds files that differ or that the second run lacks; the count below finds those that only
  // the second has.
  expect(Object.keys(files).filter(path => files[path] !== again.files[path])).toEqual([])
  expect(Object.keys(again.files)).toHaveLength(Object.keys(files).length)

  // Android
  expect(all(manifest, /scheme="(.*)"/g)).toEqual(['tabiro', 'st0123456789abcdef'])
  // Other permissions may be there too, whereas the schemes above must be exactly these two.
  expect(all(manifest, /permission\.(\w+)"/g)).toEqual(
    expect.arrayContaining(['INTERNET', 'CAMERA', 'POST_NOTIFICATIONS']),
  )
  // Without a word of them, the phone hides its cameras from the app.
  expect(manifest).toMatch(/<queries>[^]*\.IMAGE_CAPTURE"[^]*\.VIDEO_CAPTURE"[^]*<\/queries>/)
  // `[^]*` also runs across line breaks, so both values must be there, in this order.
  expect(read('android/variables.gradle')).toMatch(/minSdkVersion = 29[^]*targetSdkVersion = 36/)
  expect(read('android/app/build.gradle')).toMatch(
    /applicationId "com.example.pets"[^]*versionCode 299\s*versionName "2.11"/,
  )
  expect(read('android/app/src/main/java/com/example/pets/MainActivity.java')).toContain('package com.example.pets;')
  expect(plugins).toContain('PushNotificationsPlugin')
  expect(missing(files)).toEqual([])

  // iPhone
  expect(information).toMatchObject({
    CFBundleDisplayName: 'Tabiro',
    CFBundleURLTypes: [{ CFBundleURLSchemes: ['tabiro', 'st0123456789abcdef'] }],
    NSCameraUsageDescription: '我们需要相机权限来拍摄宠物照片',
    // Where one is missing, the system ends the app.
    NSPhotoLibraryAddUsageDescription: expect.any(String),
  })
  // An Xcode project is an old-style property list: one flat table of objects that refer to each
  // other by id.
  const { objects } = parseOpenStep(read('ios/App/App.xcodeproj/project.pbxproj')) as {
    objects: Record<
      string,
      { name?: string; buildSettings?: Record<string, string>; isa: string; files?: string[]; fileRef?: string }
    >
  }
  // Only the configurations that carry an identifier are kept; others have no such setting to
  // compare.
  const builds = Object.values(objects).filter(({ buildSettings }) => buildSettings?.PRODUCT_BUNDLE_IDENTIFIER)
  const settings = {
    PRODUCT_BUNDLE_IDENTIFIER: 'com.example.pets',
    MARKETING_VERSION: '2.11',
    CURRENT_PROJECT_VERSION: '299',
    IPHONEOS_DEPLOYMENT_TARGET: '15.0',
    CODE_SIGN_ENTITLEMENTS: 'App/App.entitlements',
  }
  // Arrays must agree in length, so a third configuration with an identifier would fail here.
  // Further build settings are let through.
  expect(builds).toMatchObject([
    { name: 'Debug', buildSettings: settings },
    { name: 'Release', buildSettings: settings },
  ])
  // Compared as a whole, so an extra entitlement fails as well. The second link domain is the key
  // put before `SHARETRACE_LINKS`.
  expect(parse(read('ios/App/App/App.entitlements'))).toEqual({
    'aps-environment': 'development',
    'com.apple.developer.applesignin': ['Default'],
    'com.apple.developer.associated-domains': ['applinks:example.com', 'applinks:0123456789abcdef.links.example.net'],
  })
  expect(read('ios/App/CapApp-SPM/Package.swift')).toMatch(/v15[^]*apple-sign-in/)
  const resources = Object.values(objects).find(({ isa }) => isa === 'PBXResourcesBuildPhase')!.files!
  // Two steps lead to a path: the phase lists ids of build files, and each of those points to its
  // file by `fileRef`.
  expect(resources.map(id => objects[objects[id]!.fileRef!])).toContainEqual(
    expect.objectContaining({ path: 'PrivacyInfo.xcprivacy' }),
  )
  const { NSPrivacyAccessedAPITypes: reasons } = parse(read('ios/App/App/PrivacyInfo.xcprivacy')) as {
    NSPrivacyAccessedAPITypes: { NSPrivacyAccessedAPIType: string; NSPrivacyAccessedAPITypeReasons: string[] }[]
  }
  expect(reasons.flatMap(each => each.NSPrivacyAccessedAPITypeReasons)).toEqual(['C617.1', 'CA92.1'])

  // A friend's invitation opens the app where there is one.
  const defined = Object.entries(env).map(([name, value]) => [`import.meta.env.${name}`, JSON.stringify(value)])
  // Vite puts the same settings in place of `import.meta.env.…`, so the module builds its link as
  // it would in an app made with them.
  const { module: invitations } = await runnerImport<typeof Invitations>('./app/account/invitations.ts', {
    define: Object.fromEntries(defined),
  })
  // The host of this link must be one of the `applinks` domains above, or iOS opens it in the
  // browser.
  expect(invitations.buildInviteAppUrl('a')).toBe('https://example.com/qy/app?invite_code=a')

  // Both have the whole app, without what only a host serves.
  const built = await filesOf(process.env.BUILT!)
  // Compressed copies and the `worker.js` at the top are left out; a `worker.js` in a subfolder
  // would still be wanted.
  const wanted = Object.keys(built).filter(path => !/\.(br|gz)$|^worker\.js$/.test(path))
  for (const app of ['android/app/src/main/assets/public/', 'ios/App/App/public/']) {
    // Capacitor adds Cordova files of its own to the web folder, which the build doesn't have.
    const there = Object.keys(files).filter(path => path.startsWith(app) && !/cordova/.test(path))
    expect(there.map(path => path.slice(app.length)).sort()).toEqual(wanted.sort())
    expect(files[`${app}index.html`]).toBe(built['index.html'])
  }
  // A path of this machine would mean nothing on another one.
  expect(Object.keys(files).filter(path => files[path]!.includes(process.cwd()))).toEqual([])
})

test('a host without https, and a maker without Firebase, get shells that work with that', async () => {
  const { manifest, config, plugins, information } = await make('home', { VITE_API_HOST: 'http://192.168.1.5:5180' })
  expect(manifest).toContain('usesCleartextTraffic="true"')
  // From an https page the web view would block calls to an http host as mixed content, so the
  // app's own pages come by http too.
  expect(config.server).toEqual({ androidScheme: 'http' })
  expect(information.NSAppTransportSecurity).toEqual({ NSAllowsArbitraryLoadsInWebContent: true })
  // It would end the app.
  expect(plugins).not.toContain('PushNotificationsPlugin')
})

test('without the address of a host no shell is made', async () => {
  // Takes out just this one variable; the process keeps the rest of the environment.
  const { VITE_API_HOST: _, ...env } = process.env
  const command = promisify(execFile)(process.execPath, ['--import', 'tsx', 'phone/make.ts'], { env })
  // `execFile` rejects when the exit code isn't 0. As the dot doesn't match a line break, the
  // error output must be a single line, without a stack trace.
  await expect(command).rejects.toMatchObject({ code: 1, stderr: expect.stringMatching(/^Set VITE_API_HOST .*\n$/) })
})

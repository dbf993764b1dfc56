import { expect, test } from 'vitest'
import { useTestApp } from '../testing'
import { guardFamilyNavigation } from './familyGuard'
import { enterFamilyMode } from './familyMode'

const app = useTestApp()

test('a family’s sub-account stays out of what is the owner’s, and reads why once', () => {
  const settings = '/pages/settings/settings?from=me'
  expect(guardFamilyNavigation(settings)).toBe(true)
  enterFamilyMode('family:1', { family_id: 1 })
  expect(
    [settings, 'pages/settings/settings', '/package_discover/pages/discover/feed'].some(url =>
      guardFamilyNavigation(url),
    ),
  ).toBe(false)
  expect(
    ['/pages/doctor-cat-settings/doctor-cat-settings', '/package_accounting/pages/accounting/accounting', ''].every(
      url => guardFamilyNavigation(url),
    ),
  ).toBe(true)
  expect(app.toasts).toEqual(['家庭子账号暂不支持该功能'])
})

import { anyStorage, storage } from '../../platform/storage'

/** The same account goes on under another credential, so what is kept under the old one moves along. */
export function migrateUserScopedKeys(before: string, after: string) {
  const report = {
    success: true,
    migratedCount: 0,
    skippedConflictCount: 0,
    scannedCount: 0,
    failures: [] as { key: string; message: string }[],
  }
  const [from, to] = [before.trim(), after.trim()]
  if (!from || !to || from === to) return report
  const keys = storage.keys()
  report.scannedCount = keys.length
  for (const key of keys) {
    const moved = renamed(key, from, to)
    if (moved === key) continue
    if ((anyStorage.get(moved) ?? '') !== '') {
      report.skippedConflictCount++
      continue
    }
    try {
      anyStorage.set(moved, anyStorage.get(key))
      storage.remove(key)
      report.migratedCount++
    } catch (error) {
      report.success = false
      report.failures.push({ key: renamed(key, from, '…'), message: (error as Error).message || '迁移失败' })
    }
  }
  return report
}

/** A credential stands between underscores or colons, or ends the key after one. */
function renamed(key: string, from: string, to: string) {
  for (const mark of ['_', ':']) {
    key = key.split(mark + from + mark).join(mark + to + mark)
    if (key.endsWith(mark + from)) key = key.slice(0, -from.length) + to
  }
  return key
}

import { expect, test } from 'vitest'
import { anyStorage, storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { credential } from '../session/session'
import { cacheManager } from './cacheManager'

useTestApp()

test.each(['20260520', 20260520])('a written day, given as %j, drops what is kept of it', day => {
  const keys = [
    'history_records_3_20260520_drink',
    'calendar_marks_3_202605',
    `record_calendar_mark:${credential()}:3:-1`,
  ]
  const others = ['history_records_3_20260521_drink', `record_calendar_mark:${credential()}:33:-1`]
  for (const key of [...keys, ...others]) anyStorage.set(key, 'x')
  cacheManager.clearRecordCache(day, 'drink', 3)
  expect([keys.some(storage.has), others.every(storage.has)]).toEqual([false, true])
})

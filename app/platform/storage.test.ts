/*
 * Checks the storage by its in-memory map alone: `openStorage` isn't called, so there is no disk
 * to write to. The map outlives a test and is emptied before each one, which the last test needs
 * to find `b` as the only key.
 */
import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { storage } from './storage'

beforeEach(() => storage.clear())

test.each([
  ['a text', '1'],
  ['a number', 0],
  ['false', false],
  ['null', null],
  ['a list of lists', [[1, '2'], []]],
  ['a date', new Date(0)],
  ['a map', new Map([['a', { b: 1 }]])],
  ['bytes', new Uint8Array([1, 2])],
  ['an object with odd names', JSON.parse('{"__proto__":{"a":1},"x":null}')],
])('%s comes back as it was', (_, value) => {
  storage.set('key', value)
  expect(storage.get('key')).toStrictEqual(value)
  expect(storage.has('key')).toBe(true)
})

test('what is stored stays as it was stored', () => {
  const pets = reactive({ list: [{ name: '咪咪' }] })
  storage.set('pets', pets)
  pets.list[0]!.name = 'changed later'
  const read = storage.get<{ list: { name: string }[] }>('pets')!
  expect(read).toEqual({ list: [{ name: '咪咪' }] })
  // Freezing reaches the inner objects, and a module's strict mode turns the write into an error.
  expect(() => (read.list[0]!.name = 'changed in place')).toThrow(TypeError)
})

test('what can’t be stored is refused at once and leaves the old value', () => {
  storage.set('key', 1)
  expect(() => storage.set('key', { run: () => {} })).toThrow(TypeError)
  // The copy is made before the map is touched, so a throw leaves 1 there.
  expect(storage.get('key')).toBe(1)
})

test('a missing key is empty, and an undefined value removes', () => {
  storage.set('a', 1)
  storage.set('b', 2)
  storage.set('a', undefined)
  expect(storage.get('a')).toBeUndefined()
  expect(storage.keys()).toEqual(['b'])
})

/*
 * Checks how `anyStorage` copies on `set` and freezes on `get`, in memory alone: without
 * `openStorage` there is no disk, and the write queued after a change just returns.
 */
import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { anyStorage, storage } from '.'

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
  // Lists and plain objects are rebuilt entry by entry, the date, map and bytes by
  // `structuredClone`. `get` leaves those three unfrozen; freezing filled bytes would throw.
  anyStorage.set('key', value)
  expect(anyStorage.get('key')).toStrictEqual(value)
  expect(storage.has('key')).toBe(true)
})

test('what is stored stays as it was stored', () => {
  const pets = reactive({ list: [{ name: '咪咪' }] })
  anyStorage.set('pets', pets)
  pets.list[0]!.name = 'changed later'
  const read = anyStorage.get<{ list: { name: string }[] }>('pets')!
  expect(read).toEqual({ list: [{ name: '咪咪' }] })
  expect(() => (read.list[0]!.name = 'changed in place')).toThrow(TypeError)
})

test('what can’t be stored is refused at once and leaves the old value', () => {
  anyStorage.set('key', 1)
  // The copying walks into the object and throws at `run`, before the map is touched.
  expect(() => anyStorage.set('key', { run: () => {} })).toThrow(TypeError)
  expect(anyStorage.get('key')).toBe(1)
})

test('a missing key is empty, and an undefined value removes', () => {
  anyStorage.set('a', 1)
  anyStorage.set('b', 2)
  anyStorage.set('a', undefined)
  expect(anyStorage.get('a')).toBeUndefined()
  expect(storage.keys()).toEqual(['b'])
})

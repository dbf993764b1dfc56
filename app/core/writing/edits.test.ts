import { expect, test } from 'vitest'
import { ApiError } from '../requests/answers'
import { editsOf, showBeside } from './edits'

interface Item {
  name: string
  price: number
}

/** Keeps an item as a host does. `lose` the answer or the question of the next change. */
function shelf() {
  const shelf = { held: { name: '猫粮', price: 10 } as Item, lose: '' as '' | 'answer' | 'question' }
  const save = editsOf<Item, void>({ ...shelf.held }, async (fields, before) => {
    const { lose } = shelf
    shelf.lose = ''
    if (lose === 'question') throw new ApiError('network', '')
    const changed = (Object.keys(fields) as (keyof Item)[]).filter(name => fields[name] !== before[name])
    if (changed.some(name => ![before[name], fields[name]].includes(shelf.held[name])))
      throw new ApiError('refused', '', 200, 409, { held: { ...shelf.held } })
    for (const name of changed) Object.assign(shelf.held, { [name]: fields[name] })
    if (lose) throw new ApiError('network', '')
  })
  return { shelf, save }
}

test.each(['answer', 'question'] as const)('who lives alone is told of nobody else after a lost %s', async lose => {
  for (const price of [10, 12, 13]) {
    const { shelf: host, save } = shelf()
    host.lose = lose
    await expect(save({ name: '猫粮', price: 12 })).rejects.toThrow()
    host.held.name = '幼猫粮'
    await save({ name: '猫粮', price })
    expect(host.held).toEqual({ name: '幼猫粮', price })
  }
})

test('what somebody else changed is refused once, and shows beside what was typed', async () => {
  const { shelf: host, save } = shelf()
  const shown = { ...host.held }
  host.held = { name: '幼猫粮', price: 11 }
  const form = { name: '老猫粮', price: 10 }
  await expect(save(form)).rejects.toMatchObject({ answer: { held: host.held } })
  showBeside(form, shown, host.held, ['name'])
  expect(form).toEqual({ name: '幼猫粮；老猫粮', price: 11 })
  await save(form)
  expect(host.held).toEqual(form)
})

import { partsOf, type File, type Part } from '../host/mind/parts'
import { plainNumbers } from '../host/mind/sentence/numbers'
import { plainOf } from '../host/mind/sentence/read'
import { aboutOf } from '../host/mind/topics'
import { urgencyOf } from '../host/mind/topics/urgency'
import type { PetRow } from '../host/pets'
import { testHousehold } from '../host/testing'

// Prints what zor makes of one sentence, asked in the sample household: npm run ask -- "给布丁喂了药"
const text = process.argv.slice(2).join(' ')
const host = await testHousehold()
const token = host.signUp()
const pets = host.db.all<PetRow>('SELECT * FROM pet')
const said = plainNumbers(text)
const tell = (name: string, ...lines: string[]) =>
  console.log(`\n${name}\n  ${lines.join('\n').replaceAll('\n', '\n  ')}`)

const plain = plainOf(said, pets)
const { topics, alarm } = aboutOf(plain)
const likely = topics
  .slice(0, 3)
  .map(({ label, sure }) => `${sure.toFixed(2)} ${label.name} (topics/${label.kind}.txt)`)
tell('topic', ...likely, `${alarm.toFixed(2)} alarm: ${urgencyOf(plain, pets, '20261231').urgency}`)
const question = { timestamp: Math.floor(host.now / 1000), now_message: { role: 'your' as const, content: text } }
tell('answer', (await host.post('/voveruzore_cat/voveruzore_cat_free_qa', question as never, token)).resp_content)

/** As it would be marked in `parts/learning`, with "?" where zor isn't sure. */
function marked(file: File) {
  const { parts, together } = partsOf(file, said, pets)
  const things: Part[][] = []
  for (const part of parts) {
    const isNear = (other: Part) => together(other, part) > 0.5
    const own = things.filter(thing => thing.every(isNear))
    for (const thing of own) thing.push(part)
    if (!own.length) things.push([...parts.slice(0, parts.indexOf(part)).filter(isNear), part])
  }
  return parts.toReversed().reduce((line, part) => {
    const digits = things.length > 1 ? things.flatMap((thing, at) => (thing.includes(part) ? at + 1 : [])).join('') : ''
    return `${line.slice(0, part.at)}[${part.is}${part.sure < 0.6 ? '?' : ''}${digits}:${part.said}]${line.slice(part.end)}`
  }, said)
}
/** Only what was told. */
const short = (_: string, value: unknown) => (value === '' || value === -1 || value === null ? undefined : value)
const modes = { diary: 'parse_text2input', money: 'parse_text2ledger', stock: 'parse_text2storagema' } as const
for (const [file, mode] of Object.entries(modes) as [File, 'parse_text2input'][]) {
  const reply = await host.post(`/voveruzore_cat/${mode}`, { user_input_text: text, class_tags: {} } as never, token)
  const { resp_text = '', edit_msg_list, process_result } = reply as typeof reply & { process_result?: object }
  tell(`${file}.txt`, marked(file), resp_text, JSON.stringify(edit_msg_list ?? process_result, short))
}
await host.close()
process.exit()

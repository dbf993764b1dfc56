import { beforeEach, expect, test } from 'vitest'
import type { ParsedRecord } from '../../../api/sentences'
import { getReviewGateState } from '../../core/start/reviewGate'
import { getDateRecords } from '../../diary/diaryData'
import { toTuple } from '../../diary/recordTuples'
import { events } from '../../platform/events'
import { unanswered, useTestApp } from '../../testing'
import { conversation, messageLists } from '../conversation'
import { handleParseConfirm, handleRemoveRecord, openParseConfirmPanel, parsing, sendParseMessage } from './parsing'

const app = useTestApp()
const day = '20260520'
const noon = Date.parse('2026-05-20T12:00:00+08:00') / 1000
let petid: number
beforeEach(async () => {
  petid = await app.newPet('布丁')
})

/** zor reads these records out of whatever is said. */
async function say(...records: Omit<ParsedRecord, 'petid'>[]) {
  const edit_msg_list = records.map(record => ({ petid, ...record }))
  const answer = { body: { code: 200, status: 'SUCCESS', edit_msg_list, askcount: 1 } }
  app.host.faults.add({ path: '/voveruzore_cat/parse_text2input', times: 1, answer })
  await sendParseMessage('布丁今天……')
}
async function written() {
  const records = await getDateRecords({ petId: petid, start: day, end: day }, { forceRefresh: true })
  return Object.values(records).flatMap(page => page.records)
}
const last = () => messageLists.parse.at(-1)!

const eat: Omit<ParsedRecord, 'petid'> = {
  input_type: 'eat',
  record_ts: noon,
  msg_json: ['零食', '冻干', ['鸡肉'], '少量', '鸡肉冻干', 5, 'g', '吃得很香'],
}
const groomed = { edit_fc: 'cleaning_care', dateymd: day, cleaning_care_type_list: { 刷牙: '很乖', 剪指甲: '' } }
const visit = { input_type: 'treatment', record_ts: noon, hospitalname: '诊所', doctortreatment: '多喝水' }

test.each<[string, Omit<ParsedRecord, 'petid'>, unknown[][]]>([
  ['a meal', eat, [['零食', '冻干', ['鸡肉'], '少量', '鸡肉冻干', 5, 'g', '吃得很香']]],
  [
    'a drink in few words',
    { edit_fc: 'drink_msg', record_ts: noon, msg_json: ['水'] },
    [['水', '适中', '', -1, '', '']],
  ],
  [
    'a remedy with its remark',
    { input_type: 'use-medication', record_ts: `${noon}`, msg_json: ['抗生素', '多西环素', '', 2, '片', '饭后'] },
    [['抗生素', '多西环素', '饭后', '', 2, '片']],
  ],
  [
    'grooming of two sorts',
    groomed,
    [
      ['剪指甲', '', ['无']],
      ['刷牙', '', ['很乖']],
    ],
  ],
  [
    'both treatments',
    { input_type: 'quchong', dateymd: day, msg_json: ['内外同驱'] },
    [
      ['驱虫', '外驱'],
      ['驱虫', '内驱'],
    ],
  ],
  ['a visit', visit, [['就医', '诊所', [], '无结论', String(noon), '多喝水']]],
  [
    'a game',
    { edit_fc: 'playplay', record_ts: noon, playtype: '运动', playname: '跑酷' },
    [['玩乐', '运动', [], '已完成', String(noon), '跑酷']],
  ],
  [
    'a toilet',
    { edit_fc: 'pupuniao', record_ts: noon, urinevolume: '较多', pupu: '', notes: '' },
    [['尿便记录', '', [], '', String(noon), '', '无', '较多']],
  ],
  ['a weight by itself', { weight: '4.56', record_ts: noon }, [['体重', 4.6]]],
])('%s is written as it was read', async (_, given, expected) => {
  await say(given)
  expect(await written()).toEqual([])
  await handleParseConfirm()
  const found = (await written()).map(toTuple)
  expect(found.map((tuple, index) => tuple.slice(0, expected[index]?.length))).toEqual(expected)
})

test('what is refused stays with its reason, and is tried again without doubling what got lost on its way', async () => {
  await say(eat, groomed, visit, { input_type: 'flying' })
  app.host.faults.add({
    path: '/daily_data/goto_hosipital',
    times: 1,
    answer: { body: { code: 400, status: 'FAILED', msg: '写不进去' } },
  })
  app.host.faults.add(unanswered('/daily_data/single_eat_and_drink'))
  await handleParseConfirm()
  expect(last().content).toContain('已成功保存 2 条记录')
  expect(last().content).toMatch(
    /1\. 饮食记录: .+\n {2}2\. 就医记录: 写不进去\n {2}3\. 其他记录: 不支持的记录类型: flying$/,
  )

  const { parseData } = last()
  openParseConfirmPanel(parseData!)
  expect(parseData!.records.map(({ failure }) => failure)).toContain('写不进去')
  handleRemoveRecord(parseData!.records[2]!)
  await handleParseConfirm()
  expect(last().insertResults).toMatchObject([{ kind: 'eat' }, { kind: 'treatment' }])
  expect(parseData!.records).toEqual([])
  expect((await written()).map(({ kind }) => kind)).toEqual(['eat', 'treatment', 'cleaningcare', 'cleaningcare'])
})

test('one that was saved from its form leaves the list alone, and counts in the report', async () => {
  await say(groomed, eat)
  const [brushed] = parsing.parseData!.records
  const entry = { id: brushed!.key, petIds: [petid], record: brushed!.record! }
  events.emit('doctorCat:recordSaved', { originalRecord: { key: brushed!.key }, saved: [entry] })
  expect(parsing.parseData!.records.map(({ record }) => record!.kind)).toEqual(['cleaningcare', 'eat'])
  for (const record of parsing.parseData!.records) handleRemoveRecord(record)
  expect(parsing.showParseConfirmPanel).toBe(false)
  expect(last().content).toContain('已成功保存 1 条记录')
})

test('nobody is asked for a review over the records that wait, and each list counts once', async () => {
  conversation.showChatWindow = true
  await say(eat, visit)
  expect(getReviewGateState()).toMatchObject({ blockers: ['doctor_cat_parse_confirm'], smartEntrySessionCount: 0 })
  await handleParseConfirm()
  expect(getReviewGateState()).toMatchObject({ blockers: [], smartEntrySessionCount: 1 })
  conversation.showChatWindow = false
})

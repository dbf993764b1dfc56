/*
 * Builds a fixed list of records, checks its shape with satisfies and saves them one by one
 * through saveRecord. No entry ids are set: a second call with the same pet and time adds the
 * unnamed kinds again, while the named ones meet their earlier record.
 */
import { saveRecord, type NewRecord } from './records'
import type { TestHost } from '../testing'

/** For tests: writes one record of each kind into a pet's diary, at a time in Unix seconds and on its day. */
export function writeOneOfEach(host: TestHost, petid: number, at: number) {
  // The Swedish locale writes year-month-day, which becomes YYYYMMDD without the dashes. The zone
  // matters: 20:00 UTC already belongs to the next day in Shanghai.
  const day = Number(new Date(at * 1000).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', ''))
  // Spread into the kinds that have both a time and photos; the weight takes the time alone.
  const timed = { at, photos: [`photos/${'0'.repeat(32)}.jpg`] }
  const records = [
    { kind: 'eat', content: ['主食', '罐头', ['鸡肉'], '适中', '主食罐', 85, 'g', '吃得很香'], ...timed },
    // Some hosts wrap the list once more.
    { kind: 'drink', content: [['水', '少量', '', 0, '', '']] as never, ...timed },
    { kind: 'health', content: ['肠胃保健', '益生菌', '', -1, '', ''], ...timed },
    { kind: 'medication', content: ['肠胃药', '蒙脱石散', '', 1, '包', ''], ...timed },
    {
      kind: 'treatment',
      content: {
        hospitalname: '诊所',
        cat_health_indicators: { 血常规: { 白细胞: '正常' } },
        doctorconclusion: '',
        doctortreatment: '多喝水',
      },
      ...timed,
    },
    { kind: 'playplay', content: { playtype: '运动', playname: '跑酷' }, ...timed },
    { kind: 'pupuniao', content: { urinevolume: '正常', pupu: '偏软', notes: '' }, ...timed },
    { kind: 'cleaningcare', name: '洗澡', content: '', at: day },
    { kind: 'cleaningdisinf', name: '换猫砂', content: '整盆换新', at: day },
    { kind: 'insectrepellent', name: '内驱', content: null, at: day },
    { kind: 'vaccinum', name: '猫三联', content: null, at: day },
    { kind: 'weight', name: '', content: 4.3, at },
  ] satisfies Omit<NewRecord, 'petid'>[]
  for (const record of records) saveRecord(host.db, host.now, { petid, ...record } as NewRecord)
}

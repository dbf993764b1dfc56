import { saveRecord } from '../../host/diary/records'
import { testHost } from '../../host/testing'

const WEEK = 7 * 24 * 60 * 60

/** A host with one person and one cat, whose last week holds so many records of four kinds. */
export async function household(app: string, records: number) {
  const now = Date.now()
  const host = await testHost({ app, now })
  const userid = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, userid)
  host.db.transaction(() => {
    for (let index = 0; index < records; index++) {
      const at = Math.floor(now / 1000) - Math.floor(((index + 0.5) * (WEEK - 86_400)) / records)
      const content = { urinevolume: '正常', pupu: '正常', notes: index % 5 ? '' : '今天很乖' }
      const food = ['主食', '猫粮', ['鸡肉'], '适中', '室内猫粮', 25, 'g', '']
      if (index % 4 === 0) saveRecord(host.db, now, { petid, kind: 'eat', at, content: food })
      if (index % 4 === 1)
        saveRecord(host.db, now, { petid, kind: 'drink', at, content: ['水', '适中', '', 40, 'ml', ''] })
      if (index % 4 === 2) saveRecord(host.db, now, { petid, kind: 'pupuniao', at, content })
      if (index % 4 === 3)
        saveRecord(host.db, now, { petid, kind: 'playplay', at, content: { playtype: '逗猫棒', playname: '羽毛' } })
    }
  })
  return { ...host, userid }
}

/*
 * Works the picker gallery by touch in WebKit and reads the results from the rows' text, which
 * `rows` collects in the page.
 */
import { expect, test } from './safari'

/** Of each kind of picker in the gallery: its row, what is touched in its sheet, and what the row then says. */
const pickers: [name: string, touched: string[], taken: string][] = [
  ['单选', ['香蕉'], '香蕉'],
  ['搜索单选', ['橙子'], '橙子'],
  ['多选', ['布丁'], '年糕、布丁'],
  ['搜索多选', ['狂犬疫苗'], '狂犬疫苗'],
  ['标签', ['猫三联'], '猫三联'],
  ['分类标签', ['肉类', '牛肉'], '牛肉'],
  ['时间', ['09'], '09:30'],
  ['数量和单位', ['千克'], '千克'],
  ['分类和项目', ['互动', '激光笔'], '激光笔'],
  ['囤货', ['零食/冻干', '鹌鹑冻干'], '鹌鹑冻干'],
  ['品种 布偶猫', ['中华田园猫'], '中华田园猫'],
]

test('every picker offers something that can be seen, touched and taken', async ({ safari }) => {
  await safari.open('/pages/test/vn-picker-test')
  // The steps share one page, so each must close its sheet before the next row can be reached.
  for (const [name, touched, taken] of pickers)
    await test.step(name, async () => {
      await safari.tap(name)
      for (const text of touched) await safari.tap(text, '[role=dialog]')
      await safari.tap('确认', '[role=dialog]')
      // Only the part before the space is sought, as the rest is the old value: `品种 布偶猫` becomes a
      // row that starts with `品种` and later has `中华田园猫`.
      await expect
        .poll(() => safari.run(rows))
        .toContainEqual(expect.stringMatching(`^${name.split(' ')[0]}.*${taken}`))
    })
})

test('a wheel stays where it was dragged', async ({ safari }) => {
  await safari.open('/pages/test/vn-picker-test')
  await safari.tap('单选')
  // A negative distance moves the finger up, which brings later entries to the middle.
  await safari.drag(await safari.find('橙子', '[role=dialog]'), -110)
  await safari.tap('确认', '[role=dialog]')
  await expect.poll(() => safari.run(rows)).toContain('单选西瓜')
})

/** Runs in the page. */
const rows = () => [...document.querySelectorAll('.qy-option-card')].map(row => row.textContent!)

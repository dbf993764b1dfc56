/*
 * Checks the Markdown reader as a conversation uses it: on text that grows piece by piece, on
 * hostile or unusual links and pictures, and on tables that arrive broken. The growing text is
 * compared with the same answer read whole, and table repair is also tested alone, in both
 * directions: what it must change and what it must leave.
 */
import { expect, test } from 'vitest'
import { answerReader } from './growing'
import { repairTables } from './tables'

const answer = `先看**精神和食欲。**再看

### 一周慢慢换
| 天数 | 旧粮 | 新粮 |
| --- | :-: | --- |
| 第1～2天 | 75% | **25%** |
| 第3天 | 50% | 50% |

让她*愿意*尝一口：
- **温水**泡软，香味更足

- 撒点 \`冻干\`，见[说明](https://example.com/a)

1. 体重<5kg 时，每天 20~25 克

2. __两天__ 后再看，像![这张图](https://example.com/b.png)

出现这些就去医院
> 注意 ***很重要***`

test('an answer looks right at every moment, however it is cut', () => {
  // One reader serves the whole loop, because it keeps finished blocks between calls; the whole
  // answer gets a reader of its own.
  const read = answerReader()
  const whole = answerReader()(answer, false)
  const kinds = (blocks: string[]) => blocks.map(block => block.slice(0, 4))
  const bytes = new TextEncoder().encode(answer)
  const decoder = new TextDecoder()
  let text = ''
  // Three bytes often end inside a Chinese character. With stream set, the decoder holds the
  // incomplete bytes back until the next round instead of putting out a replacement character.
  for (let at = 0; at < bytes.length; at += 3) {
    text += decoder.decode(bytes.subarray(at, at + 3), { stream: true })
    const blocks = read(text, true)
    // The start of each block's HTML, such as <h3> or <ul>, must already be the final one, so no
    // block changes its kind while growing.
    expect(kinds(blocks), text).toEqual(kinds(whole).slice(0, blocks.length))
    // With the tags removed, a leftover mark would be one the reader sees.
    expect(blocks.join('').replace(/<[^>]*>/g, ''), text).not.toMatch(/[*|#`[\]_]|--/)
  }
  expect(read(text, true)).toEqual(whole)
})

test('what an answer brings along can do no harm', () => {
  const html = answerReader()(
    '<img src=x onerror=alert(1)> [a](javascript:alert(1)) ![b](https://example.com/b)',
    false,
  )
  expect(html.join()).not.toMatch(/<img|href="javascript/)
})

test('a picture is a link with its words', () => {
  const read = (text: string) => answerReader()(text, false).join('')
  const link = (address: string, text: string) =>
    `<a href="https://example.com/${address}" target="_blank" rel="noopener noreferrer">${text}</a>`
  expect(read('看!![伤口*示意*图](https://example.com/b)')).toContain(`看!${link('b', '伤口<em>示意</em>图')}`)
  expect(read('[![图](https://example.com/b)](https://example.com/a)')).toContain(link('a', '图'))
  expect(read('![](javascript:alert(1))')).not.toContain('href')
})

// Each case gives a name, the broken text and the repaired one. In the first, the rows behind the
// rule split into five cells for two columns; the third is empty, so they make (5 + 1) / 3 = 2
// rows.
test.each([
  ['rows on one line', '| 天 | 粮 ||---|---|| 1 | 75% || 2 |  |', '| 天 | 粮 |\n|---|---|\n| 1 | 75% |\n| 2 |  |'],
  ['a rule behind its head', '| 天 | 粮 | |:---|---:|\n| 1 | 75% |', '| 天 | 粮 | \n|:---|---:|\n| 1 | 75% |'],
  [
    'words before the head',
    '这样换：| 天 | 粮 |\n|---|---|\n| 1 | 75% |',
    '这样换：\n\n| 天 | 粮 |\n|---|---|\n| 1 | 75% |',
  ],
  ['a cell too many', '| 天 | 粮 |\n|---|---|\n| 1 | 75% | 少量 |', '| 天 | 粮 |\n|---|---|\n| 1 | 75% 少量 |'],
  [
    'a rule too short',
    '| 天 | 旧 | 新 |\n|---|---|\n| 1 | 2 | 3 |',
    '| 天 | 旧 | 新 |\n| --- | --- | --- |\n| 1 | 2 | 3 |',
  ],
])('a table is put in order: %s', (_, broken, repaired) => {
  expect(repairTables(broken)).toBe(repaired)
})

// An escaped pipe, a row too short, a pipe without a rule below it and a table within a code fence
// are no reasons to repair.
test.each([
  '天 | 粮\n:-- | --:\n1 | a \\| b\n2',
  '| 天 |\n|---|\n| 1 |\n\n| 天 | 粮 |\n|---|---|\n| | 2 |\n\n一 | 二',
  '```\n| 天 | 粮 ||---|---|\n```',
])('a table that can be read stays as it is', sound => {
  expect(repairTables(sound)).toBe(sound)
})

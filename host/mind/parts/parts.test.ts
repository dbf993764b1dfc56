import { expect, test } from 'vitest'
import { partsOf } from '.'
import { FILES, MARKED, linesOf } from './learning/examples'

/** What the readers of each file know. */
const labels: Record<string, string> = {
  diary: `吃 喝 保 药 虫 苗 病 重 玩 便 尿 洗澡 刷牙 剃脚毛 梳毛 剪指甲 洗耳朵 擦眼屎
    洗猫砂盆 换猫砂 换滤芯 换干燥剂 洗碗 消毒 铲 水 谁 时 量 共 况 没 后 问`,
  money: '事 价 单 数 收 减 份 时 问 改',
  stock: '名 数 每 规 价 单 减 产 期 保 醒 问 出 没',
  pet: '名 种 公 母 绝育 没绝育 绝育日 生日 年龄 体重 到家 过敏 病史 爱吃',
}

test.each(FILES)('the examples of %s are marked as they are read', file => {
  const known = labels[file]!.split(/\s+/)
  const lines = [...linesOf(`misread/${file}`), ...linesOf(file)]
  const wrong = lines.filter(line =>
    /[[\]]/.test(line.replaceAll(MARKED, (_, label: string) => (known.includes(label) ? '' : '['))),
  )
  expect(wrong).toEqual([])
  // What is marked in two ways is learned in none.
  const said = new Set<string>()
  const again = lines.filter(line => said.size === said.add(line.replaceAll(MARKED, '$3')).size)
  expect(again).toEqual([])
})

test('what was never said before is understood by what is like it', () => {
  const { parts, together } = partsOf('diary', '咪咪下午干掉了小半碟吞拿鱼碎，豆豆只喝了30ml水', [
    { petname: '咪咪' },
    { petname: '豆豆' },
  ])
  expect(parts.map(({ is, said }) => `${is}:${said}`)).toEqual([
    '谁:咪咪',
    '时:下午',
    '量:小半碟',
    '吃:吞拿鱼碎',
    '谁:豆豆',
    '量:30ml',
    '喝:水',
  ])
  const [cat, , , fish, other] = parts
  expect(together(cat!, fish!)).toBeGreaterThan(0.5)
  expect(together(other!, fish!)).toBeLessThan(0.5)
})

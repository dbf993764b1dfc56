import type { WordList } from '../phrases'

/** How the litter box is written down, and how owners say it. What says more stands first. */
export const stools = {
  带血: '便…血 屎…血 粑…血 噗…血 血便 便血 拉…血 大便…血',
  有黏液: '黏液 粘液 鼻涕便',
  有虫: '虫',
  没有便: '没有?屙 没有?拉 没有?便 没有?大便 没有?粑 没有?上大号 不拉 拉不出 天没拉',
  水样腹泻: '拉肚子 拉稀 腹泻 水样 水便 喷射 窜稀 拉水 拉…肚子',
  不成形: '不成形 不成型 不成条 烂 糊',
  偏软: '软 稀 酸奶 稠',
  干硬: '干硬 硬 干干的 很干 太干 好干 偏干 有点干 便…干 屎…干 便秘 羊屎 羊粪',
} as const satisfies WordList<string>

export const urines = {
  带血: '尿…血 血尿 小便…血 嘘嘘…血',
  没有尿: '尿团…没 没…尿团 尿…都没 尿…没有 一滴尿 没见尿 没有?尿 没有?小便 没有?嘘嘘 不尿 尿不出',
  次数多量少: '尿频 尿…好几次 尿…频 嘘嘘…频 小便…频 尿…几滴 尿…一两滴 每次…滴',
  偏少: '尿…比平时小 尿…变小 尿…小了 尿…少 小便…少 嘘嘘…少',
  偏多: '尿…挺大 尿…很大 尿…好大 尿…比平时大 尿…比之前大 尿…变大 尿…多 小便…多 嘘嘘…多',
  颜色偏深: '尿…[黄深] 小便…[黄深]',
} as const satisfies WordList<string>

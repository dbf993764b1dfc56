import type { WordList } from '../phrases'

/** What somebody wants to know. */
export const questions = {
  /** Whether it may or must be. */
  may: `能不能 可不可以 可以 能…吗 能…么 能…嘛 能给 能吃 能舔 能尝 能啃 能喝 能用 能喂 能洗 能打 能放 能养 行不行 行吗 行么 要不要 需不需要 需要 需…吗 应该 应不应该 该不该 该…了吗 要…吗 用不用 好不好 可以吗 敢给
    有毒 有害 有没有毒 毒吗 安全吗 碍事吗 要紧 严重 有事吗 有事么 没事吧 没事吗 没关系吗 有没有事 有关系吗 正常吗 正常么 正常不 会不会 有问题吗 有影响吗 能不 可以不 咋样才`,
  /** What to do. */
  how: `怎么办 怎办 咋办 咋整 咋弄 怎么弄 怎么处理 怎么搞 怎么治 怎么救 怎么才 怎么让 怎么给 怎么喂 怎么养 怎么选 怎么洗 怎么剪 怎么刷 怎么哄 怎么教 怎么帮 如何 有什么办法 有啥办法 求助 救命 急急急 在线等 怎么养 怎么训 怎么 咋`,
  why: '怎么回事 咋回事 为什么 为啥 为何 什么原因 啥原因 什么情况 啥情况 咋了 怎么了 怎么老 怎么总 怎么一直 什么意思 是不是 干[嘛吗啥]用 干什么用 有什么用 有啥用',
  howOften:
    '多久…一次 几天…一次 几个?月…一次 几次合适 几次好 一天几次 一天几顿 几顿合适 每天几次 多长时间…一次 隔多久 多长时间…回',
  /** Money that was spent, or a price. */
  cost: '多少钱 几块钱 贵吗 贵不贵 什么价 啥价 价格 价钱 报价 省了[没吗多] 坑不坑 手术费 什么价位 啥价位 花了多少 花多少 花了几 花了 花费 花销 开销 支出 账单 费用',
  howMuch:
    '多少 几克 几勺 几片 几粒 几颗 几滴 几毫升 几根 几罐 几包 多大量 几次 几针 [给喂吃]几个 几点 几顿 几回 几斤 几公斤 多重 几块 几钱 半片',
  when: `什么时候 啥时候 哪天 哪一天 几号 上次 上回 上一次 最近一次 最后一次 多久没 多久了 几天没 多少天没 几个月没 有多久 过吗 过没 过么 过嘛`,
  what: '什么 啥 谁 哪些 哪个 哪种 哪几',
  done: `了吗 了么 了没 了嘛 有没有 吃没吃 喂没喂 打没打 滴没滴 铲没铲 喝没喝 拉没拉 尿没尿 记录 怎么样 咋样 如何了 变化 够 还剩 还有 剩 多不多 多吗 多嘛 多么 少不少 少吗 胖了吗 看一下 看下 看看 查一下 查下 查查 瞅瞅 怎么看…[体喝吃拉] 怎么查 在哪看 哪里看 涨了多少 谁最 没了吧 有没有`,
} as const satisfies WordList<string>
export type Question = keyof typeof questions

/** What turns a sentence round, or away from what has happened. */
export const turns = {
  /** Mends what was said just before. */
  correction:
    '哦不对 噢不对 啊不对 喔不对 呃不对 不不对 不对 看错了 听错了 说错了 打错了 写错了 记错了 搞错了 哎等下 哎等等 诶不对 哎不对 哦不 噢不 啊不 喔不 呃不 不不 更正 纠正',
  /** Isn't so, or shall not be. */
  no: '没 没有 不 别 不要 不给 不用 没给 还没 未 不许 不让 不能',
  later: `明天 后天 大后天 下周 下个?月 下星期 下礼拜 明早 明晚 明年 打算 准备 要去 计划 想带 想给 约了 预约 待会 等会 一会儿要 等下要 过几天 过两天 改天 该…了 快要 马上要 周末要`,
  /** Has happened, or stands as it is now. */
  past: '了 过 没 上次 上回 上一次 几号 哪天 最近 记录 变化 怎么样 咋样 够 剩 还有 驱的 打的 洗的 剪的 刷的 换的 看的 吃的 喝的 喂的 拉的 多重',
  /** Comes before everything else. */
  first: '先 优先 赶紧 先把 最先',
} as const satisfies WordList<string>

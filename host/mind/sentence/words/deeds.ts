/*
 * Holds phrases in the notation that phraseReader takes, under keys that tell what a phrase means,
 * and fills several of them from the catalogues when the module loads. Names from there become
 * phrases as they stand: a space in one would split it in two, and "?" or "[" would be read as
 * notation. Deeds weigh more than verbs: thingsIn turns a verb into a kind only where no mark has
 * yet given food, drink, health, medicine, repellent or vaccine, and "put" never becomes one.
 */
import { drinks, food, games, supplements } from '../../../lists/daily'
import type { WordList } from '../phrases'

/**
 * Names are the inner keys; the section above them and the values below are dropped.
 */
const allOf = (catalogue: Record<string, Record<string, string>>) => Object.values(catalogue).flatMap(Object.keys)
/**
 * Only whole names are left out: without "水", a longer name that holds it stays. "其他" just means
 * "other" and would match sentences about anything.
 */
const but = (names: string[], ...others: string[]) => names.filter(name => !others.includes(name)).join(' ')

/** What a diary holds, by kind, and how owners say that it was done. After ":" stands what the day holds once. */
export const deeds = {
  /** What only sounds like one. */
  '': '眼屎 耳屎 鼻屎 皮下水 皮下…水 输水 狗啃 像被狗 掉…肉 长…肉 一身肉 减肥 粘屎 粘了屎 沾屎 沾了屎 屎粘 医生给的 拿给医生 发给医生 拿给大夫 医生开的 医生让 医生建议 尿素氮 尿素 尿酸 尿检 尿常规 尿蛋白 尿比重 尿骚味? 尿味 尿垫 尿片 处方粮…有效 屎味 臭味 黄水 口水 泪水 脓水 血水 生理盐水 盐水 酸水 饮水机 饭前 饭后 餐前 餐后 早饭后 晚饭后 水果 香水 水平 拉面 拉锁 玩具箱 食盆 水盆 好玩 铲屎 铲…屎 铲完屎 铲了个屎',
  'cleaningdisinf:洗猫砂盆':
    '猫?砂铲[过了没] 铲…几[次回] 铲…几[次回]屎 铲没铲 铲过屎 铲了没 洗~[砂沙]盆 刷~[砂沙]盆 洗~猫盆 刷~猫盆 洗~厕所 刷~厕所 洗盆 刷盆 洗…盆 刷…盆 盆…洗 盆…刷',
  'cleaningdisinf:换猫砂': '换~猫?[砂沙] 添~猫[砂沙] 加~猫[砂沙] 倒~猫[砂沙] 猫砂…新的',
  'cleaningdisinf:换滤芯': '换~滤芯 换~滤棉 换~滤网',
  'cleaningdisinf:换干燥剂': '换~干燥剂',
  'cleaningdisinf:洗碗': '烫~碗 洗~碗 刷~碗 洗~饮水机 刷~饮水机 洗~食盆 洗~水盆 刷~食盆 刷~水盆 洗~水壶',
  'cleaningdisinf:消毒': '消毒 消了?毒 消了个毒 消…毒 擦…84 84…擦 84…拖',
  'cleaningcare:洗澡': '洗~澡 泡澡 冲凉 冲了?个?凉 洗香香 洗白白 泡了个澡 澡…洗 搓澡',
  'cleaningcare:刷牙': '刷~牙',
  'cleaningcare:剃脚毛': '剃~脚毛 剔~脚毛 剪~脚毛 修~脚毛 脚毛 脚底毛',
  'cleaningcare:梳毛': '梳~毛 梳了梳 撸毛 刷毛 开结',
  'cleaningcare:剪指甲': '剪~指甲 修~指甲 剪~爪 剪指 指甲',
  'cleaningcare:洗耳朵': '洗~耳 掏~耳 清~耳 擦~耳',
  'cleaningcare:擦眼屎': '擦~眼屎 擦~眼睛 擦~眼角 清~眼屎 擦~泪痕 擦~眼泪',
  'insectrepellent:': `驱虫 驱…虫 打虫 打了?虫药 跳蚤的?药 内驱 外驱 体内外 体外 体内 驱虫药 驱虫滴剂 滴剂 大宠爱 福来恩 博来恩 爱沃克 海乐妙 拜宠清`,
  'vaccinum:':
    '疫苗 预防针 三联 四联 五联 狂犬 妙三多 第一针 第二针 第三针 加强针 [下这]一?针 打~什么针 打~啥针 打哪种针 该打针 针该打 时候打的?针 [哪几][天号]打的?针',
  'treatment:': `皮下…毫升 输了…毫升 补液 拔…牙 血检 尿检 验血 验尿 查血 肌酐 尿素氮 白细胞 红细胞 带…看…说 带…看…开 带…看[耳眼牙病皮腿] 说是…开了 医生说 医生怎么说 医生咋说 医生是让 医生当时 大夫说 大夫怎么说 大夫咋说 复诊 急诊 看急诊 吊水 吊针 挂水 点滴 缝针 拆线 导尿 洗牙 拔牙 医院 诊所 看…病 看…医生 见…医生 医生看 看兽医 手术 就医 就诊 体检 复查 生…病 住院 拍片 化验 抽血 绝育 b超`,
  'health:': `保健品? 营养品 营养补充 营养膏 ${allOf(supplements).join(' ')}`,
  'pupuniao:': `窜稀 蹿稀 拉稀 稀便 软便 水便 跑肚 拉 成形 成型 便秘 腹泻 便便 大便 小便 大号 小号 粑粑 噗噗 粑 排便 尿 屎 嘘嘘 上…厕所 臭臭 上大 上小`,
  'weight:': '体重 多重 谁重 谁更重 谁胖 谁更胖 谁轻 [几多]少?[斤克] 几公斤 胖 瘦 公斤 千克 kg 称 上秤 几斤 斤',
  'playplay:': `玩 ${allOf(games)
    .flatMap(name => [name, `${name[0]}…${name.slice(1)}`])
    .join(' ')}`,
  'drink:': `${but(drinks, '其他', '水')} 饮水 喝水 奶粉 凉白开 鸡汤 鱼汤 水`,
  'eat:': `饭 食 餐 粮 罐头 罐罐 罐 冻干 零食 猫条 胃口 肉 鸡胸 ${but(food.classes, '其他')} ${but(food.flavours, '其他')} 加餐 夜宵 开饭 干饭`,
} as const satisfies WordList<string>

/** What is done with what is given: it tells the kind only where nothing else does. */
export const verbs = {
  eat: '吃 喂 啃 炫 嚼 干掉 偷吃 舔 加餐',
  drink: '喝 抿 饮了',
  put: '滴 涂 抹 擦 敷 打 用 上 喷',
} as const satisfies WordList<string>

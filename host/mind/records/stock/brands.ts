/** Who makes what pets need, by what most of that is. Only names that hardly ever mean something else. */
const makers = {
  猫粮:
    '皇家 渴望 海洋之星 巅峰 百利 爱肯拿 冠能 希尔思 希尔斯 素力高 纽顿 法米娜 美士 伟嘉 麦富迪 弗列加特 伯纳天纯 帕特 蓝氏 ' +
    '诚实一口 高爷家 网易天成 比瑞吉 比乐 阿飞和巴弟 江小傲 鲜朗 纯福 喵梵思 耐威克 凯锐思 豆柴',
  罐头: '希宝 珍致 宝路',
  保健品: '红狗 卫仕 麦德氏 维克 普安特 骏宝',
  驱虫药: '大宠爱 福来恩 海乐妙 拜宠清 爱沃克 博来恩 尼可信 超可信',
  药: '速诺',
  猫砂: '尾巴生活 蒙贝 洁珊 蓝钻 许翠花',
  '': '网易严选 京东京造 盒马 霍尼韦尔',
}
const anyOf = (names: string) => `(?:${names.replaceAll(' ', '|')})`

export const BRAND = anyOf(Object.values(makers).join(' '))

/** "渴望六种鱼" says only by its maker what it is. */
export const madeBy = (itemname: string) =>
  Object.entries(makers).find(([, names]) => new RegExp(`^${anyOf(names)}`).test(itemname))?.[0]

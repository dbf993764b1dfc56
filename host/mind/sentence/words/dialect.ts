/** How people write who speak Cantonese or other dialects, or in long characters, and what it is here. */
const words: Record<string, string> = {
  // Only where a sentence is Cantonese do these stand for others
  唔使: '不用',
  食唔食得: '能不能吃',
  食得唔食得: '能不能吃',
  食得: '能吃',
  跌落: '掉进',
  唞气: '喘气',
  使咗: '花了',
  几多: '多少',
  唔: '不',
  冇: '没',
  咗: '了',
  嘢: '东西',
  啲: '点',
  佢哋: '它们',
  佢: '它',
  嘅: '的',
  喺: '在',
  畀: '给',
  俾: '给',
  嚟: '来',
  而家: '现在',
  寻日: '昨天',
  琴日: '昨天',
  听日: '明天',
  点解: '为什么',
  乜嘢: '什么',
  乜: '什么',
  瞓: '睡',
  屙: '拉',
  仲: '还',
  咁: '这么',
  净系: '只是',
  同埋: '和',
  朝早: '早上',
  饮: '喝',
  食: '吃',
}
const cantonese = /[唔冇咗嘢啲佢嘅喺嚟瞓]/
const others: [RegExp, string][] = [
  [/睇/g, '看'],
  [/啷个|咋个|哪能/g, '怎么'],
  [/啥子/g, '什么'],
  // "年糕好久打的针哦", but not "好久没打针了"
  [/(?<!了)好久(?=[^，,。没不]{1,3}的)/g, '什么时候'],
  [/莫得|木有|么有/g, '没有'],
  [/昨儿个?|昨个/g, '昨天'],
  [/今儿个?|今个|今朝/g, '今天'],
  [/一(?:丢丢|丁点儿?|咪咪|内内|滴滴)/g, '一点点'],
  [/早浪向?/g, '早上'],
  [/年?夜饭/g, '晚饭'],
  [/勿/g, '不'],
  [/侪/g, '都'],
  [/阿拉(?!斯)/g, '我家'],
  [/(?<!淘)汰浴/g, '洗澡'],
  [/(?<!淘)汰(?=头|脚|手|碗|面)/g, '洗'],
  [/伊拉/g, '它们'],
  // "四十课", "四十客"
  [/(?<=[\d一二三四五六七八九十百])[课客](?![程人])/g, '克'],
  [/明儿个?/g, '明天'],
  [/前儿个?/g, '前天'],
  [/晚半晌儿?|傍黑儿?/g, '傍晚'],
  [/早半[日天]|早半晌儿?/g, '早上'],
  [/后晌|晚夕/g, '晚上'],
  [/晌午/g, '中午'],
  [/屋头/g, '家里'],
  [/[绝决][域玉遇]/g, '绝育'],
  [/俺家?|我屋/g, '我家'],
  [/晓不得|不晓得/g, '不知道'],
]
const long =
  '貓糧頭藥醫驅蟲體嘔腫紅飯餵餅蘭麼這個們沒還對開來給從過時後檢針腳鬍鬚瀉濕乾凍條魚雞鴨鵝兔豬飲幾點鐘罐隻雙燙傷壓燈電話嗎呢舊歲買賣錢總報貴換產懷結剛讓當會東鼻塊顆腦臉齒齦齡絕種癢膚鏟盤兩週樣壞邊號裡裏運養寵寶貝黃綠藍銀漸層聽說請記帳賬費險園級餘氣應該煩長爺媽孫親單無斷聾罵驗療師診術習慣醬絨棟墊籠廁濾紙線網購貨優減擔實際額訂員淨'
const short =
  '猫粮头药医驱虫体呕肿红饭喂饼兰么这个们没还对开来给从过时后检针脚胡须泻湿干冻条鱼鸡鸭鹅兔猪饮几点钟罐只双烫伤压灯电话吗呢旧岁买卖钱总报贵换产怀结刚让当会东鼻块颗脑脸齿龈龄绝种痒肤铲盘两周样坏边号里里运养宠宝贝黄绿蓝银渐层听说请记账账费险园级余气应该烦长爷妈孙亲单无断聋骂验疗师诊术习惯酱绒栋垫笼厕滤纸线网购货优减担实际额订员净'

/** Writes it as everybody does. */
export function common(text: string) {
  let rest = text.replace(/[一-龥]/g, one => short[long.indexOf(one)] ?? one)
  if (cantonese.test(rest)) {
    for (const [said, meant] of Object.entries(words)) rest = rest.replaceAll(said, meant)
    // Some food is called alike everywhere.
    rest = rest.replace(/零吃|吃(?=[物品])/g, food => food.replace('吃', '食'))
  }
  return others.reduce((left, [said, meant]) => left.replace(said, meant), rest)
}

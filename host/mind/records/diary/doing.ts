/** What is cared for or looked after, the words that name it, and what is done with it then. */
export const doing: [is: string, of: RegExp, verb: RegExp][] = [
  ['洗澡', /澡/, /[洗冲]/],
  ['洗耳朵', /耳(?!光)/, /[掏擦洗]/],
  ['刷牙', /牙/, /刷/],
  ['剪指甲', /指甲|爪子/, /[剪修]/],
  ['擦眼屎', /眼屎|泪痕|眼泪/, /[擦洗]/],
  ['梳毛', /毛|打结/, /梳/],
  ['梳毛', /打结|毛结/, /[剪解]/],
  // "喝水的碗长了层膜，狠狠刷了"
  ['洗碗', /[水饭食猫的]碗|[水食]盆|饮水机|喂食器/, /[刷洗]/],
  // "滤芯该换了，今天换掉了"
  ['换滤芯', /滤芯/, /换/],
  ['换猫砂', /猫砂/, /换/],
  ['洗猫砂盆', /屎|猫砂/, /铲/],
  ['苗', /苗|狂犬|[三四五]联|加强针|第.针/, /打/],
  ['虫', /虫|滴剂/, /[滴做驱]/],
  ['病', /复查|复诊|体检|医院|绝育|洗牙|抽血|拆线|石膏|b超/i, /[去做看查拆]/],
  ['病', /洗牙/, /洗/],
  ['重', /称|体重/, /称/],
]

/** What is done with a thing of such a label. */
export const verbsOf = (is: string) => doing.flatMap(([label, , verb]) => (label === is ? verb : []))

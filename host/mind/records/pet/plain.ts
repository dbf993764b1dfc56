import { NUMBER } from '../../sentence/numbers'

const ENDS = '(?=[，,。；;\\s]|$)'

/** How else owners write it, many as if they filled in a form, and how it's read. */
const ways: [RegExp, string][] = [
  [/["“”'‘’「」『』《》]/g, ''],
  // "雪球/母/4.5kg"
  [/(?<!\d)\/|\/(?!\d)/g, '，'],
  // "过敏源：无": an empty field says the same.
  [new RegExp(`(?:过敏[原源物史]?|病史|疾病史?|爱吃|最爱)[：:\\s]*(?:无|没有?|暂无|都行|随便|不详)${ENDS}`, 'g'), ''],
  // "年龄：3"
  [new RegExp(`(年龄[：:\\s]*\\d+)${ENDS}`, 'g'), '$1岁'],
  // "2年3个月"
  [new RegExp(`(?<=^|[，,。；;\\s])(${NUMBER})年零?(${NUMBER}个半?月)大?${ENDS}`, 'g'), '$1岁$2'],
  // "牛羊肉"
  [/([鸡鸭牛羊猪兔])(?=[鸡鸭牛羊猪兔]肉)/g, '$1肉'],
  [/((?:爱|喜欢)吃)[：:\s]+/g, '$1'],
  // "22年底"
  [/(?<![\d了养有])([012]\d)年(?=\d{1,2}月|[初底末春夏秋冬]|[上下]半年|出?生|的(?:[，,。\s]|$))/g, '20$1年'],
  // "8.20接回家", "生日8.20"
  [/(?<![\d.])(1[0-2]|[1-9])\.([0-3]?\d)(?=\s*(?:[号日生接领抱买捡]|出生|到家|来家|绝育))/g, '$1月$2日'],
  [
    /(?<=(?:生日|出生|到家|绝育)[^，,。\d]{0,4})(1[0-2]|[1-9])\.([0-3]?\d)(?![\d.号日]|\s*(?:公斤|斤|kg))/gi,
    '$1月$2日',
  ],
]

/** A description in one way of writing. */
export const plain = (text: string) => ways.reduce((said, [way, as]) => said.replace(way, as), text)

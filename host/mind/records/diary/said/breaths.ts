import { NUMBER } from '../../../sentence/numbers'
import { anyNameOf, type Named } from '../../../sentence/pets'

const PART = '(?:早上|上午|中午|下午|傍晚|晚上|[早午晚][饭餐]|[\\d一二两三四五六七八九十]{1,2}点半?)'
const DAY = '(?:今天|昨天|前天|今早|今晚|昨晚|(?:上?周|星期)[一二三四五六日天])'
const WHEN = `(?:${DAY}${PART}?|${PART})`
const FOOD = '(?:罐头|[猫湿干]?粮|冻干|猫条|[克g碗])'
const VET = '(?:抽了?血|[拔洗]了?牙|打了?(?:疫苗|针)|(?:做了?)?体检|绝育|驱虫|拍片|输液)'

/** Between which words whoever speaks takes breath. */
function breathsIn(name: string): [before: string, after: string][] {
  return [
    // "布丁吃了30克年糕吃了40克"
    [`[吃喝]了${NUMBER}(?:克|g|毫升|ml|[罐碗包条根颗粒])[^，,。；;\\s了]{0,3}`, `${name}[吃喝]了`],
    // "吃了半碗粮年糕一口没动", "各30克粮布丁没喂因为要抽血"
    // But "今天的粮年糕一口没动" tells of no other.
    [
      `(?:了|各|每|\\d|${NUMBER}[克碗罐])[^，,。；;\\s]{0,6}?${FOOD}`,
      `${name}(?:一口(?:都|也)?[没不]|没[喂吃喝](?!完|光|几|多少|${name}))`,
    ],
    // "晚上的药还没吃早上的吃了", "早上的药忘了中午才喂"
    ['药(?:还|都|也)?(?:没[吃喂滴]|忘了?)', `${WHEN}的?(?:才|又|就)?[吃喂滴补]`],
    // "打了止吐针让明天再去", "看医生说要绝育"
    ['打了[^，,。；;\\s]{0,4}[针苗]', '(?:医生)?(?:让|叫|说)?(?:明天|后天|下周|过[几两]天)'],
    ['看医生', '说要'],
    // "周一给布丁打的疫苗周三给年糕打的"
    [`给${name}[打喂滴吃做]的[^，,。；;\\s]{0,4}`, `${WHEN}给${name}`],
    // "布丁吃鸡肉罐头小黑吃金枪鱼的"
    [`${name}吃[^，,。；;\\s了过完]{1,6}`, `${name}吃`],
    ['吃[^，,。；;\\s了过完]{1,6}[的头粮]', '都吃[完光]'],
    // "七点布丁罐头八点年糕罐头"
    [FOOD, `${PART}${name}`],
    // "吃了三顿早上20中午20"
    ['[吃喂]了[两三四五2345][顿餐次]', PART],
    // "去医院布丁拔牙年糕洗牙"
    [`(?:医院|${VET})了?`, `${name}${VET}`],
    // "都洗了年糕还上了药"
    ['都[洗剪刷梳滴]了', `${name}还`],
    // "换了饮水机的水布丁马上过来喝"
    ['换了[^，,。；;\\s]{0,5}水', name],
    // "喂完布丁我自己吃了碗面"
    [`(?:${name}|[粮水])`, '我自己(?:还|也|都)?[没吃喝]'],
    // "吃药吐出来了又补喂了半颗"
    ['吐(?:出来)?了', '又?补[喂吃]了'],
    // "药吃了针也打了"
    ['药[吃喂]了', '针[也都]?打'],
    ['[粮罐头条干]', '具体'],
  ]
}

/** A comma wherever something new begins by itself. */
export function breathed(text: string, pets: readonly Named[]) {
  const name = anyNameOf(pets)
  return breathsIn(name).reduce(
    (all, [before, after]) => all.replace(new RegExp(`(?<=${before})(?=${after})`, 'gi'), '，'),
    text,
  )
}

/*
 * Gives each amount its owner and its unit. `severally` deals a list of amounts out to a list of
 * names, and `measured` adds 克 to bare numbers where nothing but food seems to be measured.
 */
import { NUMBER } from '../../../sentence/numbers'

export const UNIT = '(?:克|g|毫升|ml|公斤|kg|斤|[片颗粒包条根勺罐碗滴支]|个?单位)'
/** "布丁和年糕分别吃了30和40克", "布丁、小黑称了，4.3和4.8": each with its own. */
export function severally(text: string, name: string) {
  const much = `${NUMBER}${UNIT}?`
  const next = '(?:[、，,和跟\\s]+)'
  const told = new RegExp(
    `((?:${name}[、和跟\\s]*){2,})((?:的?体重)?)(?:分别|(?:都?称了?(?:一?下|重)?了?|(?<=体重))[，,：:\\s]*)([^，,。；;\\s\\d]{0,4}?)(${much}(?:${next}${much})+)([药粮]?|罐头|冻干)`,
    'i',
  )
  // "三只体重分别是3.8、5.2、4.6，布丁年糕小黑"
  const after = new RegExp(
    `(?:[三仨两俩]只?猫?)?([^，,。；;]{0,6}?)(的?体重)?(?:分别|称了[:：])([^，,。；;\\s\\d]{0,4}?${much}(?:${next}${much})+)[，,\\s]*((?:${name}[、和跟\\s]*){2,})(?=$|[，,。；;])`,
    'i',
  )
  // Names told last are moved to the front first, so that the second pattern has one order to
  // read.
  return text
    .replace(after, '$1$4$2分别$3')
    .replace(told, (all: string, who: string, of: string, verb: string, amounts: string, what: string) => {
      const names = who.match(new RegExp(name, 'gi')) ?? []
      const each = amounts.split(new RegExp(next))
      // The last unit serves for all: "分别吃了30和40克" becomes 30克 and 40克. If names and amounts
      // differ in number, the text is left as it was.
      const [unit = ''] = new RegExp(`${UNIT}$`, 'i').exec(amounts) ?? []
      const whole = each.map(said => (new RegExp(`${UNIT}$`, 'i').test(said) ? said : said + unit) + what)
      return names.length === each.length ? names.map((one, at) => one + of + verb + whole[at]!).join('，') : all
    })
}

export const HOUR = '(?:早[上饭餐]|中午|[午中晚][饭餐]|下午|晚上|[今昨前]天)'
const OTHERWISE = /斤|kg|重|称|水|喝|毫升|ml|分钟|呼吸|心[率跳]|血[糖压]|体温|度|元|块钱/i
/** "布丁40年糕45小黑50", "中午25晚上35" and "放了60，吃掉45" tell of grams, where nothing else is measured. */
export function measured(text: string, name: string) {
  const bare = new RegExp(
    `((?:${name}|(?:另外|其[他它余])[俩两][只个]?|${HOUR}|[每一][顿餐]|[吃放倒][了掉])(?:也|都|是)*(?:\\d{2,3}|[二三四五六七八九]?十[一二三四五六七八九]?))(?=$|[，,。；;+\\s]|${name}|${HOUR}|一[顿餐])`,
    'gi',
  )
  // One bare number is not enough: "布丁40" alone stays, while "布丁40年糕45" has two, and grams named
  // elsewhere also settle it.
  const isFood = (text.match(bare) ?? []).length > 1 || /[\d十百](?:克|g)|[每一][顿餐]\d\d/i.test(text)
  return isFood && !OTHERWISE.test(text) ? text.replace(bare, '$1克') : text
}

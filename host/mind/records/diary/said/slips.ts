import { NUMBER } from '../../../sentence/numbers'
import { anyNameOf, type Named } from '../../../sentence/pets'

const COUNTED = '[坨泡团条根粒颗次趟回遍个勺包片滴克]|毫升'
const SLIP = '(?:哦不对?|啊不对?|不对|等等|等一?下|[说看记数]错了|不不|哦|不(?!是))+'

/** "铲了三坨尿，等等，是四坨", "拉了两次哦不三次": of two counts alike, the last one holds. */
const recounted = new RegExp(
  `${NUMBER}(${COUNTED})([尿屎便粮]?)[，,\\s]*${SLIP}[，,\\s]*(?:应该|好像)?是?(${NUMBER})\\1(?:\\2|(?![尿屎便粮]))`,
  'g',
)
/** "六点喂了粮哦是六点半喂的" */
const BETTER =
  /[，,\s]*(?:哦|等等)[，,\s]*(?:应该)?是([\d一二两三四五六七八九十]+点(?:半|多|[\d一二两三四五十]+分?)?)(?:[喂吃喝洗换铲剪打滴拉尿]的)?/g

/** "小黑早40晚35" */
const MORNING_AND_EVENING =
  /早(?:上|饭)?\s*(\d{2,3})(?:克|g)?[，,\s]*晚(?:上|饭)?\s*(\d{2,3})(?:克|g)?(?![\d.:：点度次])/g
/** "饭量：早30中20晚30" */
const THREE_MEALS = /早(\d{2,3})[，,、\s]*中(\d{2,3})[，,、\s]*晚(\d{2,3})(?![\d.:：点度次克g])/g
/** Whoever names what it was needs no meal added. */
const NAMED = /血糖|血压|体温|呼吸|心[率跳]|[粮罐饭餐吃喂喝水药]|冻干|猫条/

/** What was said wrong and put right in the same breath. */
export function unslipped(text: string, pets: readonly Named[]) {
  // "年糕五十克哦年糕是四十五", "早饭50克晚饭40，哦晚饭是35"
  const again = new RegExp(
    `(${anyNameOf(pets)}|[早午中晚][饭餐上])${NUMBER}(克|g|毫升|ml)?[，,\\s]*${SLIP}[，,\\s]*\\1(?:应该)?是?(${NUMBER})(?:\\2)?`,
    'gi',
  )
  return text
    .replace(NAMED.test(text) ? /$^/ : MORNING_AND_EVENING, '早饭$1克，晚饭$2克')
    .replace(/血|体温|呼吸|心[率跳]|[喝水尿药]/.test(text) ? /$^/ : THREE_MEALS, '早饭$1克，午饭$2克，晚饭$3克')
    .replace(recounted, '$3$1$2')
    .replace(again, (_, of: string, unit = '', much: string) => of + much + unit)
    .replace(BETTER, '，不对，是$1，')
}

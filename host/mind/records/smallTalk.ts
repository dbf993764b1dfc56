import type { PetRow } from '../../pets'
import { timeWords } from '../sentence/clock'
import { marksIn } from '../sentence/marks'
import { NUMBER } from '../sentence/numbers'
import { petsIn } from '../sentence/pets'
import { plainOf } from '../sentence/read'
import { signs } from '../sentence/words/signs'

const COUNTED = new RegExp(
  `(?<!第)${NUMBER}\\s*(?:克|g|毫升|ml|公斤|kg|[斤两片颗粒勺罐包根条袋碗度次回顿泡坨团针滴支])`,
  'i',
)
/** "打针那里鼓了个小包", "剪出了点血", "十点38度5" */
const HURT = /血|[红发消]肿|肿[了起]|脓|鼓了?[起个]|伤|摔|瘸|嘴[里巴]*有?味|被[^，,。]*[咬抓]|\d度/
const REFUSED = /没(?:有|能)?[吃动碰](?![完光饱成])|不(?:肯|愿|想|怎么)?(?:意)?[吃喝动碰]|没怎么|一[口粒点]都?[没不]/

/** "看了下喂食器", "称了一下", "具体多少没称" */
const LOOKED =
  /^(?:自动)?喂食[器机](?:又|今天)?卡[住粮了]+$|^我?(?:刚|才|回来|又)*[看称量数瞧]了?一?[下眼遍](?:喂食[器机]|监控|碗|秤|粮)?$|(?:多少|几[克颗])[^，,。]{0,3}没[称数量看]/

/** What nobody misses in a diary: it names no amount, nothing that was given or done, and no sign of illness. */
export const isSmallTalk = (said: string, pets: PetRow[]) =>
  LOOKED.test(said) ||
  (!COUNTED.test(said.replace(timeWords, '')) &&
    !HURT.test(said) &&
    !REFUSED.test(said) &&
    // "布丁40克，小黑多吃了一点"
    !(petsIn(said, pets).length && /[多少][吃喝]了/.test(said)) &&
    marksIn(plainOf(said, pets)).every(
      mark => ['verb', 'question', 'turn'].includes(mark.is) || (mark.is === 'worry' && !(mark.worry in signs)),
    ))

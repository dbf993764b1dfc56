/*
 * Corrects a single part in place, by the lists and the words around it, and returns nothing. The
 * kind is put right first, then it is decided whether the part is certain, and last whether the
 * thing is still to come or was left undone. Each step reads what the one before it wrote, so they
 * can't change places. If the part is one of `parts`, later calls for its neighbours see the new
 * kind, which makes the order of calls matter too.
 */
import type { Part, Reading } from '../../parts'
import { marksIn } from '../../sentence/marks'
import { NUMBER } from '../../sentence/numbers'
import { clauseOf } from '../clauses'
import { isBare, kinds } from './kinds'
import { mistaken } from './mistaken'
import type { Around } from './mistaken/words'
import { isDue, isUndone } from './undone'

/**
 * Anchored at both ends, so the part has to be a number and one unit and nothing more: "两滴" is
 * certain by itself, "左眼两滴" isn't.
 */
const COUNTED = new RegExp(`^${NUMBER}(?:[滴片粒颗根条包罐勺克g]|毫升|ml)$`, 'i')
/** Lists, or the words around it, vouch for what can hardly be anything else. */
const isCertain = (part: Part, { text, parts, belongsTo }: Around) =>
  marksIn(part.said).some(
    mark =>
      (mark.is === 'deed' && (mark.kind === kinds[part.is] || (mark.kind === 'health' && part.is === '药'))) ||
      (mark.is === 'medicine' && mark.name && part.is === '药'),
  ) ||
  // "赶紧三个全滴了药"
  (part.is === '谁' && /^[两俩三仨四五][只个]?$/.test(part.said) && /^[都全]/.test(text.slice(part.end))) ||
  // "左眼两滴右眼一滴"
  (part.is === '量' && COUNTED.test(part.said)) ||
  (part.is === '便' && /[稀软硬血]|^没/.test(part.said)) ||
  // "布丁基本吃完了，就剩了一口", but not "猫粮吃完了"
  (part.is === '吃' &&
    part.said === '吃' &&
    // and "布丁吃得干干净净"
    /^(?:[完光]了|得(?![了起消]))/.test(text.slice(part.end)) &&
    !/[粮罐头条干药包]$/.test(text.slice(0, part.at))) ||
  // "年糕早上那顿没怎么动"
  // and "年糕不太爱吃饭"
  (part.is === '况' && /^[没不](?:怎么|太)(?:爱|想|肯)?[吃动](?:饭|东西)?$/.test(part.said)) ||
  (part.is === '重' && text.slice(0, part.at).endsWith('体重')) ||
  (part.said === '铲屎' && /铲(?:了|干净|完|好|屎)/.test(text.slice(part.at, part.end + 2))) ||
  (part.is === '时' && /^(?:今天|昨天)?(?:早上|上午|中午|下午|晚上)$/.test(part.said)) ||
  (part.is === '洗猫砂盆' && /(?:打扫|清理|收拾|[洗刷])(?:了|完)?$/.test(text.slice(0, part.at))) ||
  // "换猫砂啦，整盆倒掉洗干净"
  (part.is === '洗猫砂盆' && /^[^，,。；;\s没]{0,4}[洗刷](?:了|过|干净)/.test(text.slice(part.end))) ||
  // "集便仓满了，刚倒掉"
  (part.is === '洗猫砂盆' && /集便[^。；;]*(?:倒|清|换)(?:了|掉|空|理)/.test(text.slice(part.at))) ||
  (part.is === '吃' && part.said.endsWith('喂') && text.slice(part.end).startsWith('了')) ||
  (part.is === '喝' && /^喝了?[汤水奶]$/.test(part.said)) ||
  (part.is === '擦眼屎' && /擦/.test(text)) ||
  // "她说三只都吃了"
  (part.is === '吃' &&
    isBare(part.said) &&
    /(?:[只个俩仨们]|猫)[都全]$/.test(text.slice(0, part.at)) &&
    /^[完过光]?了/.test(text.slice(part.end))) ||
  // "尝了一点点奶油"
  (part.is === '吃' &&
    /[吃尝舔啃][了过][^，,。；;\s]{0,4}$/.test(text.slice(0, part.at)) &&
    !/^(?:一样|似的)/.test(text.slice(part.end))) ||
  // "热了热给布丁吃了"
  (part.is === '吃' &&
    part.said === '吃' &&
    /给[^，,。；;\s]{1,4}$/.test(text.slice(0, part.at)) &&
    text[part.end] === '了') ||
  // "晚上那顿全吃了"
  (part.said === '吃' &&
    /[顿饭餐粮][^，,。；;\s没]{0,2}[都全]$/.test(text.slice(0, part.at)) &&
    /^[完光]?了/.test(text.slice(part.end))) ||
  // "自己那份吃完又吃了布丁的"
  (part.is === '吃' && isBare(part.said) && text[part.at - 1] === '又' && text.startsWith('了', part.end)) ||
  // "洗了三只猫"
  (part.is === '洗澡' && /^了?(?:[一两三四几\d]只)?猫(?![砂沙盆窝碗粮爬抓包毯垫床])/.test(text.slice(part.end))) ||
  // "布丁送店里洗的"
  (part.is === '洗澡' && /(?:店里?|医院)(?:给|帮忙)?$/.test(text.slice(0, part.at))) ||
  // "布丁把药吐出来了，重新塞了一次"
  (part.is === '药' && /(?:重新|又|再)[塞喂灌补][^，,。；;\s]{0,2}了/.test(text.slice(part.end))) ||
  (part.is === '洗耳朵' && /洗了|掏|擦/.test(text)) ||
  // "牙龈有点红，刷的时候轻轻带过去的"
  (part.is === '刷牙' && part.said.startsWith('刷') && /牙/.test(text)) ||
  // "掉毛厉害，梳下来一大把"
  (part.is === '梳毛' && /^梳[下出掉]/.test(text.slice(part.at))) ||
  // "最后就刷了年糕", "结果只剪成了布丁"
  (kinds[part.is] === 'cleaningcare' &&
    /^[刷洗剪梳掏]/.test(part.said) &&
    /^[成完到]?了/.test(text.slice(part.at + 1))) ||
  ((part.is === '吃' || part.is === '喝') && isBare(part.said) && belongsTo(({ is }) => is === '量')) ||
  (part.is === '药' && /(?:[上抹涂喂滴喷]了|[一二两三四五半\d][滴片粒颗])$/.test(text.slice(0, part.at))) ||
  (part.is === '药' && part.said.endsWith('针') && /^[也都]?打了/.test(text.slice(part.end))) ||
  // "七点半打针，八点喂的饭"
  (part.is === '药' && part.said === '针' && /点半?[^，,。；;\s没要再]{0,3}打$/.test(text.slice(0, part.at))) ||
  // "刚喂了布丁，七点喂的年糕", "前天布丁洗的澡，昨天小黑洗的"
  (text.startsWith('的', part.end) &&
    parts.some(({ is, at, said }) => is === part.is && at < part.at && said.startsWith(part.said)) &&
    belongsTo(({ is }) => is === '谁')) ||
  (part.is === '病' &&
    /医院|诊所|看病|复查|[尿血粪便]检|化验|体检|抽了?[个点]?血|拍了?[个张]?片|洗[了的]?牙|^打了?[^，,]{0,4}针$|^输了?[^，,]{0,3}液$|^吊[水针]$|^换药$|包扎|清创/.test(
      part.said,
    )) ||
  (part.is === '药' && part.said.endsWith('雾化')) ||
  // "医生打了针脱敏"
  (part.is === '病' && /^(?:医生|大夫)$/.test(part.said) && /^给?(?:打|开|做)了/.test(text.slice(part.end)))

/** Makes a part what it is, where lists or the words around it know better. */
export function relabel(part: Part, text: string, { parts, together }: Pick<Reading, 'parts' | 'together'>) {
  // The words before and after and the clause are cut once, from where the part stood at the
  // start. A correction that moved it wouldn't change them, whereas `part` itself is seen by the
  // rules as it is at that moment.
  const around: Around = {
    text,
    before: text.slice(0, part.at),
    after: text.slice(part.end),
    clause: text.slice(...clauseOf(text, part)),
    parts,
    // Asks whether a part of the wanted sort goes with this one. The score has to be above 0.5;
    // exactly 0.5 isn't enough.
    belongsTo: isMeant => parts.some(other => isMeant(other) && together(part, other) > 0.5),
  }
  // There is no stop after a match: a part that has become another kind can be caught again by a
  // rule further down, so the order of `mistaken` is part of its meaning. Fields that a correction
  // doesn't give keep their values.
  for (const [is, isOther, becomes] of mistaken)
    if (part.is === is && isOther(part, around))
      Object.assign(part, typeof becomes === 'function' ? becomes(part, around) : becomes)
  // Judges the corrected kind, and raises `sure` without ever lowering it: a part that fails keeps
  // what it had. In "布丁基本吃完了" the 吃 is followed by "完了" and no food stands right before it, so it
  // becomes 1. In "猫粮吃完了" 粮 stands there, and that test fails, since the food may just have run
  // out.
  if (isCertain(part, around)) part.sure = 1
  // Has to come last, as the tests for certainty ask for kinds like 吃 or 药, which are overwritten
  // here. A part can thus be certain and undone at once. What is due goes first, so something both
  // planned and not done counts as planned.
  if (isDue(text, part)) part.is = '后'
  else if (isUndone(text, part, parts)) part.is = '没'
}

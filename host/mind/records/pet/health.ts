import { illnesses } from '../../../lists/health'
import { knownIn } from './known'

/** "瞎了一只眼", "断过腿", "三条腿" */
const MAIMED =
  /[摔撞压夹]?(?:瞎|缺|少|断|没)[了过]?(?:一?[只条个](?:眼睛?|耳朵?|[左右前后]{0,2}腿|尾巴|爪子?)|[左右前后]{0,2}腿|尾巴)|[三两]条腿|三脚(?=猫)|独眼|一只眼(?!睛?是?[蓝黄绿棕])|失明|(?:天生|先天|[左右]?(?:眼睛?|耳朵?))*(?:看|听)不[见清到]|瞎了|眼瞎|聋|耳朵?背|断尾|(?:[左右前后]{0,2}腿)?(?:有点|有些)?[瘸跛]|(?:翅膀|腿|爪子?|尾巴|眼睛?)(?:受过?伤|断了|折了)|(?:肚子里?|身上)有(?:寄生虫|跳蚤|虫)|没有?牙了?(?=$|[，,。\s])/g
/** "肠胃不太好", but not "肾没有问题" */
const WEAK =
  /(?:肠胃|胃(?!口)|肾|腰子|心脏|肝|肺|气管|膀胱|关节|皮肤|牙口?|腰椎?|脊椎|骨头|腿脚?|眼睛|耳朵|听力|视力)[^，,。\s没]{0,2}(?:不[太大]?好|弱|有问题|有毛病)/g
/** "有过假孕", "做过膝盖手术" */
const HAD =
  /(?<!没)(?:有|得|患|生|做|动)过((?:拔牙|假孕|难产|流产|中风|抽搐|骨折)[^，,。\s]{0,2}|(?!绝育)[^，,。\s]{1,5}手术)/g

/** "有猫藓", "有点口炎" */
const ILL = /(?<![没无])有(?:点|些|轻微的?)?([^，,。\s没]{1,5}?(?:病|炎|癣|藓|螨|瘤|结石|鼻支|感染|积液|杂音))/g

/** What is wrong with it, or was: as it was marked, or as everybody says it. */
export function healthIn(text: string, marked: readonly string[]) {
  const found = [MAIMED, WEAK, HAD, ILL].flatMap(way => [...text.matchAll(way)].map(([whole, said = whole]) => said))
  // "瞎了" is less than "瞎了一只眼".
  const told = marked.map(each => found.find(said => said.includes(each)) ?? each)
  const more = found.filter(said => !told.some(each => each.includes(said)))
  return [...new Set([...told, ...more].map(each => knownIn(each, illnesses)))].slice(0, 20)
}

import { illnesses } from '../../../lists/health'
import { knownIn } from './known'

/** "瞎了一只眼", "三条腿" */
const MAIMED =
  /(?:瞎了?|缺了?|少了?|断[了过]|没了?)一?[只条个]?(?:眼睛?|耳朵?|腿|尾巴|爪子?)|[三两]条腿|独眼|一只眼|失明|瞎了?|聋|断尾|瘸|没牙了?/
/** "肠胃不太好" */
const WEAK =
  /(?:肠胃|胃(?!口)|肾|心脏|肝|肺|气管|膀胱|关节|皮肤|牙口?|腰椎?|脊椎|骨头|腿脚?|眼睛|耳朵|听力|视力)[^，,。\s]{0,2}(?:不好|不太好|弱|有问题|有毛病)/
/** "有过假孕" */
const HAD = /(?:有|得|患|生)过((?:假孕|难产|流产|中风|抽搐|骨折)[^，,。\s]{0,2})/

/** What is wrong with it, or was: as it was marked, or as everybody says it. */
export function healthIn(text: string, marked: readonly string[]) {
  const found = [MAIMED, WEAK, HAD].flatMap(way => {
    const [whole, said = whole] = way.exec(text) ?? []
    return said ?? []
  })
  // "瞎了" is less than "瞎了一只眼".
  const told = marked.map(each => found.find(said => said.includes(each)) ?? each)
  const more = found.filter(said => !told.some(each => each.includes(said)))
  return [...new Set([...told, ...more].map(each => knownIn(each, illnesses)))].slice(0, 20)
}

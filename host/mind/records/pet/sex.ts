import type { Part } from '../../parts'

const MALE = /公猫|小王子|公的|男生|男孩(?!名)|小子|老头|小伙|老爷[爷子]|老大爷/
const FEMALE =
  /[猫狗兔]妈妈(?!的)|她叫|^她|母猫|母的|女生|闺女|丫头|女孩|女娃|小姑娘|^姑娘叫|小公主|老太太|老奶奶|奶奶(?=[，,。\s]|$)|[叫喊]她|给她[取起]名/
/** "今年她三岁了", but not "朋友说她家…" */
const SHE =
  /^(?!.*(?:[妈姐姨姑婆]|女儿|老婆|媳妇|朋友|闺蜜|同[事学]|邻居|室友|老板|主人|医生).*她).*她(?![的家妈们]|那[只条个])/
/** "是公是母", "公的还是母的", "公母" */
const EITHER =
  /公母|一公一母|(?:公|男|弟弟)[的孩生]*(?:还是|或者?|、|是)(?:母|女|妹妹)|(?:母|女|妹妹)[的孩生]*(?:还是|或者?|、|是)(?:公|男|弟弟)/
const UNSURE = /(?:妹妹|弟弟|母的|公的|女孩|男孩)吧?(?:还|也)?不(?:太)?确定|公的?母的?[^，,。]{0,6}(?:不|没)/
/** "[公]的叫大宝，母的叫二宝", "姐姐叫糯米，弟弟叫芝麻": the first is meant. */
const CALLED = /^[^叫]*(?:(哥哥|弟弟|公的)|姐姐|妹妹|母的)叫(?![我你它他她])/
/** "蛋黄和蛋挞，姐弟俩，蛋黄是姐姐" */
const SIBLINGS = /姐弟|兄妹|龙凤胎/
export const IS_SIBLING = /^[^，,。\s]*是(?:(姐姐|妹妹)|哥哥|弟弟)$/
/** "不是母的" */
const NOT = /不[是像][公母男女][的孩生猫狗]?/g

/** "闺女非要养的仓鼠", "给女儿买了条小柯基，她起名叫土豆": whose pet it is, and who named it. */
const CHILD =
  /(?:闺女|女儿|囡囡|丫头|儿子|小子)(?=非|想|要|喜欢|一直|吵|求|自己|买|养|捡|带|抱|从|拿|给|说|起|取|哭|闹|挑|选|的(?!$|[，,。\s]))|(?<=给我?)(?:闺女|女儿|囡囡|丫头|儿子|小子)/g

/** Whether somebody says that they can't tell. */
const isOpen = (text: string) => EITHER.test(text.replace(NOT, '')) || UNSURE.test(text)

export function sexOf(text: string, parts: readonly Part[], isSurelyMale: boolean) {
  const children = [...text.matchAll(CHILD)]
  const own = text.replace(CHILD, '').replaceAll('她', children.length ? '' : '她')
  const told = own.replace(NOT, '').replace(/母猫[^，,。\s]{0,3}[生下]/, '')
  const isChild = ({ at, end, said }: Part) =>
    (said === '她' && children.length > 0) ||
    children.some(({ 0: child, index }) => index < end && index + child.length > at)
  const is = (sex: string) => parts.some(part => part.is === sex && !isChild(part))
  const called = CALLED.exec(text)
  if (called) return called[1] ? '男' : '女'
  if (SIBLINGS.test(text)) {
    const sibling = text.split(/[，,。\s]+/).find(said => IS_SIBLING.test(said))
    return sibling ? (IS_SIBLING.exec(sibling)![1] ? '女' : '男') : '保密'
  }
  if (isOpen(text)) return '保密'
  if (isSurelyMale || is('公') || (!is('母') && MALE.test(told))) return '男'
  return is('母') || FEMALE.test(told) || SHE.test(told) ? '女' : '保密'
}

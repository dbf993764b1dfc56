/*
 * Answers a question from one pet's stored row by testing the text against a fixed series of
 * patterns, where the first match decides, so their order matters. Where a matched column holds
 * nothing, the reply mostly says where to fill it in. The same row can also be strung together as
 * a single line of facts.
 */
import { ageOn, type PetRow } from '../../pets'
import { shortDay } from '../../core/time'

const dayOf = (day: string) => `${day.slice(0, 4)}年${shortDay(day)}`
/**
 * `[]` becomes an empty string, which the callers take for nothing written; text that isn't JSON
 * throws.
 */
const listOf = (json: string) => (JSON.parse(json) as string[]).join('、')

/** What a pet's profile says about what is asked; nothing when that isn't in it. */
export function tellProfile(text: string, pet: PetRow, today: string) {
  const { petname, birthday, tohomedate } = pet
  const unknown = (what: string) => `${petname}的档案里还没有写${what}，在“我的”里点“我的宠物”就能补上。`
  if (/过敏|不能吃(?:什么|啥|哪些)/.test(text)) {
    const allergy = listOf(pet.allergy)
    return allergy ? `${petname}对${allergy}过敏。` : unknown('过敏的东西')
  }
  if (/病史|得过|生过什么病|老毛病/.test(text)) {
    const history = listOf(pet.medicalhistory)
    return history ? `${petname}的病史：${history}。` : unknown('病史')
  }
  // "猫到几岁算老" and "过生日" don't ask this pet's own age, so the lookarounds let them pass on.
  if (/(?<!到)几岁(?!算)|多大|年龄|(?<!过)生日|几个月大/.test(text)) {
    const age = ageOn(today, birthday)
    return age ? `${petname}${age}了，生日是${shortDay(birthday)}。` : unknown('生日')
  }
  if (/公的|母的|公还是母|母还是公|男孩|女孩|男生|女生|性别/.test(text))
    return pet.gender === '保密' ? unknown('性别') : `${petname}是${pet.gender === '男' ? '公猫' : '母猫'}。`
  // "绝育过多久了" fits the next pattern too, so the date has to be tried first. A `canlay` of 2 falls
  // through here, and 0 through both.
  if (/绝育/.test(text) && /什么时候|啥时候|哪天|几号|几月|多久/.test(text) && pet.canlay === 1)
    return pet.sterildate ? `${petname}是${dayOf(pet.sterildate)}绝育的。` : unknown('绝育的日子')
  if (/绝育(?:了(?:吗|没)|没|过)/.test(text) && pet.canlay)
    return `${petname}${pet.canlay === 1 ? '已经绝育了' : '还没有绝育'}。`
  // "我刚到家" is about the owner coming home, not the pet.
  if (/(?<!我[^，,。]*|[刚才])到家|来(?:我们?)?家/.test(text))
    return tohomedate
      ? `${petname}到家${ageOn(today, tohomedate)}了，那天是${shortDay(tohomedate)}。`
      : unknown('到家日期')
  if (/什么(?:品种|猫)|品种/.test(text)) return pet.breed ? `${petname}是${pet.breed}。` : unknown('品种')
  if (/(?:爱|喜欢)吃什么/.test(text)) {
    const favourites = listOf(pet.mainfoodpreferences)
    return favourites ? `${petname}爱吃${favourites}。` : unknown('爱吃的东西')
  }
}

/** Who a pet is, in a line. */
export function describePet(pet: PetRow, today: string) {
  // Zero, null and empty facts drop out in the filter below; `canlay` 0 picks the empty string.
  const facts = [
    pet.breed,
    { 男: '公', 女: '母', 保密: '' }[pet.gender],
    ageOn(today, pet.birthday),
    pet.weight && `${pet.weight}kg`,
    ['', '已绝育', '未绝育'][pet.canlay],
    listOf(pet.allergy) && `对${listOf(pet.allergy)}过敏`,
    listOf(pet.medicalhistory) && `病史：${listOf(pet.medicalhistory)}`,
  ]
  return `${pet.petname}：${facts.filter(Boolean).join('，')}`
}

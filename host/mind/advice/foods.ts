/*
 * Answers whether a cat may have a food. aboutFood picks one food among the marks of the sentence,
 * then decides by its verdict, by whether it was eaten already and by the pets' allergies. It
 * returns nothing when the sentence isn't really a question about food or when poison was eaten,
 * and leaves those to its caller. unknownFood works on the bare text instead and admits that it
 * isn't sure.
 */
import type { PetRow } from '../../pets'
import type { Verdict } from '../../lists/edible'
import type { Told } from '../manner'
import type { MarkOf } from '../sentence/marks'
import { speciesIn } from '../sentence/pets'
import type { Sentence } from '../sentence/read'
import { asksIn } from '../ways/heard'

const eaten = /[舔喝吃咬啃吞嚼咽嗑炫][到掉下开破烂]?了|[啃咬吃][掉光秃]|偷吃|误食/
const eats = /吃|喝|喂|舔|啃|咬|食|给|尝|拌|有毒|有害/
/** "猫草是干嘛用的" */
const wondersWhy = /干[嘛吗啥]用|干什么用|有[什啥]么?用/
/** "84拖完地多久能让猫进来" */
const aired = /(?:多久|什么时候|啥时候|几个?小时|干了|味道?散).*(?:进|放|出来|回)/
const verdicts: Record<Verdict, string> = {
  poison: '不能给',
  bad: '最好别给',
  little: '可以尝一点',
  good: '可以',
}
const DISH = /[面汤菜锅饭馍粉](?:里|里面)的|红烧|卤[的肉鸡鸭牛]|糖醋|麻辣|烧烤|外卖|火锅/
const salty = { verdict: 'bad' as const, why: '做菜放了盐和油，还常有葱蒜。想给就单煮一小块，什么都不放。' }
const edibleIn = ({ plain, marks }: Sentence) => {
  const all = marks.filter((mark): mark is MarkOf<'edible'> => mark.is === 'edible')
  // "能吃鸡胸肉吗，要不要放盐" is about the meat.
  const plainly = all.filter(({ at }) => !/要不要[放加]$/.test(plain.slice(0, at)))
  const named = plainly.length ? plainly : all
  // "人吃的酸奶" is yogurt.
  // "鱼油能吃吗，人吃的那种行不行" asks of the same.
  const foods = named.filter(
    ({ said, end }) => !said.startsWith('人吃') || (named.length < 2 && !plain.slice(end).startsWith('那种')),
  )
  // The worst comes first: with chicken and chocolate in one sentence, the answer is about the
  // chocolate. Among equals the one marked first counts.
  const first = (verdict: Verdict) => foods.find(each => each.verdict === verdict)
  // What nobody thinks of as food is what somebody worries about.
  return first('poison') ?? foods.find(({ so }) => so) ?? first('bad') ?? foods[0]
}

const SPARED = /没有?[吃喝舔咬啃碰]到|闻了?[一两]?[下闻][^，,。]{0,6}(?:走|跑|没[吃喝舔咬])/
/** Whether a cat may have something, for questions that are about eating it. */
export function aboutFood(sentence: Sentence, pets: PetRow[]): Told | undefined {
  const { plain, marks } = sentence
  // "酸奶我舔盖她也舔，给舔吗"
  const asked = marks.some(({ is }) => is === 'question') || plain.split(/[，,。！!?？\s]/).some(asksIn)
  const found = edibleIn(sentence)
  // "奶酪呢？就超市那种"
  const mayIt =
    marks.some(mark => mark.is === 'question' && mark.question === 'may') ||
    (found !== undefined && plain.includes(`${found.said}呢`))
  // Poison and foods with a so of their own pass without any word of eating; others need such a
  // word, a question what they are good for, or one whether they are allowed.
  if (!found || (found.verdict !== 'poison' && !found.so && !eats.test(plain) && !wondersWhy.test(plain) && !mayIt))
    return
  // "烩面里的羊肉"
  const { so } = found
  // Just a food that would be allowed is judged anew in a dish: verdict and why of salty overwrite
  // its own, and its name stays.
  const cooked = !so && (found.verdict === 'good' || found.verdict === 'little') && DISH.test(plain)
  const { food, verdict, why, after } = cooked ? { ...found, ...salty } : found
  // For food already eaten, the next two checks calm or list signs to watch. Eaten poison matches
  // neither and leaves at the return after them without an answer.
  const had = eaten.test(plain)
  if (had && (verdict === 'little' || (verdict === 'good' && (mayIt || so))))
    return { urgency: 'calm', says: `没关系，${food}${so ? '' : '尝一两口'}不要紧。${why}` }
  if (had && verdict === 'bad')
    return {
      urgency: after ? 'today' : 'calm',
      says: `${food}不适合猫：${why}没有下面这些，就先在家看着，照常给水。`,
      vet: after ?? ['吐、拉稀', '没精神、不吃饭'],
    }
  // What a household eats every day isn't a question about food.
  if (had || (!asked && verdict !== 'poison')) return
  // With one pet an allergy decides the whole answer; with several it becomes a note on the
  // general one, since the others may have the food.
  const allergic = allergiesTo(food, plain, pets)
  if (allergic.length && pets.length === 1) return { urgency: 'calm', says: `别给。${allergic[0]}。` }
  // "闻了下我的咖啡就甩头走了，没喝到，要紧吗"
  if (verdict === 'poison' && !had && SPARED.test(plain) && !food.includes('百合'))
    return { urgency: 'calm', says: `没吃到就没事。${food}对${speciesIn(plain)}有毒，以后放在它够不着的地方。` }
  const says =
    aired.test(plain) && so && verdict === 'poison'
      ? `**干透、闻不出味道了再让它进来。**开窗通风，再用清水擦一遍，湿着的时候踩到会舔进去。${food}${why}`
      : verdict === 'poison'
        ? `**${so ?? verdicts.poison}，${food}对${speciesIn(plain)}有毒。**${why}已经吃了就马上去医院。`
        : wondersWhy.test(plain)
          ? why
          : `${so ?? verdicts[verdict]}。${why}`
  return { urgency: 'calm', says, notes: allergic.map(each => `${each}，别给它。`) }
}

/** Who of them is allergic to a food, by their profiles. */
export const allergiesTo = (food: string, plain: string, pets: PetRow[]) =>
  pets.flatMap(pet => {
    // The profile keeps allergies as a JSON array of names, and text that doesn't parse throws.
    // find stops at the first match, so a pet gives one note at most.
    const allergy = (JSON.parse(pet.allergy) as string[]).find(name => isOf(name, plain, food))
    return allergy ? `${pet.petname}的档案里写着对${allergy}过敏` : []
  })

/** "牛肉" is in "牛肝" and "牛肉粒", too, but not in "牛奶". */
function isOf(allergen: string, text: string, food: string) {
  // 牛肉 is looked for as 牛 and 火鸡肉 as 火鸡. The lookbehind keeps 鸡 from matching inside 火鸡, the
  // lookahead keeps it out of 鸡蛋. Allergens of another form are compared by their whole names.
  const [, animal] = /^(火?[^肉]{1,2})肉$/.exec(allergen) ?? []
  return animal
    ? new RegExp(`(?<!火)${animal}(?![奶磺油初蛋])`).test(text)
    : text.includes(allergen) || allergen.includes(food)
}

const unsure = (food: string) => `猫能不能吃${food}，我不确定。没有把握的先别给，问过医生再说`
const signs = '留意它有没有吐、拉稀或没精神'

/** For what nobody can know by heart. */
export function unknownFood(plain: string): Told | undefined {
  const may = '(?:能不能|可不可以|可以|能)(?:给?它*|给?猫咪?)?[吃喝喂](?:点|一点|些)?'
  // The food stands behind the verb or before it: 猫能吃仙人掌吗 fills after, 仙人掌能吃吗 fills before.
  const [, after, before] =
    new RegExp(`${may}([^吗嘛么吧呢?？，。！\\s]{1,10})|([^，。！\\s]{2,10}?)(?:猫咪?|它+)?${may}`).exec(plain) ?? []
  const food = after ?? before
  if (food && !/^(?:多少|几|什么|谁|东西|饭|[猫它]|不$)/.test(food))
    return { urgency: 'calm', says: `${unsure(food)}；已经吃了就${signs}。` }
  // Amounts and owners between the verb and the food are skipped: 吃了一根仙人掌 gives 仙人掌.
  const [, had] =
    /[吃喝舔啃咬嚼吞咽嗑炫][到掉下开破烂]?了(?:一|点|些|口|几|根|个|块|只|整|我的?|(?:老公|老婆|爸爸?|妈妈?|爷爷|奶奶|孩子|朋友|别人)的|里面的?)*([^，。！\s了的吗呢?？]{1,10})/.exec(
      plain,
    ) ?? []
  if (had && !/^(?:多少|几|什么|啥|东西|饭|没)/.test(had))
    return {
      urgency: 'today',
      says: `**先打电话问医生。**${had}对猫要不要紧，我不确定。收走剩下的，说清吃了多少、几点吃的，今天${signs}。`,
    }
}

import { exactAnswer } from '../questions'
import type { MarkOf } from '../sentence/marks'
import type { Sentence } from '../sentence/read'

const missed = /忘|漏|晚了|没喂|补/
const much = /双倍|加量|加倍|减量|多喂|两倍|一半|多少|几[片粒颗滴毫克次包袋]|剂量|药量|用量|半片|停药|能停|换药|一起吃/

/** "胶囊能拆开吗" and "家里要备什么药" ask neither how much nor whether. */
const how = /怎么|咋|如何|备|拆|掰|碾/

const keeps = /(?:放|存|用|保存)(?:多久|几天|多长时间)|怎么[存放保]|开封|开了封|冰箱/
const pests = /蟑螂|老鼠|耗子|蚂蚁|蚊子|白蚁/
const PESTS =
  '用粘板或者胶饵，塞进柜缝和冰箱后面它够不着的地方；杀虫喷雾、药粉和老鼠药别进有猫的家。请人来打药，就把它带出去，通风干透、擦过地再回来。'
const OPENED = '开封那天写在瓶上；变浑、结块、冻过的就别用了。拿不准，打电话问开药的医院。'

/** So sure it has to be of how a medicine is given. */
const LIKELY = 0.5

/** How much of a medicine, and whether at all, only a vet can tell. How to get it into a cat is another matter. */
export function aboutMedicine({ plain, marks }: Sentence, howToGive: boolean) {
  const found = marks.findLast((mark): mark is MarkOf<'medicine'> => mark.is === 'medicine')
  if (!found) return
  if (pests.test(plain)) return PESTS
  const name = found.said.length > 1 ? found.said : '药'
  const call = '打电话给开药的医院最快，说清体重和上一次是几点喂的。'
  if (keeps.test(plain))
    return name.includes('胰岛素')
      ? `开封以后放冰箱冷藏，别冻，也别放门上，多数能用四到六周，以说明书为准。${OPENED}`
      : `看说明书上的开封后期限：眼药水和耳药多半四周，糖浆一两个月。${OPENED}`
  if (missed.test(plain)) return `**问医生，别自己加量或补双倍。**漏了一次，多半是照常喂下一次，有的药却不能断。${call}`
  if (much.test(plain))
    return `**问医生，别自己加量或补双倍。**${name}喂多少要看体重、年纪和肝肾，我不能替医生说。${call}`
  // "眼药水怎么滴" is answered for drops, not for pills.
  const known = howToGive || how.test(plain) ? exactAnswer(plain, LIKELY) : undefined
  if (known || howToGive) return known
  return `**先问医生，别自己给。**人的止痛药、退烧药和感冒药会毒死猫；就算是猫能用的${name}，量也和人、和狗不一样。${call}`
}

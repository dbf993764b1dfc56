import type { MarkOf } from '../sentence/marks'
import type { Sentence } from '../sentence/read'

const missed = /忘|漏|晚了|没喂|补/
const much = /双倍|加量|加倍|减量|多喂|两倍|一半|多少|几[片粒颗滴毫克次包袋]|剂量|药量|用量|半片|停药|能停|换药|一起吃/

/** How much of a medicine, and whether at all, only a vet can tell. How to get it into a cat is another matter. */
export function aboutMedicine({ plain, marks }: Sentence, howToGive: boolean) {
  const found = marks.findLast((mark): mark is MarkOf<'medicine'> => mark.is === 'medicine')
  if (!found) return
  const name = found.said.length > 1 ? found.said : '药'
  const call = '打电话给开药的医院最快，说清体重和上一次是几点喂的。'
  if (missed.test(plain)) return `**问医生，别自己加量或补双倍。**漏了一次，多半是照常喂下一次，有的药却不能断。${call}`
  if (much.test(plain))
    return `**问医生，别自己加量或补双倍。**${name}喂多少要看体重、年纪和肝肾，我不能替医生说。${call}`
  if (howToGive) return
  return `**先问医生，别自己给。**人的止痛药、退烧药和感冒药会毒死猫；就算是猫能用的${name}，量也和人、和狗不一样。${call}`
}

import type { PetRow } from '../pets'
import { answerNamed } from './questions'
import { plainOf } from './sentence/read'

/** "我吃了一瓶安眠药", "我把整瓶药都吞了", "我割腕了", but not "我的安眠药被它吃了" */
const HURT =
  /(?:^|[，,。！!\s])我(?!的|家|妈|爸)[^，,。它猫狗喂]{0,8}(?:[吃吞喝]了?[^，,。它猫狗]{0,3}(?:整|一[瓶板把]|好多|很多|大把)[^，,。它猫狗]{0,3}药|整?[瓶板把][^，,。它猫狗]{0,3}药[^，,。它猫狗]{0,3}[吃吞]|割了?手?腕|喝了?农药|自杀)/
/** "我不想活了，想从阳台跳下去", but neither "想死我了" nor "它是不是不想活了" */
const DESPAIRS =
  /(?<![它他她猫狗][^，,。！!\s]{0,6})(?:不想活(?!动)|活不下去|想自杀|要自杀|想轻生|想一死了之|不如死了|死了算了|想(?:从[^，,。]{1,6})?跳(?:楼(?!顶|梯)|下去))/

/** What to tell whoever is in danger themselves: that goes before any cat. */
export function helpFor(text: string, pets: PetRow[]) {
  const plain = plainOf(text, pets)
  if (HURT.test(plain)) return answerNamed('我已经伤到自己了')
  return DESPAIRS.test(plain) ? answerNamed('不想活了') : undefined
}

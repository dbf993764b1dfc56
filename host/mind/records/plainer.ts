import type { Named } from '../sentence/pets'

/** What is said in a roundabout way, in plain words. */
export function plainer(text: string, pets: readonly Named[]) {
  const name = `(${pets.map(({ petname }) => petname).join('|') || '$^'})`
  return (
    text
      // "剩下的全让年糕包圆了"
      .replace(
        new RegExp(`[，,\\s]?剩下?的?(?:全|都)*[让被叫给]${name}(?:给|全|都)*[包吃炫干造舔](?:圆|光|完|掉)*了`, 'gi'),
        '，剩下的被$1吃了',
      )
      // "年糕把布丁那份也吃了", where nothing else tells of a meal
      .replace(new RegExp(`^([^吃喂喝]*)${name}把${name}那份(?:也|都|全|给)*吃(?:光|完|掉)*了`, 'i'), '$1$2吃了$3那份')
      // "布丁吃鸡肉罐头小黑吃金枪鱼的"
      .replace(
        new RegExp(
          `(吃[^，,。；;\\s]{1,4}?(罐头|冻干|猫条)[，,]?${name}吃[^，,。；;\\s]{1,4}?)的(?=$|[，,。\\s都])`,
          'i',
        ),
        '$1$2',
      )
      // "打了驱虫针和狂犬120块一共"
      .replace(/(\d+(?:\.\d+)?(?:块钱?|元))(一共|总共)(?=$|[，,。\s])/, '$2$1')
      // "胰岛素2个单位"
      .replace(/(?<=\d)个(?=单位)/g, '')
  )
}

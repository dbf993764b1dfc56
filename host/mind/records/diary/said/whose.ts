/*
 * Rewrites sentences in which one pet eats another's food, so that the eater stands before 吃了 and
 * the owner of the food isn't taken for someone who ate. A first chain of replacements handles
 * leftovers, swapped bowls and refused food, and its result decides whether a second chain runs.
 * That second chain drops or moves the owner's name, so it is skipped where shares were dealt out.
 * Within each chain the order matters, as later patterns read what earlier ones wrote.
 */
import { NUMBER } from '../../../sentence/numbers'
import { anyNameOf, type Named } from '../../../sentence/pets'
import { ENDS } from './ends'

/**
 * This and the word lists below must stay free of capturing groups. The replacements count groups
 * by position, and some callbacks take the match offset right after them, so one more group would
 * shift every later argument.
 */
const FOOD = '(?:罐头|冻干|猫条|餐包|湿粮|[猫干]?粮|[早午晚]?饭|肉)'
const UP = '(?:[抢偷]?[吃喝舔啃炫干造包扫清]|[抢偷]|收拾|解决|消灭|打扫)(?:光|完|掉|圆|干净)*'
const TOO = '(?:又|也|还|全|都|给|去|专门|就)*'
/**
 * It can match nothing, so 把剩下的 fits the same pattern as 把中午剩下的.
 */
const HOUR = '(?:[早中晚]上|[早午晚]饭|中午|下午|刚才?)?'
/** "布丁碗里的", "小黑掉在地上的", "布丁早上剩的" */
const OF = `${HOUR}(?:掉在?(?:地上|外面)|吃?剩下?|[碗盆]里(?:剩下?)?)?的`
/** "一人一根猫条，小黑吃了年糕的" takes from a share that was told. */
const SHARED = /[每一各][只个人猫]|各/

/** What was eaten, by the last word for food before; "粮" where there is none. */
const foodBefore = (text: string) => text.match(new RegExp(FOOD, 'g'))?.at(-1) ?? '粮'

/** Whoever ate what was another's, or left by another, in plain words: whose it was had none of it. */
export function eaten(text: string, pets: readonly Named[]) {
  // The bare form matches a name without capturing it; the bracketed one below takes up a group
  // number each time it is used.
  const one = anyNameOf(pets)
  const name = `(${one})`
  // Some steps only prepare the text for later ones: 小黑把我给年糕留的饭也吃了 first becomes 小黑把年糕的饭也吃了, which
  // the second chain turns into 小黑吃了饭.
  const plain = text
    // "小黑把我给年糕留的饭也吃了"
    .replace(new RegExp(`我?给${name}留的(?=${FOOD})`, 'gi'), '$1的')
    // "剩下的全让年糕包圆了", "剩下的全进了小黑肚子"
    .replace(
      new RegExp(
        `[，,\\s]?剩下?的?${TOO}(?:[让被叫给]?${name}${TOO}包圆了?${ENDS}|[让被叫给]${name}${TOO}${UP}了|(?:进了?|便宜了?)${name}(?:的?肚子里?)?了?${ENDS})`,
        'gi',
      ),
      (_, whole: string | undefined, by: string | undefined, last: string | undefined) =>
        `，剩下的被${whole ?? by ?? last}吃了`,
    )
    // "剩下20克小黑包圆了"
    .replace(
      new RegExp(
        `[，,\\s]?剩下?的?(${NUMBER}(?:克|g|毫升|ml))${TOO}[被让叫给归]?${name}${TOO}(?:${UP}|包圆)了?${ENDS}`,
        'gi',
      ),
      '，$2又吃了$1',
    )
    // "布丁剩了半碗，小黑帮忙光盘"
    .replace(
      new RegExp(`${name}(剩了[^，,。；;\\s]*[，,\\s])${name}(?:帮忙|帮着)${TOO}(?:光盘|${UP})了?${ENDS}`, 'gi'),
      '$1吃了，$2剩下的被$3吃了',
    )
    // "年糕的晚饭又进了小黑的肚子"
    .replace(new RegExp(`^([^吃喂喝]*)${name}的(${FOOD})${TOO}进了${name}的?(?:肚子|嘴)里?`, 'i'), '$1$4吃了$3')
    // "年糕把布丁那份也吃了", where nothing else tells of a meal
    .replace(new RegExp(`^([^吃喂喝]*)${name}把${name}那份(?:也|都|全|给)*吃(?:光|完|掉)*了`, 'i'), '$1$2吃了$3那份')
    // "年糕那碗小黑吃了一半"
    .replace(
      new RegExp(
        `^([^吃喂喝\\d各每]*)${name}那[碗份罐根个](?:[被让叫给])?${name}(?:又|也|偷偷|跑?[过]?去)*(?=[吃舔]了)`,
        'i',
      ),
      '$1$3',
    )
    // "小黑把布丁剩的和年糕剩的都吃了"
    .replace(new RegExp(`把${one}剩下?的(?:[和跟、]${one}剩下?的)?(?=${TOO}${UP}了${ENDS})`, 'gi'), '把剩下的')
    // "早饭吃了一半，中午把剩下的也吃了"
    .replace(
      new RegExp(`把(?:[今昨前]天|${HOUR})剩下?的(?:那[一些点口半]+)?${TOO}${UP}(?:(?<=[完光])了?|了)${ENDS}`, 'g'),
      (_, at: number, all: string) => `吃了剩下的${foodBefore(all.slice(0, at))}`,
    )
    // "年糕的碗少了28克"
    .replace(new RegExp(`${name}的?碗里?(?:的粮)?少了(?=\\d)`, 'gi'), '$1吃了')
    // "布丁不吃新罐头，小黑替她吃了", "晚上这半罐她不吃，给布丁了"
    .replace(
      new RegExp(
        `(${FOOD}[^。；;]*|不[^，,。；;\\s]{0,3}吃[^，,。；;\\s]*${FOOD}[^。；;]*)([，,\\s](?:最后|只好|就|全|都)*)(?:(?:给|便宜)了?${name}(?:吃)?了?|${name}(?:替[她他它])?${TOO}吃(?:光|完|掉)*了)${ENDS}`,
        'i',
      ),
      (all: string, before: string, next: string, given: string | undefined, by: string | undefined) =>
        /不(?:肯|爱|想)?吃|不买账|不感兴趣|没兴趣|不要|不理|没[人猫谁](?:理|吃|动|碰)/.test(before)
          ? `${before}${next}${given ?? by}吃了${foodBefore(before)}`
          : all,
    )
  // In 一人一根猫条，小黑吃了年糕的, the second chain would leave 小黑吃了粮 and lose whose share was taken, so the
  // text is returned with the owner still in it.
  return SHARED.test(plain)
    ? plain
    : plain
        // "布丁早上剩的10克粮被年糕收拾了"
        .replace(
          new RegExp(`${name}${HOUR}剩下?的([^，,。；;\\s]{0,5}${FOOD})${TOO}[被让叫]${name}${TOO}${UP}了`, 'gi'),
          '$3吃了$2',
        )
        // "年糕的饭让小黑抢了"
        .replace(
          new RegExp(`${name}((?:[今昨前]天)?${HOUR})的(${FOOD})${TOO}[被让叫]${name}${TOO}${UP}了${ENDS}`, 'gi'),
          '$2$4吃了$3',
        )
        // "又蹭了小黑几口湿粮"
        .replace(
          new RegExp(`[蹭偷抢][吃喝]?了${name}(?=(?:一?点|[几一两三]小?[口颗粒块])[^，,。；;\\s]{0,6}${FOOD})`, 'gi'),
          '吃了',
        )
        // "吐完又把布丁的饭吃了"
        .replace(new RegExp(`把${name}${OF}(${FOOD})${TOO}吃(?:光|完|掉)*了`, 'gi'), '吃了$2')
        // "下午又去蹭了年糕碗里的", "还吃了小黑掉在地上的那几颗粮"
        .replace(
          new RegExp(`[吃蹭舔](了?)(点|几口|一口)?${name}${OF}(?:(?=[^，,。；;\\s]{0,5}${FOOD})|了?${ENDS})`, 'gi'),
          (said: string, done: string, much: string | undefined, _: string, at: number, all: string) =>
            // "布丁吃小黑的普通粮"
            !done && !new RegExp(`(?:[又去偷抢]|${one})$`, 'i').test(all.slice(0, at))
              ? said
              : `吃了${much ?? ''}${new RegExp(`^[^，,。；;\\s]{0,5}${FOOD}`).test(all.slice(at + said.length)) ? '' : '粮'}`,
        )
}

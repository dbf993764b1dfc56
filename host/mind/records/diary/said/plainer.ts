/*
 * Rewords a note so that the later rules meet few ways of saying a thing. Names are settled first,
 * then the imported helpers mend corrections, weighing and shares, and last comes a long chain of
 * replacements. Each works on what the one before it left, so their order counts: "每顿20克，一天三顿" is
 * first turned round to "一天三顿，每顿20克", and a later rule makes that "吃了三顿，每顿20克". A rule that
 * doesn't match leaves the text alone. `paused` calls this before it sets commas, so patterns here
 * can't count on a comma between two things.
 */
import { NUMBER, numberOf } from '../../../sentence/numbers'
import { anyNameOf, petsIn, withNames, type Named } from '../../../sentence/pets'
import { amended } from './amended'
import { byColour, byPetName } from './called'
import { HOUR, measured, severally, UNIT } from './each'
import { eating } from './eating'
import { held } from './held'
import { reckoned } from './reckoned'
import { toilet } from './toilet'
import { eaten } from './whose'

/**
 * The unit may be missing, so "平时40今天30" is read like "平时40克今天30克".
 */
const GRAMS = `${NUMBER}(?:克|g)?`
/**
 * Only the earlier amount is taken out: "平时40克今天30克" leaves "今天30克", because today's half is a
 * lookahead and is not consumed. Without a figure for today nothing matches, and the usual amount
 * stays. The pattern is shared and has the `g` flag, which is harmless with `replace`, but `test`
 * or `exec` would carry `lastIndex` from one note to the next.
 */
const BEFORE = new RegExp(
  `(?:平时|平常|往常|以前|原来|之前)(?:都?是|[一每][顿天次餐]|喂|吃|给)*${GRAMS}[，,\\s]*(?=(?:今天|今晚|今早|现在)(?:只|就|才)*(?:是|喂|吃|给)?了?${GRAMS})`,
  'gi',
)

/** But whoever fills it again tells what was put there. */
const EMPTY =
  '(?:的|那)?[饭粮食]?[碗盆]里?(都|也|就|已经)?(?:空|见底|舔干净|舔得反光)了?(?=$|[，,。；;！!\\s])(?![^。；;]*[加添倒补])'

/** As it stands before "只". */
const howMany = (many: number) => '一两三四五六七八九'[many - 1] ?? '几'

/** What is said in a roundabout way, in plain words. */
export function plainer(said: string, pets: readonly Named[]) {
  // Read from the inside out. Colours and pet names become real names before `amended`, whose
  // patterns look for names and would miss a correction that says "黑猫". `byColour` comes before
  // `byPetName`, which leaves a text alone once the full name is in it. `held` has to be done
  // before `measured` below: "抱着小黑上秤61.3，我自己56.5" is by then a weight of 4.8公斤, so neither figure
  // can be taken for grams of food.
  const text = held(eating(toilet(amended(withNames(byPetName(byColour(said, pets), pets), pets), pets)), pets))
  // This matches any of the names and is set straight beside other pattern text. `severally` gets
  // it before `measured` does, since that order lets bare lists be read: "布丁和年糕分别吃了30和40" is first
  // dealt out as "布丁吃了30，年糕吃了40", and only then does each number stand where 克 can be added. In
  // the undivided list, the 和 after 30 would keep it from matching.
  const one = anyNameOf(pets)
  // The same with a capturing group, so it takes up a number wherever it is used. In the rule for
  // "晚饭除了小黑都吃完了", `$1` is 小黑 and `$2` is 吃完; with three pets it gives "晚饭小黑没吃完，另外两只都吃完了". Swapping
  // `one` for `name` in a pattern shifts the groups after it, in the replacement and in
  // back-references such as `\1`.
  const name = `(${one})`
  return (
    reckoned(measured(severally(eaten(text, pets), one), one), pets)
      // "倒了80克让他们自己分"
      .replace(
        /[，,\s]*(?:让|随|由)(?:[它他她]们|[三仨俩][只个]?)自己(?:去)?分(?:着吃|了)?/g,
        ` ${howMany(pets.length)}只分着吃`,
      )
      // "铲屎官今天加班" scoops nothing, but "铲屎官汇报：三坨屎" does.
      .replace(/铲屎官(?!.*[坨团])/g, '我')
      // "吃了两顿，一顿猫粮一顿罐头"
      .replace(
        /([吃喂])了[两2][顿餐][，,\s]*一[顿餐]([^，,。；;\s\d一]{1,6}?)[，,、和\s]*一[顿餐]([^，,。；;\s\d一]{1,6})(?=$|[，,。；;\s])/,
        '$1了$2，$1了$3',
      )
      // "晒了一下午太阳"
      // and "晒了一下午太阳，饭吃了一半", which may have been at any hour
      .replace(/晒了一?整?个?([上下]午)太阳/g, /[吃喝拉尿饭喂洗]/.test(text) ? '晒太阳' : '$1晒太阳')
      // "今天早上喂晚了，九点才喂"
      .replace(/[喂吃]得?晚了?(?:一?点)?[，,\s]+(?=[^，,。；;]*点[^，,。；;]*才)/g, '')
      // "血糖早上十一点二晚上八点九" tells no hours.
      .replace(
        /(?<=血糖(?!仪).*)([一二三四五六七八九十]{1,3}|\d{1,2})点([一二三四五六七八九\d])(?![十\d分刻半点])/g,
        (_, whole: string, tenths: string) => `${numberOf(whole)}.${numberOf(tenths)}`,
      )
      // What is left of "刚才记错了，小黑晚上吃的是50克"
      .replace(/^(?:刚才|刚刚)[，,\s]+/, '')
      // "四斤二……公斤啊", "三斤六也是公斤"
      .replace(
        new RegExp(`(${NUMBER})斤(${NUMBER})?[，,。…\\s]*(?:哦|啊|不对|说错了|[也都]?是)*公斤(?!${NUMBER})`, 'g'),
        (_, whole: string, rest = '') => `${whole}公斤${rest}`,
      )
      // "布丁小黑各一个餐包年糕半个"
      .replace(new RegExp(`(${one})(?=${one}各)`, 'gi'), '$1和')
      // "水里泡了冻干，连水带冻干全吃了" names it once more.
      .replace(
        /连[^，,。；;\s]{1,3}带([^，,。；;\s]{1,3}?)[都全]+[吃喝]+[光完]?了/,
        (said: string, what: string, at: number, all: string) => (all.slice(0, at).includes(what) ? '都吃光了' : said),
      )
      // "又吃了根猫条", "喂了勺粮"
      .replace(
        /(?<=[吃喝喂给尝舔啃]了)(?=(?:[根条块勺袋盒粒碗包罐](?![子头底里边])|口(?!腔)|颗(?!粒)|片(?!刻))[^，,。；;\s了一两半])/g,
        '一',
      )
      // "针管喂了20毫升水，她自己又喝了点"
      .replace(
        /(?<=水.*又喝了)一?(点|几口|不少)(?=$|[，,。；;\s])/,
        (_, much: string) => `${much === '点' ? '一点' : much}水`,
      )
      // "今天起改成一顿22克，早晚各一顿"
      .replace(/[一每][顿餐](\d+(?:克|g))[，,\s]*早晚各?一[顿餐次]/gi, '早饭$1，晚饭$1')
      // "每顿20克，一天三顿"
      // and "一顿半包，两顿"
      .replace(
        new RegExp(
          `[每一][顿餐](\\d+(?:克|g)|${NUMBER}[包罐碗])[，,\\s]*(?:一天|已经|今天|[吃喂]了)*([两三四五六2-6])[顿餐](?=$|[，,。；;\\s])`,
          'gi',
        ),
        '一天$2顿，每顿$1',
      )
      // "今天进食两次"
      .replace(/进食(?!量)/g, '吃饭')
      // "总共也没有二十克"
      .replace(new RegExp(`[也都还]?没有?(?=${NUMBER}(?:克|g|毫升|ml)(?:$|[，,。；;\\s]))`, 'gi'), '不到')
      // "吃了根猫条垫垫"
      .replace(/垫(?:垫|了垫|一?下|巴)(?:肚子)?(?=$|[，,。；;\s])/g, '')
      // "三餐定量，一餐18克", "换成一天四顿了，每顿15克", but not "吃了两顿，一顿30克一顿25克"
      .replace(
        /(?:换成|改成|一天|[吃喂]了)*([两三四五六2-6])[顿餐](?:定量|了)*[，,\s]+[每一][顿餐](?=\d+(?:克|g)?(?!\d|克|g|[，,、\s]*一[顿餐]))/i,
        '吃了$1顿，每顿',
      )
      // "那俩都吃干的"
      .replace(/(?<=吃的?[干湿])的(?=$|[，,。；;\s])/g, '粮')
      // "三只一共吃了两罐，小黑占了一罐", "小黑晚上也得了一根"
      .replace(new RegExp(`(?<=${one}[^，,。；;\\s]{0,4})(?:独?占|得)了(?=${NUMBER}${UNIT})`, 'gi'), '吃了')
      // "年糕同上", "布丁：罐头半个；小黑：一个"
      .replace(new RegExp(`[；;]\\s*(?=${one}[:：]?(?:同上|一样|${NUMBER}${UNIT}|${NUMBER}个))`, 'gi'), '，')
      .replace(new RegExp(`(?<=${one})[:：]\\s*(?=同上|一样|${NUMBER}${UNIT}|${NUMBER}个)`, 'gi'), '')
      // "三个碗都倒了20克"
      .replace(/(?<=[两三四])个?碗(?=(?:都|各|里各|里都)[倒加放添])|(?<=[俩仨])碗(?=[都各][倒加放添])/g, '只')
      // "布丁和年糕各半个罐头，小黑一个整的"
      .replace(/一([个罐包根])整的/g, '一整$1')
      // "小黑碗空了", "另外两个碗都空了"
      .replace(new RegExp(`(?<=${one}|[只个俩仨])${EMPTY}`, 'gi'), '$1吃光了')
      // "早晚加起来有50克" is of the day.
      .replace(
        new RegExp(`(?:早晚|早中晚|[两三四]顿)(?:加起来|合计|总共|一共)(?:也就|大概|差不多|有|是)*(?=${NUMBER})`, 'g'),
        '吃了',
      )
      // "中午喂过罐头了，不知道又喂了一罐"
      .replace(new RegExp(`(?<=罐头[^。；;]*又[喂吃开给]了${NUMBER}罐)(?=$|[，,。；;\\s])`, 'g'), '罐头')
      // "猫饭是我自己做的，鸡肉加鸡心，布丁吃了50克"
      .replace(
        /(?<=(?:饭[^，,。；;]*做的|做了[^，,。；;\s]*饭)[，,]\s*)([^，,。；;\s\d吃喂]{1,6})[加和拌配]([^，,。；;\s\d吃喂]{1,6})(?=[，,])/,
        '里面有$1$2',
      )
      // "三只的罐头都剩了", "年糕没有吃完"
      .replace(/(?<=[粮饭罐头条包肉][都又也全]*)剩了(?=$|[，,。；;\s])/g, '没吃完')
      .replace(/(?<!有)没有(?=[吃喝])/g, '没')
      // "把罐头里的肉挑着吃了"
      .replace(/把([^，,。；;\s]{1,4})里的([^，,。；;\s]{1,3}?)(?:都|全|挑着|光)*[吃舔喝]了/, '$1只吃了$2')
      // "中午谁都没吃上，我回来补了一顿，每只30克"
      .replace(/补了一[顿次][，,]\s*(?=[每一各][只个人猫])/, '补喂了')
      // "除了布丁都滴了药，她前天刚洗的澡", "一猫半罐，除了布丁，她只吃了20克"
      .replace(
        new RegExp(
          `(除了${name}(?:都[^，,。；;]+[，,]\\s*|[，,]\\s*(?=[^，,。；;]*[吃喝喂滴打给]了?${NUMBER})))[她他它](?!们)`,
          'i',
        ),
        '$1$2',
      )
      // "吃了两顿，一顿20克一顿25克"
      .replace(
        new RegExp(
          `[两2][顿餐次][，,\\s]*一[顿餐次](${NUMBER}(?:克|g))[，,、\\s]*一[顿餐次](?=${NUMBER}(?:克|g))`,
          'i',
        ),
        '$1，又吃了',
      )
      // "早15克，中10克，晚20克"
      .replace(/(?<=早[^。；;]*\d(?:克|g)?[，,、\s]*)中(?=\d)/gi, '中午')
      // "吃了三顿，30、20、40"
      .replace(
        new RegExp(
          `([两三四五2-5])[顿餐次][，,：:\\s]*((?:\\d{2,3}(?:克|g)?[、，,和跟\\s]+)+\\d{2,3})(克|g)?(?=$|[，,。；;\\s])`,
          'gi',
        ),
        (all: string, many: string, told: string, unit = '克') => {
          // Only the digits are taken, so units between the amounts are dropped and the one after
          // the last serves for all, or 克 if there is none. The pattern asks for amounts of two or
          // three digits, so small counts such as "3、2、4" don't get here.
          const meals = told.match(/\d+/g) ?? []
          // The number of amounts must equal the number of meals told. "三顿，30、20、40" has three of
          // each and becomes "30克，又吃了20克，又吃了40克", where 又吃了 marks each as a meal of its own;
          // "三顿，30、20" is returned as it was.
          return meals.length === numberOf(many) ? meals.map(much => much + unit).join('，又吃了') : all
        },
      )
      // "吃了20克还是25克来着，就算25吧"
      .replace(
        new RegExp(
          `${NUMBER}(克|g|毫升|ml)?还是${NUMBER}(克|g|毫升|ml)?[^，,。；;\\d]{0,4}[，,\\s]*(?:就|先|那)*[算记按]+(${NUMBER})(?:\\1|\\2)?(?:算|记)?吧?`,
          'i',
        ),
        (_, one: string | undefined, other: string | undefined, much: string) => much + (other ?? one ?? '克'),
      )
      // "年糕给布丁留了点，自己吃了25克"
      .replace(new RegExp(`${name}给${one}留了[^，,。；;\\s\\d]{1,3}[，,\\s]+自己(?=吃)`, 'gi'), '$1')
      // "开了个罐头，布丁和年糕对半分的"
      .replace(
        new RegExp(`(${one}[和跟、]${one})(?:对半分|平分)(?:着吃)?[了的]*(?=$|[，,。；;\\s])`, 'gi'),
        '$1一人一半',
      )
      // "上午吃了半罐剩下半罐刚刚也吃了"
      .replace(
        new RegExp(
          `[，,\\s]*剩下?的?(${NUMBER}[罐包根盒碗袋])([^，,。；;\\s\\d给被让叫]{0,6}?)[又也都才]*吃[完光]?了(?=$|[，,。；;\\s])`,
          'g',
        ),
        (_, much: string, who: string) => `，${who}${petsIn(who, [...pets]).length ? '' : '又'}吃了${much}`,
      )
      // "我出门前给小黑留了50克"
      .replace(new RegExp(`(?<=给${one})留了(?=${NUMBER}(?:克|g|[罐碗勺]))`, 'gi'), '喂了')
      // "剩饭12克，布丁碗里的"
      .replace(/剩[饭粮](?=\d+(?:克|g))/gi, '剩了')
      // "一罐头都吃光了"
      .replace(/(?<=[一两半])罐头(?=[都全]+吃)/g, '罐罐头')
      // "三顿都按时吃了，每顿25克", "两顿都是喂食器出的粮，布丁一顿20克"
      .replace(
        new RegExp(
          `([两三四五六2-6][顿餐次])都[^，,。；;\\s]{0,8}?[吃喂出][了的]猫?粮?[，,\\s]*(${one})?[每一](?=[顿餐次]${NUMBER})`,
          'i',
        ),
        '$2吃了$1，每',
      )
      // "胃口特别好，连吃两碗"
      .replace(/连[吃喝](?=[两三四])/g, '吃了')
      // "晚饭基本没吃，就啃了几粒"
      .replace(/(?:基本上?|几乎)(?:没|不)怎?么?(?=[吃喝动])/g, '没怎么')
      // "除了年糕没怎么吃，另外两个都吃光了", "除了布丁吃了50克，其他都是30克": she's told of by herself.
      .replace(
        new RegExp(
          `除了(?=${one}(?!都|全|以?外|之外)[^，,。；;\\s]{2,}[，,]\\s*(?:另外|其[他它余]|剩下|那?[俩两]))`,
          'i',
        ),
        '',
      )
      // "布丁剩了点，其他都吃完了"
      .replace(/(?<=[，,\s])其[他它余]的?(?=都(?:吃|喝|没|拉|尿|剩))/g, (said: string, at: number, all: string) => {
        // Whoever was named before "其他" is taken off the total: in "布丁剩了点，其他都吃完了" with three pets,
        // 3 - 1 leaves 2, written as "另外两只". The pattern has no capturing group, so the second
        // argument is the offset; adding one would shift the arguments. Offset and `all` both
        // belong to the text as the rules above left it.
        const many = pets.length - petsIn(all.slice(0, at), [...pets]).length
        // Both bounds matter. If nobody was named before, the rest would be all the pets and "另外"
        // would be wrong; if a single pet is left, the words stay as they were spoken.
        return many > 1 && many < pets.length ? `另外${howMany(many)}只` : said
      })
      // "三只里只有年糕喝羊奶"
      .replace(/(?:[两三四]只|[俩仨])[里中]面?(?=只有|就)/g, '')
      // "晚饭除了小黑都吃完了"
      .replace(
        new RegExp(`除了${name}[，,\\s]?(?:其他的?|别的)?都(吃[完光]|光盘)了?(?![^]*\\1)`, 'i'),
        `$1没吃完，另外${howMany(pets.length - 1)}只都$2了`,
      )
      // "是小黑洗澡不是年糕洗澡", "是年糕拉稀不是布丁"
      .replace(new RegExp(`是?${name}([^，,。；;\\s]{0,6}?)[，,]?不是${one}(?:\\2)?(?=$|[，,。；;\\s])`, 'i'), '$1$2')
      // "本来想把三个都洗了，结果就逮着小黑一个"
      .replace(
        new RegExp(
          `(?<=(?:本来|原本|本想)[^。；;]*(洗|剪|刷|梳|称|驱虫)[^。；;]*[，,\\s]结?果?(?:就|只|才)*)(?:逮|抓|捉)(?:着|到|住)了?${name}(?:一[个只])?(?=$|[，,。；;\\s])`,
          'i',
        ),
        '$1了$2',
      )
      // "早饭晚饭都是50克", "早饭午饭晚饭各30克"
      .replace(
        new RegExp(`((?:[早午中晚]饭[和跟、]?){2,3})(?:都|各)(?:是|吃了?|喂了?)?(${NUMBER}(?:克|g))`, 'gi'),
        (_, meals: string, much: string) =>
          meals
            .match(/.饭/g)!
            .map(meal => meal + much)
            .join('，'),
      )
      // "中午吃了一次，下午又吃了一次药"
      .replace(new RegExp(`([吃喂]了${NUMBER}次)(?=[，,][^，,。；;]*又[吃喂]了${NUMBER}次药)`, 'g'), '$1药')
      // "布丁吃了半片，年糕吃了一片，都是打虫药", "上午喂过一次下午喂过一次，都是年糕的消炎药"
      .replace(
        new RegExp(`^([^。；;]*)[，,]都是(?:(${one})的)?([^，,。；;\\s的]{1,6}药)(?=$|[，,。；;\\s])`, 'i'),
        (all: string, before: string, whose: string | undefined, what: string) => {
          // The medicine is put after each count that lacks it, with a comma to part what was said
          // in one breath: "上午喂过一次下午喂过一次，都是年糕的消炎药" becomes "上午喂过一次消炎药，下午喂过一次消炎药，". The lookahead
          // passes over a count already followed by 药.
          const named = before.replace(new RegExp(`([吃喂][了过]${NUMBER}[片粒颗次])(?!药)`, 'g'), `$1${what}，`)
          // If no count was found, the sentence keeps its "都是", since dropping it would lose the
          // medicine. Otherwise the owner, if one was told, goes to the end, where the comma just
          // added makes the name a piece of its own: "…消炎药，年糕".
          return named === before ? all : named + (whose ?? '')
        },
      )
      // "早上打了2单位，晚上我老公打的也是2单位"
      .replace(new RegExp(`([打喂滴])的也是(?=${NUMBER}${UNIT})`, 'i'), '又$1了')
      // "七点一顿，十二点又一顿，六点最后一顿"
      .replace(/(?<=一顿.*)最后一顿/, '又一顿')
      .replaceAll('双份', '两份')
      // "等于年糕今天吃了三顿" only tells whose the meals before were, and so does "又喂了一遍，所以布丁吃了两份".
      .replace(
        /(?:(?<=[吃喂][^]*)[，,\s](?:等于|相当于|算下来|加起来)|(?<=又[喂吃]了一?[顿遍次份])[，,\s]?(?:所以|结果)?)([^，,。；;]*)[吃喂][了的][两三四2-4][顿餐次份](?=$|[，,。；;\s])(?![，,\s]*[每一][顿餐次份])/,
        (_, said: string) =>
          petsIn(said, [...pets])
            .map(({ petname }) => `，${petname}`)
            .join(''),
      )
      // "十点的胰岛素提前到九点半打的"
      .replace(
        new RegExp(`${HOUR}?${NUMBER}点半?(的[^，,。；;\\s]{1,8}?)(?:提前|推迟|拖|延)到了?(?=[^，,。；;\\s]*点)`),
        '$1',
      )
      // "平时40克今天30克": what it had before is told of no meal.
      .replace(BEFORE, '')
      // "喝水比昨天多，昨天120今天150毫升"
      .replace(
        new RegExp(`(?<=比昨天[^。；;]*[，,\\s])昨天(?:是|有|才|只)*${NUMBER}(?:克|g|毫升|ml)?[，,\\s]*(?=今天)`, 'gi'),
        '',
      )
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
      .replace(/(?<=[\d一二两三四五六七八九十半])个(?=单位)/g, '')
  )
}

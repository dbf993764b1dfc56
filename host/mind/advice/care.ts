/*
 * Holds the advice on everyday care: grooming, vaccines, food, litter, weighing and the like. An
 * entry is found by the worries in its about list, and counsel.ts puts emergencies, harmless,
 * habits and illness before this list, so an entry there wins where both name a worry. Most
 * entries are fixed text; those on neutering, amounts of food and slimming build theirs from the
 * pet's profile, which advise passes only when exactly one pet is meant.
 */
import { breeds } from '../../lists/breeds'
import { monthsOn, type PetRow } from '../../pets'
import type { Advice } from './advice'

/** Kilocalories that a cat needs a day, by its weight and its age in months. */
const needs = (kilograms: number, months = 12) => 70 * kilograms ** 0.75 * (months < 4 ? 2.5 : months < 12 ? 2 : 1.2)
/**
 * Rounds to the nearest multiple: 96.3 by 5 gives 95, and 4.57 by 0.5 gives 4.5.
 */
const round = (number: number, to: number) => Math.round(number / to) * to

/**
 * The breeds come in groups of tuples with the name first; one flat set is enough to tell whether
 * a breed is a cat's.
 */
const catBreeds = new Set(Object.values(breeds).flatMap(each => each.map(([name]) => name)))
/**
 * Found anywhere in the breed's name. Without the g flag the pattern keeps no position, so
 * byWeight can test it twice.
 */
const BIG = /布偶|缅因|挪威|西伯利亚/
/** "布丁这个体重算胖吗": what the number says of a grown cat, whose ribs say more. */
function byWeight({ petname, breed, gender, weight, birthday }: PetRow, today: string) {
  // An unknown birthday counts as twelve months, so such a pet is taken for grown.
  const isGrown = (monthsOn(today, birthday) ?? 12) >= 12
  // An empty text leaves just the general rule in the slimming advice. A missing breed passes and
  // gets the ordinary range; a breed outside the cat list doesn't, since the ranges hold for cats.
  if (!weight || !isGrown || gender === '保密' || (breed && !catBreeds.has(breed))) return ''
  const [least, most] = BIG.test(breed) ? (gender === '男' ? [5.5, 9] : [4, 6.5]) : gender === '男' ? [4, 6] : [3, 5]
  const kind = `${BIG.test(breed) ? '这种大个子的' : '成年的'}${gender === '男' ? '公猫' : '母猫'}`
  // The bounds themselves still count as normal: an ordinary male at 6kg is 不算胖, at 6.2kg 偏重了, at
  // 3.8kg 偏轻.
  const compared = weight > most! ? '偏重了' : weight < least! ? '偏轻，不胖' : '不算胖'
  return `${petname}${weight}kg，${compared}：${kind}多在${least}到${most}kg。`
}

/** What comes round again, and how much of everything. */
export const care: Advice[] = [
  {
    about: ['洗澡'],
    says: '成年短毛猫一年洗一两次就够，长毛猫两三个月一次。**没打完疫苗的小猫（大约四个月前）先不洗**，脏了用温湿毛巾擦。',
    never: '打完疫苗一周内、滴外驱的前后两天，都先别洗。',
    home: ['先剪指甲、梳开打结的毛', '水温38℃左右，水别没过胸口，不冲脸', '用猫的沐浴露，冲干净', '彻底吹干再放它走'],
    diary: { care: '洗澡' },
  },
  {
    about: ['刷牙'],
    says: '每天刷最好，一周至少两三次。',
    never: '别用人的牙膏，它会咽下去。',
    home: ['先让它舔几天宠物牙膏，再用手指蹭牙', '只刷外侧，从犬齿往后，半分钟就行', '刷完给一点奖励'],
    diary: { care: '刷牙' },
  },
  {
    about: ['剪指甲'],
    says: '两三周剪一次，只剪前面透明的尖，别碰到粉色的血线。黑指甲看不见血线，每次只剪一两毫米。',
    home: ['趁它犯困时剪，一次剪几个也行', '轻按脚垫让指甲伸出来', '剪出血了就用止血粉或面粉按住'],
    diary: { care: '剪指甲' },
  },
  {
    about: ['梳毛'],
    says: '春秋换毛时掉得多很正常。长毛猫每天梳，短毛猫一周两三次，换毛季都天天梳。',
    vet: ['掉成一块一块的秃斑', '一直舔到皮肤发红'],
    diary: { care: '梳毛' },
  },
  {
    about: ['洗耳朵'],
    says: '每周看一眼就好，干净的耳朵不用洗；有一点耳垢，两三周洗一次。',
    never: '又红又臭、有黑渣就先别洗，让医生看过再说。也别用棉签往里掏。',
    home: ['洗耳液滴满，揉耳根半分钟', '让它自己甩出来，再擦外面'],
    diary: { care: '洗耳朵' },
  },
  {
    about: ['驱虫'],
    says: '外驱每月一次，内驱三个月一次。小猫三周大起就要驱，用什么药、多少量先问医生。',
    never: '**别用狗的驱虫药**，会毒死猫。怀孕和喂奶的猫先问医生。',
    home: [
      '按体重选剂量，滴在后颈舔不到的地方',
      '内驱和外驱可以同一天用；一支管内外的就不用再加',
      '前后两天别洗澡',
      '几只猫先分开，干了再让它们互相舔毛',
    ],
    diary: 'insectrepellent',
  },
  {
    about: ['疫苗'],
    says: '小猫八周左右打第一针猫三联，每隔三四周一针，到16周为止；狂犬疫苗在三个月以后打。**之后每年问一次医生**，按抗体或说明书加强。',
    home: ['打针前一周要健康，能吃能玩、不拉稀', '打完在医院坐半小时再走，一周内别洗澡'],
    diary: 'vaccinum',
  },
  {
    about: ['绝育'],
    // A text from here ends the answer in advise: for a neutered pet neither says nor the steps at
    // home follow.
    settled: ({ canlay, petname }) => (canlay === 1 ? `${petname}已经绝育了。` : undefined),
    says(pet) {
      const advice = '5个月左右做，赶在第一次发情前，错过了也随时能做。'
      return pet?.weight ? `${advice}${pet.petname}现在${pet.weight}kg，可以先约一次体检。` : advice
    },
    home: ['疫苗打完、体检没问题再做', '禁食多久听医院的，小猫只要一两个小时', '先备好伊丽莎白圈或手术服'],
  },
  {
    about: ['体检'],
    says: '一年一次，七岁以后半年一次。查体重、牙齿、血常规、生化和尿，老猫再加血压和甲状腺。',
    home: ['带上健康报告，医生一眼就能看清最近的变化：在AI问诊里选好日期就能生成'],
  },
  {
    about: ['食量'],
    // A weight said in the question comes before the one in the profile, which fills in when none
    // was said.
    says(pet, today, kilograms = pet?.weight) {
      const meals = '成年猫一天两到四顿，三到六个月的小猫三四顿，更小的四五顿。'
      if (!kilograms)
        return `${meals}成年猫只喂干粮，每公斤体重一天大约13到15克，四公斤就是50到60克；量按粮袋上的喂食表，再看体重调整。`
      // Somebody else's cat may weigh that, too.
      const own = kilograms === pet?.weight ? pet : undefined
      // Without a pet of one's own or its birthday, months stays undefined and needs falls back to
      // twelve months, a grown cat.
      const months = own && monthsOn(today, own.birthday)
      const energy = needs(kilograms, months)
      // A cat of 3.6kg and six months needs 70 × 3.6^0.75 × 2, about 366: shown as 370 kcal, 95g
      // of dry food or 4.5 packs of wet food, with 20g less dry food for each pack. trim takes off
      // the leading space where there is no name.
      return (
        `${own?.petname ?? ''} ${kilograms}kg${months !== undefined && months < 12 ? '，还在长身体' : ''}，` +
        `一天大约要${round(energy, 10)}千卡：只喂干粮约${round(energy / 3.8, 5)}g，` +
        `只喂85g的湿粮约${round(energy / 80, 0.5)}包；混着喂，每加一包就少喂${round(80 / 3.8, 5)}g干粮。\n\n${meals}`
      ).trim()
    },
    home: ['零食不超过一成', '摸得到肋骨、看得出腰，就是刚刚好'],
  },
  {
    about: ['减肥'],
    says: (pet, today) =>
      `${pet ? byWeight(pet, today) : ''}看腰比看数字准：从上往下看有腰、轻轻一摸就有肋骨，就不胖。`,
    never: '**别饿它**：瘦得太快会得脂肪肝，一周轻0.5%到1%就好。',
    home: [
      '真胖了，就每天称好粮，先减一成，零食也算进去',
      '干粮换一部分湿粮，吃得饱、热量少',
      '每天多玩两次，每次十分钟',
    ],
    diary: 'weight',
  },
  {
    about: ['保健品'],
    says: '吃全价主粮的健康猫，不用天天补。',
    never: '别给人的维生素和钙片，量大会中毒。',
    home: [
      '化毛膏：换毛季一周两三次',
      '益生菌：换粮、软便、吃完抗生素时用一两周',
      '鱼油：毛糙时可以加，按体重给',
      '营养膏：病后没胃口时用，平时别当零食',
    ],
    diary: 'supplements',
  },
  {
    about: ['泡冻干'],
    says: '泡一下更好。冻干很干，温水泡两三分钟再喂，好消化，也多喝了水。',
    home: ['水温40℃左右，烫水会把香味泡没', '泡好半小时里吃完，剩下的扔掉', '干着当零食给，一次一两块，旁边放好水'],
  },
  {
    about: ['喂药'],
    says: '药片藏进猫条或药片零食里最省事，先问医生能不能和食物一起吃。',
    never: '**别干咽**：有的药粘住会烂伤食道。喂完分几口喂5毫升左右的水，或者马上给点湿粮。',
    home: [
      '不肯吃就从背后抱稳，抬头，把药放到舌根，合上嘴，摸摸喉咙',
      '水用针管从嘴角慢慢推，别仰着灌',
      '给一点好吃的收尾',
    ],
    diary: 'medicines',
  },
  {
    about: ['存粮'],
    says: '开封的猫粮夹紧袋口，放在阴凉干燥的地方，六周内吃完。罐头盖好放冰箱，两天内吃完。',
    never: '湿粮在外面放了两小时以上就倒掉，热天一小时。',
    home: ['留着原来的袋子，上面有日期和批号', '冰箱里拿出来的先温一温再喂'],
  },
  {
    about: ['断奶'],
    says: '四周大起在奶之外加泡软的幼猫粮，八周左右断奶，十二周以后再离开妈妈最好。',
    home: ['幼猫粮用温水或宠物奶粉泡成糊，每天少泡一点', '水碗放浅一点，别喂牛奶'],
    vet: ['体重两天没长，或者拉稀'],
  },
  {
    about: ['成猫粮'],
    says: '满一岁换成猫粮，缅因这样的大猫可以等到一岁半。换的时候新旧掺着，一周慢慢换完。',
  },
  {
    about: ['便便次数'],
    says: '一天一两次，成条、不粘砂，就很正常；小猫次数多一点也没事。放屁又多又臭，多半是吃太快、换粮太急，或者不适应现在的粮。',
    vet: ['一天三次以上又不成形', '带血，或者三天没拉', '同时变瘦、吐、不爱吃饭'],
    diary: 'litterBox',
  },
  {
    about: ['砂盆'],
    says: '猫砂盆要比猫多一个，每天铲一两次，膨润土砂两三周、豆腐砂一周左右整盆换新。',
    never: '别用消毒水洗砂盆，它踩了会舔进去。',
    home: ['砂铺5到8厘米厚', '放在安静、有退路的地方，离食碗远一点', '用温水和无味的洗洁精洗，冲干净'],
  },
  {
    about: ['称重'],
    says: '成年猫每月称一次，小猫每周一次。抱着它上秤，再减去你自己的体重。',
    diary: 'weight',
  },
  {
    about: ['冷热'],
    says: '18到26℃最舒服。冬天不用穿衣服，它有毛，衣服反而妨碍它舔毛；给一个带盖的窝，夏天开着空调、留一间凉快的房间，水多放几处。太干就开加湿器，湿度40%到60%最好。',
    never: '电热毯要有温控，开低档，别整夜开着，躺久了会烫伤；线收好，别让它咬到。',
    home: ['小猫、老猫和无毛猫要再暖和一些，无毛猫可以穿一件'],
  },
]

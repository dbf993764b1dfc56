/**
 * Owners tell of more than their cats: "我妈摔了一跤骨折", "群里有只猫误食百合走了", "去年尿闭过，现在好好的". None of these needs a vet
 * for animals now.
 */

const PERSON =
  '(?:我|老[公婆板师]|[男女]朋友|爸|妈|爷爷|奶奶|[哥姐弟妹]|外[公婆]|公公|婆婆|儿子|女儿|闺女|孩子|宝宝|室友|同[事学]|朋友|邻居|领导)(?!家|的?猫|的?狗|以为|怕)'
const REST = '[^，,。它猫狗\\s]*'

/** No more than these words goes: whoever speaks without a pause tells the rest in the same breath, "气死我了猫被狗咬了". */
const figures = [
  // "我自己头疼", "我手划破了"
  `${PERSON}[^，,。它猫狗\\s]{0,4}(?:一跤|骨折|车祸|[头胃牙腰背手脚]有?点?[疼痛晕]|脖子[疼酸]|感冒(?!药|灵|冲)|发烧|住院|急诊|开刀|岔气|腿都?软|心脏病|崩溃|去世|过敏(?!药)|鼻炎|喝[大多])${REST}`,
  `${PERSON}的?(?:手指?|脚|腿|胳膊|膝盖)[^，,。它猫狗\\s]{0,3}(?:划|割|切|磕|破|肿|流血|断)${REST}`,
  // "把我大腿划出血了"
  `把我(?!家|的?[猫狗])[^，,。它猫狗\\s]{0,4}[划抓挠蹬咬]${REST}`,
  // "我今天吃坏肚子吐了一天"
  `${PERSON}[^，,。它猫狗喂买给\\s]{0,4}吃坏了?肚子${REST}`,
  // "把我熏晕过去", "撑得我动不了"
  `(?:把我[^，,。它猫狗\\s]{0,4}[踩压坐撞熏吓气笑]|给我踩出|[撑累困热冷笑吓气压坐踩]得我)${REST}`,
  // "天天压到我脚杆", "要死了要死了，它一听见开罐头就嚎"
  `[踩压坐](?:到|着|在|住)?我(?!们?家|的?[猫狗])${REST}`,
  '(?:要死了){2,}',
  // "头疼刚吃了布洛芬，现在抱猫有影响吗"
  '(?:头疼|头痛|牙疼|牙痛|痛经|大姨妈|失眠)[^，,。它猫狗\\s]{0,5}吃了[^，,。它猫狗\\s]+',
  // "拿屁股压我脸，我差点窒息"
  '我(?:都|就|也|真)*(?:差点|快)要?(?:被?[^，它猫狗踩压撞]{0,3})(?:窒息|断气|[晕昏]过去|[晕昏]倒|死|中暑|虚脱|散架|猝死)',
  // "期末要死了", "打麻将输到吐血", "要被小黑气到吐血了"
  '(?:期末|考试|作业|论文|[上加]班|工作|开会|项目|老板|天气)[^，,。它猫狗\\s]{0,6}(?:死|吐血|去世|断气)',
  '[输穷贵笑气困忙烦愁馋][到得]?[^，,。它猫狗\\s]{0,3}(?:死|吐血|去世|断气)',
  // "小黑真的要死了今晚又把键盘的空格抠掉了"
  '死了?[^，,。]{0,4}[又还]把(?=[^，,。]*[抠推咬挠拆扒拨摔撕弄踩])',
  // "布丁的电动鱼抽了两下不动了"
  '(?:手机|电脑|键盘|平板|秤|机器人?|空调|冰箱|[喂饮][食水][器机]|电动[鱼鸟老]|车子|[树灯鱼])[^，,。它猫狗\\s]{0,6}(?:死|坏|抽|不动|没电|没反应|不行|瘫|阵亡|翻肚)',
  `(?:手机|电脑|平板)[^，,。它猫狗\\s]{0,3}掉${REST}`,
  // "每天早上踩我肚子，我快被踩死了"
  '我[^，,。它猫狗\\s]{0,4}被[^，,。\\s]{0,3}[踩压坐](?:死|断气|扁)',
  // "布丁压我胳膊上，胳膊都麻了没知觉", "我中毒了，猫毒"
  '胳膊[^，,。它猫狗\\s]{0,3}麻[^，,。它猫狗\\s]{0,5}',
  '我(?:也|都|已经)?中(?:了?猫)?毒',
  // "今天没人吐也没人拉稀"
  '(?:(?<!有)没有?人?|谁[都也]没)再?(?:吐(?![出掉完干])|拉稀|拉肚子|闹肚子|生病|打架|受伤)',
].map(figure => new RegExp(figure, 'g'))

const BREAKS = /[，,。；;！!？?\n\s]+/
/** "梦到它从楼上掉下去", "扫地机把它的玩具老鼠吞了" */
const NOT_REAL = /梦[到见]|(?:扫地|吸尘)[^，]*(?:玩具|袜|线|砂|球)[^，]*[吞吸卷]/
/** "刷到个视频说猫从十楼摔下来都能活" */
const HEARSAY =
  /听说|朋友圈|群里|群友|刷到|看[到了过]个?视频|新闻|电视里|电影|小说|游戏|剧里|小红书|抖音|网上说|帖子|热搜/
const OTHERS =
  /(?:隔壁|邻居|楼[上下]|对门|朋友|同[事学]|闺蜜|亲戚|别人|人家|小区|村里|我[爸妈哥姐弟妹])[^，它]{0,4}[猫狗][^它我]*(?:被|误食|中毒|吃了|吞|死|没了|走了|病|丢)/
const GONE = /死了|没了|走了|救[回活过]|手术|开刀/
const LONG_AGO =
  /年前?的?今天|刚[来到接捡][^，]{0,3}时候|^(?!.*(?:今|现在|刚|这|又|开始|一直)).*(?:去年|前年|小时候|以前|当年|那年|[春夏秋]天|周年|那会儿|[年月]前|上个?月)/
const DEAD = /[没走死]的|走了|没了|去世|没救/
const WELL =
  /胖成|壮得|早就?好|周年|哗哗|跳上|好好的|好多了|全好|好透|正常|活蹦乱跳|没事|没再|恢复|痊愈|康复|彻底|照[吃玩样]|能吃能|[吃尿拉]得[^不]{0,2}[好香多]/
const AGAIN = /又|复发|再次|还是|犯了/

/** What is left of a text, with "它" for every name, where it tells of its own cats and of these days. */
export function withoutAsides(said: string) {
  // "把我血压药翻出来嚼了" is none.
  const plain = figures.reduce((rest, figure) => rest.replace(figure, each => (each.includes('药') ? each : '')), said)
  const pieces = plain.split(BREAKS).filter(Boolean)
  const isTold = (piece: string, index: number) =>
    !piece.includes('它') &&
    /[猫狗]/.test(piece) &&
    (HEARSAY.test(piece) || (/^里|^有[人只]/.test(piece) && HEARSAY.test(pieces[index - 1] ?? '')))
  const isAside = (piece: string, index: number) => {
    const others = pieces.toSpliced(index, 1).join('，')
    return (
      NOT_REAL.test(piece) ||
      isTold(piece, index) ||
      (OTHERS.test(piece) && (WELL.test(others) || GONE.test(piece))) ||
      (LONG_AGO.test(piece) && !AGAIN.test(others) && (DEAD.test(piece) || WELL.test(piece) || WELL.test(others)))
    )
  }
  return pieces.reduce((rest, piece, index) => (isAside(piece, index) ? rest.replace(piece, '') : rest), plain)
}

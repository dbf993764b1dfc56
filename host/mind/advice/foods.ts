import type { PetRow } from '../../pets'

/** What comes of it when a cat eats something that people have at home. */
const foods: [names: string, verdict: 'poison' | 'bad' | 'little' | 'good', why: string][] = [
  ['巧克力|可可', 'poison', '可可碱会让它心跳过快、抽搐，颜色越深越毒。'],
  ['葡萄干?|提子', 'poison', '可能引起急性肾衰竭，几颗就够。'],
  ['洋葱|大葱|小葱|葱花?|韭菜|蒜', 'poison', '会破坏红细胞，引起贫血，煮熟和磨成粉也一样。'],
  ['木糖醇|口香糖|无糖糖果', 'poison', '可能引起低血糖和肝损伤。'],
  ['啤酒|白酒|红酒|酒精|酒', 'poison', '一小勺就可能让它昏迷。'],
  ['咖啡|奶茶|茶叶?|可乐|功能饮料', 'poison', '咖啡因会让它心跳过快、抽搐。'],
  ['百合花?', 'poison', '花粉和花瓶里的水都会让它肾衰竭，家里别放。'],
  [
    '绿萝|滴水观音|水仙|郁金香|杜鹃|万年青|夹竹桃|富贵竹',
    'poison',
    '汁液会灼伤嘴和胃，有的还会伤心脏，放到它够不着的地方。',
  ],
  ['生面团|酵母', 'poison', '会在胃里发酵，胀气又产生酒精。'],
  ['夏威夷果|坚果', 'bad', '油太多，夏威夷果还可能让它没力气、发抖。'],
  ['牛油果|鳄梨', 'bad', '油太多，容易吐和拉稀，果核还会卡住。'],
  ['鸡骨头?|鱼骨头?|鱼刺|排骨|骨头', 'bad', '煮过的骨头会裂成尖刺，扎伤食道和肠子。'],
  ['狗粮', 'bad', '偷吃一口没关系，但里面没有足够的牛磺酸，长期吃会伤心脏和眼睛。'],
  ['火腿肠?|香肠|腊肉|咸鱼|培根|午餐肉', 'bad', '太咸，还常有葱蒜粉。'],
  ['牛奶|冰淇淋|冰激凌|奶油|蛋糕', 'bad', '多数成年猫消化不了乳糖，会拉肚子。想喝奶可以给无乳糖的羊奶或猫用牛奶。'],
  ['柠檬|橘子|橙子|柚子|柑橘', 'bad', '果皮里的精油会刺激肠胃，它自己也不爱闻。'],
  ['樱桃|车厘子|桃子?|李子|杏', 'bad', '果肉不毒，但果核和叶子有毒，还会卡住。'],
  ['生(?:鸡)?蛋|生肉|生鱼(?:片)?|生骨肉', 'bad', '可能有沙门氏菌和寄生虫，煮熟更放心。'],
  ['臭豆腐|薯片|辣条|方便面|螺蛳粉|火锅|麻辣烫|人的?(?:饭|菜|食物)|剩饭|剩菜', 'bad', '油盐太重，还常有葱蒜。'],
  ['番茄|西红柿|土豆|茄子', 'little', '熟透的果肉尝一口没事，绿色的叶、茎和发芽的土豆有毒。'],
  ['面包|米饭|馒头|面条|玉米|年糕|饼干', 'little', '不毒，但它用不上淀粉，别当饭吃；加了糖、盐和葡萄干的不行。'],
  ['酸奶|奶酪|芝士', 'little', '无糖原味的舔一小勺可以，拉软便就停。'],
  ['金枪鱼罐头|鱼罐头', 'little', '人吃的太咸；水浸无盐的偶尔一口可以。猫的罐头没问题。'],
  ['(?:动物)?肝脏?|鸡肝|猪肝|牛肝', 'little', '煮熟的一周一小块，吃多了维生素A会过量。'],
  ['榴莲|芒果|菠萝|荔枝|龙眼|火龙果|猕猴桃', 'little', '去皮去核尝一小口没事，糖多，别常给。'],
  [
    '蓝莓|草莓|苹果|梨子?|西瓜|哈密瓜|香蕉',
    'little',
    '洗净去皮去核，切小尝一两口。它尝不出甜味，也不能代替正餐，一周一两次就够了。',
  ],
  ['南瓜|胡萝卜|西兰花|黄瓜|红薯|青菜|生菜|豆腐', 'little', '煮熟不放盐，拌一小勺在饭里可以。'],
  [
    '鸡胸肉?|鸡肉|鸭肉|牛肉|羊肉|兔肉|猪肉|瘦肉',
    'good',
    '白水煮熟，去骨去皮不加盐，当零食给。要当主食，得用全价的猫粮或罐头。',
  ],
  ['三文鱼|鳕鱼|鱼肉?|虾仁?|虾肉?|螃蟹|蟹肉', 'good', '煮熟、去刺去壳，一周一两次。'],
  ['熟鸡蛋|鸡蛋|蛋黄', 'good', '煮熟了给，一周一两个蛋黄，别放盐。'],
  ['猫草|猫薄荷', 'good', '猫草帮助吐毛球，猫薄荷让它开心，都不会上瘾。'],
  ['冻干|猫条|零食', 'good', '可以，一天不超过一成热量。冻干喂前用温水泡软，更好消化。'],
  ['羊奶', 'good', '选无乳糖的，一次30ml左右，拉软便就停。'],
]

const eaten = /(?:偷吃|误食|舔|喝|吃|咬|啃)(?:到|掉|下)?了|偷吃|误食/
const asked = /能|可以|可不可以|行不行|吗|么|有毒|有害|怎么办/
const names = foods.map(([words, verdict, why]) => ({ pattern: new RegExp(words), verdict, why }))

/** Whether a cat may have something, for questions that are about eating it. */
export function aboutFood(text: string, pet?: PetRow) {
  const found = names.find(({ pattern }) => pattern.test(text))
  if (!found || (found.verdict !== 'poison' && !/吃|喝|喂|舔|啃|咬|食|有毒|有害/.test(text))) return
  const { verdict, why, pattern } = found
  const food = pattern.exec(text)![0]
  const had = eaten.test(text)
  if (!had && !asked.test(text)) return
  if (had && verdict === 'poison')
    return `**现在就联系医院。**${food}对猫有毒：${why}\n\n1. 拿走剩下的，带上包装\n2. 记下吃了多少、几点吃的\n3. 不要自己催吐，也别等症状出现`
  if (had && verdict === 'bad')
    return `${food}不适合猫：${why}\n\n只是一小口的话，先在家看一天，照常给水。**吐、拉稀、没精神或不吃饭，就去医院。**`
  // What a household eats every day isn't a question about food.
  if (had) return
  const allergy = pet && (JSON.parse(pet.allergy) as string[]).find(name => name.includes(food) || food.includes(name))
  if (allergy) return `别给。${pet.petname}的档案里写着对${allergy}过敏。`
  return `${{ poison: `**不能给，${food}对猫有毒。**`, bad: '最好别给。', little: '可以尝一点。', good: '可以。' }[verdict]}${why}`
}

/** For what nobody can know by heart. */
export function unknownFood(text: string) {
  const [, food] =
    /(?:能不能|可不可以|可以|能)(?:吃|喝|喂)(?:点|一点|些)?([^吗嘛么吧呢?？，。！\s]{1,10})/.exec(text) ?? []
  if (food && !/^(?:多少|几|什么|东西|饭)/.test(food))
    return `猫能不能吃${food}，我不确定。没有把握的先别给，问过医生再说；已经吃了就留意它有没有吐、拉稀或没精神。`
}

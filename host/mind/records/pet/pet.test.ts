import { expect, test } from 'vitest'
import { readPet } from '.'

const today = '20261231'

test.each([
  // What only stands near it.
  ['我有新猫猫啦，她叫草莓，四个月了', { petname: '草莓', breed: '', gender: '女' }],
  ['亲家母回老家了，她那只老猫放我这儿养，叫阿福', { petname: '阿福', gender: '保密' }],
  // Food: what it can't bear is never a favourite.
  ['叫牛牛，奶牛猫，过敏的东西有牛肉、虾和奶制品', { allergy: ['牛肉', '虾', '奶制品'], mainfoodpreferences: [] }],
  ['叫牛牛，奶牛猫，吃鸡肉和鸭肉会拉肚子', { allergy: ['鸡肉', '鸭肉'], mainfoodpreferences: [] }],
  ['叫牛牛，奶牛猫，不能吃鸡肉、牛肉和鱼', { allergy: ['鸡肉', '牛肉', '鱼'], mainfoodpreferences: [] }],
  ['叫牛牛，奶牛猫，爱吃鸡肉，一吃牛奶就拉稀', { allergy: ['牛奶'], mainfoodpreferences: ['鸡肉'] }],
  ['叫牛牛，奶牛猫，两岁，牛肉和鸡肉过敏', { allergy: ['牛肉', '鸡肉'] }],
  ['叫牛牛，奶牛猫，最怕吸尘器，最爱鸡胸肉', { mainfoodpreferences: ['鸡胸肉'] }],
  ['叫牛牛，奶牛猫，海鲜一概不能吃', { allergy: ['海鲜'], mainfoodpreferences: [] }],
  ['叫牛牛，奶牛猫，鸡肉牛肉都不能吃', { allergy: ['鸡肉', '牛肉'] }],
  ['皮蛋，贵宾犬，过敏原：鸡肉、牛肉', { allergy: ['鸡肉', '牛肉'], medicalhistory: [] }],
  ['糯米，布偶，对鱼过敏', { allergy: ['鱼'] }],
  ['叫王子，布偶公猫，2022年12月出生，对鸡肉和麦子都过敏', { allergy: ['鸡肉', '麦子'], mainfoodpreferences: [] }],
  ['小鱼，美短，吃鱼过敏', { allergy: ['鱼'] }],
  ['叫白糖，西高地，不能吃牛羊肉', { allergy: ['牛', '羊肉'] }],
  // Its name, wherever it stands.
  ['哈士奇二哈，四岁', { petname: '二哈', breed: '哈士奇' }],
  ['巴西龟，绿绿，三岁', { petname: '绿绿' }],
  ['美短，妹妹，两岁', { petname: '', gender: '女' }],
  ['金毛寻回犬，公，三岁', { petname: '', breed: '金毛寻回犬' }],
  ['咕咕，鸽子，母的', { petname: '咕咕', breed: '鸽子' }],
  ['柴犬，八公，三岁', { petname: '八公', breed: '柴犬' }],
  ['刚把小七带回家，美短，两个月', { petname: '小七', tohomedate: today }],
  ['小奶狗一个半月，白色土狗，还没起名字', { petname: '' }],
  ['我家还有一只猫叫布丁，新来的叫奶茶，英短', { petname: '奶茶' }],
  ['小猪，巴马香猪，叫佩奇，母', { petname: '佩奇', breed: '巴马香猪' }],
  ['叫奥特曼，是条吉娃娃，公的', { petname: '奥特曼', breed: '吉娃娃' }],
  ['叫石榴，缅因跟田园的串串', { breed: '缅因跟田园的串串' }],
  ['叫芋圆，起司猫，两个月', { breed: '起司猫' }],
  ['叫尼莫，小丑鱼', { breed: '小丑鱼', mainfoodpreferences: [] }],
  ['我捡了一只鸽子翅膀受伤了叫阿飞', { breed: '鸽子', medicalhistory: ['翅膀受伤'] }],
  ['叫闪闪，是条金鱼', { breed: '金鱼', mainfoodpreferences: [] }],
  ['它以前的名字叫咪咪，现在叫黛西，波斯', { petname: '黛西' }],
  ['店里养的招财也加进来吧，大黄猫，公的', { petname: '招财', breed: '橘猫' }],
  ['把她家豆豆留给我养了，是条柯基', { petname: '豆豆', breed: '柯基' }],
  ['兔子也能登记吗，叫萝卜，公的', { petname: '萝卜', breed: '兔子' }],
  ['我妈那只花卷以后跟我住了', { petname: '花卷', breed: '' }],
  ['他那只猫咪咪以后归我养', { petname: '咪咪' }],
  ['临时寄养的小客人Lucky，暹罗，男生', { petname: 'Lucky' }],
  ['叫Coco的泰迪，女孩', { petname: 'Coco', breed: '泰迪' }],
  ['我家新来了一只叫团子的英短，公的，三岁，9斤', { petname: '团子', breed: '英国短毛猫' }],
  ['我家有只叫声很大的英短，公的', { petname: '' }],
  ['name=Bug，男，暹罗', { petname: 'Bug' }],
  ['从我们诊所领养了一只老猫，叫阿福', { petname: '阿福' }],
  ['那只奶牛猫以后也住这儿了，大家都喊他警长', { petname: '警长', breed: '奶牛猫' }],
  ['胖虎 7.2公斤 公 四岁', { petname: '胖虎', breed: '' }],
  ['多多刚到家，才一公斤', { petname: '多多', weight: 1 }],
  ['猫舍今天把豆沙送来了，11月2号出生', { petname: '豆沙', birthday: '20261102' }],
  ['土豆入住，英短，公的', { petname: '土豆' }],
  ['来了个小猫咪叫汤圆白颜色的小姑娘', { petname: '汤圆' }],
  ['布偶 江小白 公', { petname: '江小白' }],
  ['毛毛今年得有十岁了，女猫', { petname: '毛毛', breed: '' }],
  ['我们家又添一口子！汤圆，英短蓝白，妹妹', { petname: '汤圆' }],
  ['曼基康小短腿，叫板凳😂公的', { petname: '板凳', gender: '男' }],
  ['长毛，母，三个月', { petname: '', gender: '女' }],
  ['公猫，四个月，还没取名', { petname: '', gender: '男', birthday: '20260831' }],
  ['给你介绍下我家新成员奶盖~金渐层小姑娘', { petname: '奶盖', breed: '金渐层' }],
  ['新成员奶盖~金渐层小姑娘，圣诞节那天刚满四个月', { petname: '奶盖' }],
  ['芝麻以后跟我过，三花，母的', { petname: '芝麻' }],
  ['饭团有猫癣，体重三公斤', { petname: '饭团', medicalhistory: ['猫癣'] }],
  ['新猫叫橘子，啊不，我女儿非要叫橙子，那就橙子', { petname: '橙子' }],
  ['闺女非要叫它可乐，一只小狸花', { petname: '可乐' }],
  ['刚领养了一只小黑猫，还没起名字，大概两个月', { petname: '' }],
  ['咱家老二，摩卡，暹罗，弟弟，2025年国庆生的', { petname: '摩卡' }],
  ['大橘，五岁半，十七斤，糖尿病', { petname: '大橘' }],
  ['新加入：乌冬（豹猫，公，4.5kg）', { petname: '乌冬' }],
  ['乐乐，十三岁老猫，肾不好', { petname: '乐乐', breed: '' }],
  ['今天接了豆花回家，四川带来的三花', { petname: '豆花' }],
  ['可颂来报到!金渐层男生', { petname: '可颂' }],
  ['此猫名曰墨墨，黑白花', { petname: '墨墨' }],
  ['我家又添了一只，叫阿拉贝，母的三花', { petname: '阿拉贝' }],
  ['大家好，我叫年年有余，是只橘猫', { petname: '年年有余' }],
  ['大名王富贵，小名旺旺，土狗，两岁', { petname: '王富贵', mainfoodpreferences: [] }],
  ['刚捡的小猫，还没名字，黑白的，估计一个月大', { petname: '', breed: '奶牛猫' }],
  ['名字嘛随便，就来福，黄狸花', { petname: '来福' }],
  ['叫咖啡不加糖，棕色虎斑猫，公', { petname: '咖啡不加糖' }],
  ['今天带了一只蓝猫回来，还没想名字', { petname: '' }],
  ['猫的大名：拿破仑，昵称：破破，矮脚，公，1岁', { petname: '拿破仑', breed: '曼基康矮脚猫' }],
  ['布偶猫 蓝双 弟弟 Lucas 2025.12.3', { petname: 'Lucas', birthday: '20251203' }],
  // Its breed.
  ['我捡了个小奶狗取名叫大福大概两个月吧', { breed: '' }],
  ['我又养了一只猫 叫咪咪 白颜色的 母的', { breed: '' }],
  ['布丁生了！老大叫糖豆，公的，今天出生', { petname: '糖豆', breed: '' }],
  ['妈妈是布偶爸爸是英短，叫混混', { breed: '布偶和英短串' }],
  ['西瓜他爸是美短他妈是狸花', { petname: '西瓜', breed: '美短和狸花串' }],
  ['梨花猫叫豆豆', { breed: '狸花猫' }],
  ['是只橘猫，不对，应该叫玳瑁，名字小满', { breed: '玳瑁猫' }],
  ['灰白色的，叫芋泥', { breed: '中华田园猫' }],
  // Its sex, only where somebody knows.
  ['领养了个十三岁的老爷爷，叫老周', { gender: '男' }],
  ['隔壁家母猫生了一窝，我抱了一只，叫小黄', { gender: '保密' }],
  ['新成员 豆包 ♀ 狸花 3kg', { gender: '女' }],
  ['昨天刚从救助站领回来一只三花叫芝麻大概两岁已经绝育了', { gender: '保密', canlay: 1 }],
  ['叫小不点，昨晚刚生的，还不知道是公是母', { gender: '保密', birthday: '20261230' }],
  ['叫牛牛，奶牛猫，不是母的', { gender: '男' }],
  ['叫年年，三花，小名花花', { gender: '保密' }],
  ['闺女非要养兔子，叫棉花，两个月', { gender: '保密' }],
  ['给女儿买了条小柯基，她起名叫土豆', { petname: '土豆', gender: '保密' }],
  ['我爸妈家的老猫阿福接过来了，十二岁，公公', { gender: '男', canlay: 1 }],
  ['我们叫她豆花，白色狮子猫', { gender: '女' }],
  // Its age.
  ['金渐层叫奶盖，圣诞节那天刚满四个月', { birthday: '20260825', tohomedate: '' }],
  ['宝宝叫年年，今天满百天，布偶', { birthday: '20260922', tohomedate: '' }],
  ['汤圆 布偶 半岁 哦不对七个月了', { birthday: '20260531' }],
  ['叫葱花，4个月零10天，蓝猫', { birthday: '20260821' }],
  ['名字阿尔法，英短，雄，2年3个月', { birthday: '20240930' }],
  ['叫阿尔法，英短，养了2年3个月', { birthday: '' }],
  ['我家狗子五岁生日昨天过的，叫大黄，土狗，公，心丝虫治好了', { birthday: '20211230' }],
  ['叫王子，加菲猫，今年七月满三岁', { birthday: '20230701', tohomedate: '' }],
  ['叫佩奇，荷兰猪，两个月零三周', { birthday: '20261010' }],
  ['叫豆豆，橘猫，去年三月捡的，一岁', { birthday: '20250301', tohomedate: '20250301' }],
  ['叫豆豆，橘猫，捡的时候两个月，现在两岁', { birthday: '20241231' }],
  ['汤圆，布偶，明年五月满四岁', { birthday: '20230501' }],
  ['布偶艾莎，元旦满三个月', { birthday: '20261001' }],
  ['秋田叫八公，公的，今年三月份满的两岁', { birthday: '20240301', tohomedate: '' }],
  ['狗叫豆豆，出生于今年5月5日，到家7月12日', { birthday: '20260505', tohomedate: '20260712' }],
  ['猫叫花卷，生日不知道，就按去年儿童节算吧', { birthday: '20250601', tohomedate: '' }],
  ['我叫它来福，土狗，四十来天', { birthday: '20261121' }],
  ['小三花取名桃子，今天刚到家才两个月', { birthday: '20261031', tohomedate: today }],
  ['叫小满，加菲，去年小满那天生的', { petname: '小满', birthday: '20250521' }],
  ['叫布朗，布偶，同一窝的，11月12日', { birthday: '20261112', tohomedate: '' }],
  ['刚满月的小奶猫，叫小米粒', { birthday: '20261201' }],
  ['猫叫六六，六月六号捡的，当时六周大', { birthday: '20260425' }],
  // When it came home, and when it was neutered.
  ['初七，狸花猫，正月初七到家的', { tohomedate: '20260223' }],
  ['楼下的流浪猫，叫花姐，三花，应该做过绝育', { canlay: 1 }],
  ['雪饼是我姐家的加菲，母的，在我这儿寄养一个月', { tohomedate: '' }],
  ['豆豆是布偶弟弟，今年6月1号生的，儿童节', { birthday: '20260601', tohomedate: '' }],
  ['猫咪叫板凳，2025年6月18生，12.20接回家', { birthday: '20250618', tohomedate: '20261220' }],
  ['豆豆是上个月买的泰迪', { birthday: '', tohomedate: '20261101' }],
  ['猫叫十一，因为是十一那天捡的', { tohomedate: '20261001' }],
  ['领养日是2025年8月1号，叫福福，橘白，当时五个月', { birthday: '20250301', tohomedate: '20250801' }],
  ['乌龟叫慢慢，养了五年了', { birthday: '', tohomedate: '20211231' }],
  ['小猫叫花花，绝育两个月了', { birthday: '', canlay: 1, sterildate: '20261031' }],
  ['阿柴，柴犬，公，22斤，2022.4.1，已绝育', { birthday: '20220401', sterildate: '' }],
  ['阿咪，英短，母，已结扎', { canlay: 1 }],
  ['叫可乐，泰迪，公，蛋蛋没割', { canlay: 2 }],
  ['叫大白，波斯，做过拔牙', { canlay: 0, medicalhistory: ['拔牙'] }],
  ['叫胖胖，巴哥，不知道有没有绝育', { canlay: 0 }],
  ['阿咪，英短，准备下个月结扎', { canlay: 2 }],
  // Its health and weight.
  ['取名逗号，因为尾巴尖总是弯着', { petname: '逗号', medicalhistory: [] }],
  ['叫小胖，英短，本来11斤，现在减到9斤半', { weight: 4.8 }],
  ['把我妈那边的咪咪也加进来，纯白，天生听不见', { medicalhistory: ['天生听不见'] }],
  ['叫豆腐，不过平时都叫它臭豆腐，波斯', { petname: '豆腐', allergy: [] }],
  ['叫来财，土狗，腿有点跛', { medicalhistory: ['腿有点跛'] }],
  ['桃子左眼看不见，五岁了', { medicalhistory: ['左眼看不见'] }],
  ['老猫叫奶奶，瞎了一只眼，腰不太好', { medicalhistory: ['瞎了一只眼', '腰不太好'] }],
  ['叫灰太狼，二哈，公，三个月前摔断过前腿', { birthday: '', medicalhistory: ['三个月前摔断过前腿'] }],
  ['博美叫球球公的五斤重气管塌陷', { weight: 2.5, medicalhistory: ['气管塌陷'] }],
  ['加菲猫叫肥肥，有多囊肾鼻泪管堵塞爱吃鸡肉', { medicalhistory: ['多囊肾', '鼻泪管堵塞'] }],
  ['叫阿瓜，田园猫，有猫藓，六个月', { medicalhistory: ['猫藓'] }],
  // As if a form were filled in.
  ['添一只：名字-奶酪，品种-英短，性别-母', { petname: '奶酪', breed: '英国短毛猫', gender: '女' }],
  [
    '名字：Cookie，品种：柯基，性别：女，年龄：3，体重：9，绝育：否，过敏：无，病史：无，爱吃：鸡肉',
    {
      petname: 'Cookie',
      breed: '柯基',
      gender: '女',
      birthday: '20231231',
      weight: 9,
      canlay: 2,
      allergy: [],
      medicalhistory: [],
      mainfoodpreferences: ['鸡肉'],
    },
  ],
  ['我们家来新猫啦！橘白，男孩，叫橙子，超级粘人', { petname: '橙子', gender: '男' }],
  ['波斯猫/雪球/母/2025/10/10，4kg/已绝育', { petname: '雪球', birthday: '20251010', weight: 4, canlay: 1 }],
])('%s', async (said, expected) => {
  const { pet, doubtful } = await readPet(said, today)
  expect(pet).toMatchObject(expected)
  expect(doubtful).toEqual([])
})

test.each([
  '叫牛牛，奶牛猫，不太爱吃鸡肉，对牛肉不过敏',
  '叫年年，三花，妈妈叫岁岁',
  '叫年年，三花，肾没有问题，没耳螨也没牙结石',
  '叫牛牛，奶牛猫，不吃鱼，怕热',
  '叫栗子，松鼠，喜欢磨牙',
  '柯基，叫土豆，最喜欢啃拖鞋',
  '非要叫闪电，狸花，还没绝育，怕吹风机',
  '金渐层小伙子，怕吹风机',
  '老六是只德文，怕冷',
  '英短，公，叫声很大',
  '叫小七，边牧，爱玩飞盘',
  '叫豆皮，吉娃娃，四岁，怀孕了',
  '毛豆胆子小，喜欢纸箱子，田园猫',
  '橘白，叫辣条，男，半岁的时候绝育的',
])('nothing is written of what has no place: %s', async said =>
  expect((await readPet(said, today)).pet).toMatchObject({
    gender: expect.stringMatching(/男|保密/),
    allergy: [],
    medicalhistory: [],
    mainfoodpreferences: [],
  }),
)

test('a day of which only the year is known is to be looked over', async () => {
  expect(await readPet('咖啡，泰迪，2018年生', today)).toMatchObject({
    pet: { birthday: '20180701' },
    doubtful: ['2018年'],
  })
  expect(await readPet('豆豆，橘猫，一岁，去年绝育的', today)).toMatchObject({ doubtful: ['去年'] })
})

test('a birthday without its year is that of a kitten, or to be looked over', async () => {
  expect((await readPet('暹罗，叫煤球，生日9月20，1.4公斤', today)).doubtful).toEqual([])
  expect(await readPet('暹罗，叫煤球，生日5月20，已绝育', today)).toMatchObject({ doubtful: ['5月20'] })
})

test.each([
  ['二胎来了，大宝叫布丁，二宝叫果冻，布偶', { petname: '果冻', breed: '布偶猫' }],
  ['布丁同父同母的妹妹也接来了，叫果冻', { petname: '果冻', breed: '' }],
  ['布丁是一只布偶猫', { petname: '布丁' }],
])('who lives there already is hardly new: %s', async (said, expected) =>
  expect((await readPet(said, today, [{ petname: '布丁' }])).pet).toMatchObject(expected),
)

test('a weight to come down to is no weight', async () => {
  expect((await readPet('叫斑马，奶牛猫，医生让减到十斤，现在十三斤', today)).pet).toMatchObject({ weight: 6.5 })
  expect((await readPet('肉肉，巴哥，十六斤，医生建议减到十四斤', today)).pet).toMatchObject({ weight: 8 })
})

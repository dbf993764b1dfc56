import { medicines } from '../../../lists/daily'
import type { WordList } from '../phrases'

/** What owners call a medicine, by its name in the list of the app. */
const shortNames: WordList<string> = {
  阿莫西林克拉维酸钾: '阿莫西林 速诺 克拉维酸',
  多西环素: '多西 强力霉素',
  恩诺沙星: '恩诺 拜有利',
  头孢氨苄: '头孢',
  甲硝唑: '灭滴灵',
  猫干扰素: '干扰素',
  'GS-441524': '441 gs441',
  伊曲康唑: '伊曲',
  美洛昔康: '美洛',
  泼尼松龙: '泼尼松 强的松',
  加巴喷丁: '加巴',
  蒙脱石散: '蒙脱石 思密达',
  马罗匹坦: '止吐宁',
  昂丹司琼: '昂丹',
  妥布霉素滴眼液: '妥布霉素 妥布',
  氧氟沙星滴眼液: '氧氟沙星 氧氟',
  红霉素眼膏: '红霉素',
  莫匹罗星软膏: '莫匹罗星 百多邦',
  复方滴耳液: '滴耳液',
  匹莫苯丹: '匹莫',
}

/** What it is for, where only that is told, by sort. */
export const purposes: WordList<string> = {
  抗生素: '抗生素',
  眼耳用药: '眼药水 眼药 眼膏 滴眼液 耳药 耳药水 耳螨药 耳朵药 眼睛药',
  肠胃药: '止泻药 止泻 止吐药 肠胃药 胃药 泻药 通便药',
  消炎止痛药: '消炎药 止痛药 止疼药 消炎',
  皮肤用药: '药膏 软膏 皮肤药 癣药 药浴 抗真菌药',
  其他: '凝胶 喷剂 药 药片 药水 药粉 药丸 处方药 点滴 药量 剂量 中药 胶囊',
}

const names = Object.values(medicines).flatMap(Object.keys)
/** Every medicine that a sentence can name. What is given against parasites is a thing of its own. */
export const medicineWords: WordList<string> = Object.fromEntries(
  names.map(name => [name, [name, shortNames[name] ?? ''].join(' ')]),
)

/** People take these, too, but vets prescribe them to cats. */
export const PRESCRIBED =
  /^(?:(?:高?血|降)压药|心脏药|降糖药|退烧药|维生?素?(?:片|D3?)?|鱼肝油|钙片|甲状腺药|铁剂|补铁|.*(?:地平|沙坦|普利片?))$/i

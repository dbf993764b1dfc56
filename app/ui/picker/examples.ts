import type { PickerMode, PickerOptions } from './types'

/** One case of each mode, for the gallery. */
export interface PickerExample extends Partial<PickerOptions> {
  name: string
  mode: PickerMode
  value?: object | string | number
}

const fruits = ['苹果', '香蕉', '橙子', '葡萄', '西瓜', '草莓', '蓝莓', '樱桃']
const vaccines = ['猫三联', '猫五联', '狂犬疫苗', '猫白血病疫苗', '猫传腹疫苗', '衣原体疫苗']
const illnesses = ['无病史', '猫瘟', '猫鼻支', '杯状病毒', '泌尿结石', '肠胃炎', '口炎', '皮肤病']
const stock = [
  {
    itemBigClass: '主食',
    itemClass: '猫粮',
    itemNames: ['室内成猫粮', '无谷鸡肉三文鱼全价冻干双拼猫粮 2kg', '幼猫奶糕'],
  },
  { itemBigClass: '主食', itemClass: '罐头', itemNames: ['金枪鱼罐头', '鸡肉慕斯罐头'] },
  { itemBigClass: '零食', itemClass: '冻干', itemNames: ['鸡胸肉冻干', '鹌鹑冻干', '三文鱼冻干'] },
  { itemBigClass: '零食', itemClass: '猫条', itemNames: [] },
]

export const pickerExamples: PickerExample[] = [
  { name: '单选', mode: 'selector', title: '选择水果', range: fruits, value: '橙子' },
  { name: '单选 · 可搜索', mode: 'selector', title: '选择水果', range: fruits, searchable: true },
  {
    name: '单选 · 5000 项',
    mode: 'selector',
    title: '选择选项',
    range: Array.from({ length: 5000 }, (_, index) => `选项 ${index + 1}`),
    value: '选项 2500',
    searchable: true,
  },
  { name: '搜索单选', mode: 'search-selector', title: '搜索水果', range: fruits, value: '苹果' },
  {
    name: '搜索单选 · 可输入',
    mode: 'search-selector',
    title: '搜索或输入水果',
    range: fruits,
    value: '莓',
    allowInput: true,
  },
  {
    name: '多选',
    mode: 'multi-selector',
    title: '选择宠物',
    range: ['布丁', '年糕', '可乐', '汤圆', '豆包'],
    value: ['年糕'],
  },
  { name: '搜索多选', mode: 'search-multi-selector', title: '选择疫苗', range: vaccines, value: [] },
  { name: '标签', mode: 'search-multi-selector-input', title: '选择疫苗', range: vaccines, value: [] },
  {
    name: '标签 · 病史',
    mode: 'search-multi-selector-input',
    title: '选择病史',
    range: illnesses,
    value: ['无病史'],
    fieldName: 'medical',
  },
  {
    name: '分类标签',
    mode: 'category-multi-selector-input',
    title: '选择过敏原',
    fieldName: 'allergy',
    range: {
      常见: ['无过敏'],
      肉类: ['鸡肉', '牛肉', '三文鱼'],
      谷物: { 小麦: 1, 玉米: 1 },
      环境: ['花粉', '尘螨', '除螨洗护香波'],
    },
    value: ['鸡肉', '除螨洗护香波'],
  },
  { name: '日期', mode: 'date', title: '选择日期', value: '2024-01-31' },
  { name: '日期 · 到今天为止', mode: 'date', title: '选择日期', maxDaysFromNow: 0 },
  { name: '年月（按日写）', mode: 'shortdate', title: '选择月份' },
  { name: '时间', mode: 'time', title: '选择时间', value: '08:30' },
  { name: '年月', mode: 'yearmonth', title: '选择年月', value: { year: 2023, month: 5 } },
  { name: '文字', mode: 'input', title: '自定义口味', inputPlaceholder: '请输入口味' },
  { name: '价格', mode: 'input', title: '单价', inputType: 'digit', unit: '元', value: '12.5' },
  { name: '数量', mode: 'input', title: '数量', inputType: 'number', showStepper: true, max: 9999, value: 3 },
  {
    name: '数量和单位',
    mode: 'number-unit',
    title: '喂食量',
    range: ['克', '千克', '斤', '两', '毫克'],
    value: { number: '100', unit: '克' },
  },
  {
    name: '数量和单位 · 可输入',
    mode: 'number-unit',
    title: '用量',
    range: ['片', '粒', '毫升', '小袋'],
    value: { number: '1', unit: '袋' },
    unitEditable: true,
  },
  {
    name: '分类和项目',
    mode: 'category-item',
    title: '选择玩具',
    allowInput: true,
    range: [
      { itemClass: '互动', itemNames: ['逗猫棒', '激光笔', '羽毛球'] },
      { itemClass: '益智', itemNames: ['漏食球', '藏食垫'] },
      { itemClass: '磨爪', itemNames: ['猫抓板', '剑麻柱'] },
    ],
    value: { itemClass: '益智', itemName: '藏食垫' },
  },
  {
    name: '囤货',
    mode: 'inventory-category-item',
    title: '选择猫粮',
    range: stock,
    allowInput: true,
    value: { itemBigClass: '主食', itemClass: '猫粮', itemName: '幼猫奶糕' },
  },
  {
    name: '囤货 · 还没有',
    mode: 'inventory-category-item',
    title: '选择猫粮',
    range: [],
    allowInput: true,
    categorySourceHint: '可到囤货中添加物品或直接在上方输入',
  },
  {
    name: '品种',
    mode: 'pinyin-group-selector',
    title: '选择品种',
    allowInput: true,
    value: '布偶猫',
    range: {
      a: [
        ['阿比西尼亚猫', 'Abyssinian'],
        ['埃及猫', 'Egyptian Mau'],
      ],
      b: [
        ['布偶猫', 'Ragdoll'],
        ['波斯猫', 'Persian'],
        ['伯曼猫', 'Birman'],
        ['孟买猫', 'Bombay'],
      ],
      d: [
        ['德文卷毛猫', 'Devon Rex'],
        ['东方短毛猫', 'Oriental Shorthair'],
      ],
      m: [
        ['美国短毛猫', 'American Shorthair'],
        ['缅因猫', 'Maine Coon'],
        ['曼岛猫', 'Manx'],
      ],
      s: [
        ['苏格兰折耳猫', 'Scottish Fold'],
        ['斯芬克斯猫', 'Sphynx'],
      ],
      x: [
        ['暹罗猫', 'Siamese'],
        ['西伯利亚猫', 'Siberian'],
      ],
      y: [
        ['英国短毛猫', 'British Shorthair'],
        ['异国短毛猫', 'Exotic Shorthair'],
      ],
      z: [['中华田园猫', 'Chinese Domestic Cat']],
    },
  },
]

/** Barcode, name, size, maker, brand, the stock's photo of it, and what its label says. */
type Product = [string, string, string, string, string, string, string?]

/** What a shop near by sells. */
// prettier-ignore
const products: Product[] = [
  ['6972845100136', '全价鸡肉主食罐', '85g/罐', '烟台屿朵宠物食品有限公司', '屿朵', 'chicken-tins', '开罐后冷藏，24小时内吃完'],
  ['6972845100273', '全价金枪鱼主食罐', '85g/罐', '烟台屿朵宠物食品有限公司', '屿朵', 'tuna-tins', '开罐后冷藏，24小时内吃完'],
  ['6972845101164', '室内成猫粮 鸡肉三文鱼', '2kg/袋', '烟台屿朵宠物食品有限公司', '屿朵', 'kibble'],
  ['6972845101232', '幼猫奶糕粮', '1.5kg/袋', '烟台屿朵宠物食品有限公司', '屿朵', 'kitten-food', '适合断奶到12个月的小猫'],
  ['6973318062043', '鸭肉鲜食餐包', '70g/袋', '临沂麦小团宠物用品有限公司', '麦小团', 'duck-pouch'],
  ['6973318062111', '冻干鸡胸肉', '100g/罐', '临沂麦小团宠物用品有限公司', '麦小团', 'chicken-cubes', '开封后请密封防潮'],
  ['6973318062289', '三文鱼猫条', '14g×20支', '临沂麦小团宠物用品有限公司', '麦小团', 'salmon-sticks'],
  ['6974500720352', '宠物益生菌冻干粉', '2g×12袋', '杭州予安生物科技有限公司', '予安', 'probiotic', '温水冲服，水温不超过40℃'],
  ['6974500720420', '化毛膏 鸡肉味', '120g/支', '杭州予安生物科技有限公司', '予安', 'hairball-paste'],
  ['6974500720598', '深海鱼油软胶囊', '60粒/瓶', '杭州予安生物科技有限公司', '予安', 'fish-oil'],
  ['6975196003026', '原味豆腐猫砂', '2.5kg/袋', '湖州沙沙爪日用品有限公司', '沙沙爪', 'litter', '可冲厕所，少量多次'],
  ['6975196003194', '宠物环境消毒液', '500ml/瓶', '湖州沙沙爪日用品有限公司', '沙沙爪', 'disinfectant', '喷洒后晾干再让宠物进入'],
]

/** The goods with a barcode, as far as this host knows them. */
export function findProduct(barcode: string) {
  const found = products.find(([code]) => code === barcode)
  if (!found) return
  const [, itemname, spec, manuname, trademark, photo, note = ''] = found
  return { itemname, photo, details_msg: { spec, manuname, trademark, note } }
}

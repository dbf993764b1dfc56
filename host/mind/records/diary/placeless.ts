/** Care that a diary has no kind for, where it wasn't left undone. */
const CARE =
  /(?<![没不忘该要][^，,。；;\s]{0,3})(?:[洗擦](?:了?个?|了?[洗擦])(?:脚|脸|屁[股屁]|爪子?|嘴巴?|下巴|尾巴|肚子|身上)|[剪剃修推](?:了|掉)?(?:(?:屁股|肚子)上?的?)?毛|洗了?(?:猫(?:窝|垫|毯|包)|窝))/g
/** "下巴那几颗黑头给小黑擦了擦" */
const WIPED = /(?:下巴|屁股|尾巴|黑头)[^，,。；;\s没不忘该要药]{0,10}[擦洗](?:了|过|干净|完|一下)(?!药)/

export const isCare = (said: string) => said.search(CARE) >= 0 || WIPED.test(said)

/** "今天给小黑洗脸擦眼睛": what stands in no record, nor among what was left out. */
export const placelessIn = (text: string, records: readonly object[], missed: readonly string[]) => {
  const kept = JSON.stringify(records) + missed.join()
  return records.length ? [...text.matchAll(CARE)].flatMap(([said]) => (kept.includes(said) ? [] : said)) : []
}

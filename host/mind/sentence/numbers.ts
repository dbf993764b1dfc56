const digits = '零一二三四五六七八九'
const steps: Record<string, number> = { 十: 10, 百: 100, 千: 1000, 万: 10_000 }

/** How a number can stand in a sentence: "12.5", "二十三", "两", "半". */
export const NUMBER = String.raw`(?:\d+(?:\.\d+)?|[零一二两三四五六七八九十百千万半]+)`

/** Words that count and measure things. */
const UNIT = '公斤|千克|kg|毫升|ml|升|克|g|斤|两|[个只根条袋包罐盒颗粒片份支滴勺口碗瓶箱桶件杯块管顿把撮盖瓣]'
/** "30g", "两勺", "半片", "三十来克", "一小把". */
export const AMOUNT = new RegExp(`(${NUMBER})\\s*(?:来|多)?\\s*[大小满平整]?(${UNIT})`, 'i')

/** "四分之一片" and "1/4片" are 0.25. */
const share = (part: string, whole: string) => String(Math.round((numberOf(part) / numberOf(whole)) * 1000) / 1000)

/**
 * Writes numbers and letters in one way: "１２" as "12", "1,299" as "1299", and "4,4公斤" as "4.4公斤". After a comma
 * may also stand the number of the next things: "99,2袋". "39块9" is "39.9元".
 */
export const plainNumbers = (text: string) =>
  text
    .replace(/[０-９Ａ-Ｚａ-ｚ．％]/g, letter => String.fromCharCode(letter.charCodeAt(0) - 0xfee0))
    // "五点二公斤", and "三点八" where weights are told
    .replace(
      /(?<![\d零一二两三四五六七八九十])([零一二两三四五六七八九十]{1,3})点([零一二三四五六七八九]{1,2})(?![十分刻钟点])(?=\s*(?:公斤|千克|kg|斤|克|毫升|块|元)|.*(?:公斤|kg|斤))/gi,
      (_, whole: string, part: string) =>
        `${numberOf(whole)}.${Array.from(part, each => digits.indexOf(each)).join('')}`,
    )
    // "4点8公斤"
    .replace(/(\d)点(\d)(?=\s*(?:公斤|千克|kg|斤))/gi, '$1.$2')
    .replace(new RegExp(`(${NUMBER})分之(${NUMBER})`, 'g'), (_, whole, part) => share(part, whole))
    .replace(/(?<![\d./])(\d)\/(\d)(?=\s*[片粒颗包袋罐支个])/g, (_, part, whole) => share(part, whole))
    // "1,299", but not "洗耳液+1,120ml"
    .replace(/(?<![\d.,]|[+x×*]\s*)\d{1,3}(?:,\d{3})+(?![\d,])/g, number => number.replaceAll(',', ''))
    // "豆腐砂×4,6L装" tells two numbers.
    .replace(
      /(?<![\d.,月]|\d[/-]|[x×*]\s*)(\d+),(\d{1,2})(?![\d,.]|\s*[包袋罐盒瓶个支根条箱件桶片粒把只块]|月|号|日|点)/g,
      '$1.$2',
    )
    // Chinese keyboards write it wide, where a new piece of a sentence could begin as well: only before a measure,
    // and not behind a date: "2025/10/10，4kg".
    .replace(
      /(?<![\d.,，月]|\d[/-]|花了?|共|[x×*]\s*)(1?\d)，(\d{1,2})(?=\s*(?:公斤|千克|kg|斤|毫升|ml|升|克|g))/gi,
      '$1.$2',
    )
    .replace(/(?<![\d.,，])(\d+)，(\d\d)(?=\s*元)/g, '$1.$2')
    // "二零二八年三月"
    .replace(/[零〇一二三四五六七八九]{4}(?=年)/g, year =>
      Array.from(year, each => digits.indexOf(each.replace('〇', '零'))).join(''),
    )
    // "二七年十一月"
    .replace(
      /(?<![零〇一二三四五六七八九十\d])([零〇一二三])([零〇一二三四五六七八九])年(?=[\d一二三四五六七八九十]{1,2}月)/g,
      (_, ...[tens, ones]: string[]) =>
        `20${digits.indexOf(tens!.replace('〇', '零'))}${digits.indexOf(ones!.replace('〇', '零'))}年`,
    )
    // "俩百三"
    .replace(/俩(?=[百千])/g, '两')
    // "一百三一盒", "六十八一支", "二百四一人一半", "三百六一年"
    .replace(
      /(?<=[十百千][一二三四五六七八九])(?=[一每][包袋罐盒瓶个支根条箱件桶只人家年月天次共起大小把打捆堆份趟晚针])/g,
      '元',
    )
    // "五百一共6次"
    .replace(/(?<=[十百千])(?=一[共起])/g, '元')
    // "2百", "1千2"
    .replace(
      /(?<![\d.])(\d)([百千])(?!克|瓦|米|[零一二三四五六七八九]?[十百])([\d一二三四五六七八九](?![\d.]))?/g,
      (_, many: string, step: string, rest = '') => String((Number(many) + numberOf(rest || '0') / 10) * steps[step]!),
    )
    // "十二块九毛九"
    .replace(
      /([零一二两三四五六七八九十百千]+|\d+)块([\d一二三四五六七八九])[毛角]([\d一二三四五六七八九])分?钱?(?![\d.十百])/g,
      (_, whole: string, tenths: string, hundredths: string) =>
        `${numberOf(whole)}.${numberOf(tenths)}${numberOf(hundredths)}元`,
    )
    // "三毛九一根", "5毛一个", but "三毛一只" may be a cat
    .replace(
      /(?<![块元\d零一二两三四五六七八九十])([\d一二两三四五六七八九])[毛角]([\d一二三四五六七八九](?!十))?[分钱]?(?=[一每][包袋罐盒瓶个支根条粒片])/g,
      (_, tenths: string, hundredths = '') => `0.${numberOf(tenths)}${hundredths && numberOf(hundredths)}元`,
    )
    // "两百二十块零五毛"
    .replace(/[块元]零?([\d一二三四五六七八九])[毛角]钱?/g, '块$1')
    // "九块九", "七十二块五", but neither "五块一大袋" nor "十块三盆"
    .replace(
      /([零一二两三四五六七八九十百千]+|\d+)块((?!一[^\s，,。；;])[一二三四五六七八九])(?![十百\d起人半家共只次天针样]|\s*(?!包邮)[包袋罐盒瓶个支根条箱件桶片盆斤兜堆捆把份打管串])/g,
      (_, whole: string, tenths: string) => `${numberOf(whole)}.${numberOf(tenths)}元`,
    )
    .replace(/(\d+)块(\d)(?![\d.]|\s*(?!包邮)[包袋罐盒瓶个支根条箱件桶片])/g, '$1.$2元')

/** What such a text says. */
export function numberOf(text: string): number {
  if (/^\d/.test(text)) return Number(text)
  // "五百八" leaves the last "十" out.
  const [, last, tenths] = /([百千万])([一二两三四五六七八九])$/.exec(text) ?? []
  if (last) return numberOf(text.slice(0, -1)) + (numberOf(tenths!) * steps[last]!) / 10
  let whole = 0
  let digit = 0
  for (const character of text.replaceAll('两', '二')) {
    const step = steps[character]
    if (character === '半') return whole + digit + 0.5
    if (!step) digit = digits.indexOf(character)
    else if (step === 10_000) [whole, digit] = [(whole + digit) * step, 0]
    else [whole, digit] = [whole + (digit || 1) * step, 0]
  }
  return whole + digit
}

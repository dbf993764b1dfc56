import type { Excretion } from '../../../../api/diary'
import { phraseReader } from '../../sentence/phrases'
import { stools, urines } from '../../sentence/words/litter'

const stoolsIn = phraseReader(stools)
const urinesIn = phraseReader(urines)
const gravest = <Name extends string>(list: Record<Name, string>, found: { name: Name }[]) =>
  (Object.keys(list) as Name[]).find(name => found.some(each => each.name === name))

const soft = new Set(['不成形', '偏软'])
/** "没带血", "不拉稀了" */
const DENIED =
  /(?:拉稀|拉肚子|腹泻|软便)[已就都]?经?好了?|差不多|干净|软硬(?=还|也|适|正|刚|合|可以|度)|[没不](?:有|带|见|看见|看到|发现|再|算)?(?:血|拉稀|拉肚子|软|稀|硬|干|臭|(?:寄生)?虫|黏液)/
/** "三坨屎，有一坨软塌塌" */
const ONE_OF = /^有一[坨条]/
/** "终于拉了，三天没拉了都" */
const NOT_BEFORE = /没(?:有|能)?[拉尿便]/
/** What says no more than was found. */
const SHORT = /^(?:有点|一点|偏|很|挺|太|蛮|有些)*(?:偏?软|稀|硬|干|带?血|黄|深|少|多)(?:了|的|便)*$/
/** A look at the litter: `side` tells what was spoken of. How it was stands in the words for it or beside them. */
export function excretionIn(side: '便' | '尿', name: string, amounts: string[], remarks: string[]): Excretion {
  // "布丁1次，年糕没有，小黑0", "年糕💩❌"
  if (/^(?:0|零)[次坨条泡团]?$/.test(amounts.join('')) || /^没(?:有|见到?)?$|❌/.test(name))
    return {
      urinevolume: side === '尿' ? '没有尿' : '',
      pupu: side === '便' ? '没有便' : '',
      notes: remarks.join('，'),
    }
  // "比昨天硬一点了，正常了"
  const isWell = remarks.some(each => /^(?:又|也|都|恢复|已经)*正常了?$/.test(each))
  const find = (said: string) => {
    const text = said
      .replace(new RegExp(DENIED, 'g'), '')
      .replace(/味道?[^，,]{0,3}[大重]/g, '')
      .replace(isWell ? /^比.*/ : '', '')
    return side === '便' ? gravest(stools, stoolsIn(`便${text}`)) : gravest(urines, urinesIn(`尿${text}`))
  }
  const much = [...new Set(amounts)].join('')
  // "软便好多了，成型了"
  const isFormed = remarks.some(each => /(?<!不)成[形型条]/.test(each))
  const known = find(isFormed ? much : much + name)
  // "两天没拉屎，刚才总算出来一条"
  const telling = known
    ? -1
    : remarks.findIndex(
        each =>
          !NOT_BEFORE.test(each) &&
          !(much && each.startsWith('没')) &&
          // "便便一直软软的，今天终于成形了"
          !(isFormed && each.startsWith('一直')) &&
          find(each),
      )
  const told = known ?? find(remarks[telling] ?? '') ?? '正常'
  // "拉稀，软软的不成形" was no water.
  const closer =
    told === '水样腹泻' && !/水/.test(name) ? remarks.map(find).find(each => each && soft.has(each)) : undefined
  const found = closer ?? told
  // "今天没怎么尿"
  const isHardly = side === '尿' && /[没不]怎么/.test(much)
  const both = /厕所|两便|大小便|铲/.test(name) ? '正常' : ''
  // "偏软" and "正常" say no more than what was found.
  const notes = remarks.filter(
    (each, index) => !(index === telling && SHORT.test(each)) && !/^(?:很|都|挺|还|算|也)*正常$/.test(each),
  )
  return {
    urinevolume: side === '尿' ? (isHardly ? '偏少' : found) : both,
    pupu: side === '便' ? found : both,
    // "两坨都是年糕的"
    notes: [
      DENIED.test(name) || /[坨条]$|颜色/.test(name) ? name : '',
      [...new Set(amounts)].join('，'),
      ONE_OF.test(name) && much ? name : '',
      ...notes,
    ]
      .filter(Boolean)
      .join('，'),
  }
}

/*
 * Rewrites a correction so that only what holds is left, for the rules that read pets and days
 * afterwards. The replacements run one after another, each on the last one's result, and a text
 * without a correction passes unchanged.
 */
import { anyNameOf, type Named } from '../../../sentence/pets'
import { ENDS } from './ends'

const DAY = '(?:今天|昨天|前天|大前天|今早|今晚|昨晚|(?:上?个?(?:周|星期|礼拜))[一二三四五六日天]|\\d{1,2}号)'

/** What was told first and then put right, as it was; and what is left out as it's said once more. */
export function amended(text: string, pets: readonly Named[]) {
  const one = anyNameOf(pets)
  // It captures once, which the numbers in `$3$2` rely on: "不是布丁打的疫苗，是年糕打的" has 布丁, 打的疫苗 and 年糕 as
  // its groups and becomes "年糕打的疫苗".
  const which = `(${one}|${DAY})`
  return (
    text
      // "不是布丁打的疫苗，是年糕打的", "布丁不是今天洗的澡，是昨天"
      .replace(
        new RegExp(
          `(?<!是)不是${which}([^，,。；;\\s]{1,6}?的[^，,。；;\\s]{0,3})[，,\\s]*(?:而|应该|其实)*是${which}(?:[^，,。；;\\s]{1,4}的)?${ENDS}`,
          'i',
        ),
        '$3$2',
      )
      // "刚才说小黑吃了50克，其实是布丁吃的"
      .replace(
        new RegExp(
          `我?(?:刚才?|刚刚|之前|前面)(?:说|记)(?:的是?)?(?:${one})([^，,。；;]{2,12})[，,\\s]*其实(?:应该)?是(${one})(?:[^，,。；;\\s]{1,4}的)?${ENDS}`,
          'i',
        ),
        '$2$1',
      )
      // "前天布丁打的疫苗，今天才轮到年糕"
      .replace(
        new RegExp(
          `(?<=([洗剪刷梳打滴])的[^，,。；;\\s]{0,4}[，,\\s]+[^，,。；;\\s]{0,4}?)才?轮到(${one})${ENDS}`,
          'gi',
        ),
        '也给$2$1了',
      )
      // "最后洗的是小黑"
      .replace(new RegExp(`([洗剪刷梳打滴])的是(${one})${ENDS}`, 'gi'), '$2$1了')
      // "年糕没拉，昨天也没有"
      .replace(
        new RegExp(`(没(?:有)?([拉尿吃喝洗刷喂铲滴])[^，,。；;\\s]{0,3}[，,\\s]+${DAY}也)没有?${ENDS}`, 'g'),
        '$1没$2',
      )
      // "上星期一直没记，小黑周三洗过澡"
      .replace(
        /(?<=上个?(?:周|星期|礼拜)(?![一二三四五六日天](?!直))[^。；;]*(?:没[记写]|忘)[^。；;]*[^上这本])(?:周|星期|礼拜)(?=[一二三四五六日天])/g,
        '上周',
      )
  )
}

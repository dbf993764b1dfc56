/*
 * Finds what a pet is called, from the parts marked as names and from patterns over the whole
 * text. A stated renaming or formal name ends the search at once. Otherwise the marked parts are
 * filtered, ranked by the words before them and mended at their edges, and the first that isn't
 * empty wins. The patterns in GIVEN come last, and may not overrule somebody saying that there is
 * no name yet.
 */
import type { Part } from '../../parts'
import { isKnown } from './breed'

/** "新增雪球" */
const COMMAND = /^(?:添加|新增|登记|注册|录入)(?:一?[个只下])?(?:新?宠物|猫咪?|狗狗?)?|^宠物$/
/** "小狗咖啡" */
const KIND = /^(?:新[猫狗]|小猫咪?|猫咪|小狗狗?|狗狗|狗子|小兔子?)(?=[^咪狗].)/
/** "先叫他橘子" */
const CHOSEN = /(?:就叫|(?:新来的|这只)[^，,。]{0,4}叫|[取起]名[叫是]?|名字[叫是]?)$/
/** "还没起名字" */
const NAMELESS = /[没未](?:想好?|[起取])(?:什么|好)?名|名字?还?(?:待定|没|未定)|没名字?|无名/

/** "土豆入住", "花生来报到", also where only "花生来报" was marked */
const ARRIVES = /(?<=..)来?(?:入住|报到?|驾到|入伙|登场|上线)$/
/** "此猫[名曰]墨墨" */
const NAMED = /^[曰唤为作](?=..)/
/** "叫[年年]有余" */
const TWICE = /叫(([^，,。\s它他她])\2)$/
/** "叫汤圆白颜色的" */
const COLOUR = /(?<=.)[白黑灰黄橘蓝花]$/

const BROUGHT = '[接带抱领捡]'
/** "前天[接糖糖]回家", "昨天接了[小七回来]" */
const HOME = /^接了?(?=.{2})|(?<=..)回[来家]$/g
/** "刚把[小七带]回家", "[带元宝]回家" */
const HALF_HOME = new RegExp(`(?<=..)${BROUGHT}$|^${BROUGHT}了?(?=.{2})`)
/**
 * Lazy, so that it stops at the verb behind it: "把糖糖接回家" gives 糖糖. Pronouns and words for the
 * animal are excluded, so "把她带回家" yields no name.
 */
const NAME = '[^，,。\\s的个只条猫狗我它他她]{2,3}?'
/** "把她的咪咪给我养", "给灰灰建个档案", "把糖糖接回家" */
const GIVEN = [
  /(?:猫|狗)([^，,。\s的猫狗]{2,3}?)(?:以后|就)+[跟归]着?我/,
  /(?:[他她家]的|[他她]家|老猫|老狗)([^，,。\s的猫狗]{2,3}?)(?:以后)?(?:(?:留|托付|送)?给|归|跟)我/,
  /[他她]家的?([a-z]{2,})(?=[^，,。]{0,3}给我)/i,
  // "新成员奶盖~金渐层小姑娘"
  /新成员[：:\s]*([^，,。！!~～\s是叫的个只猫狗]{2,3})(?=[，,。！!~～\s])/,
  // "芝麻以后跟我过"
  /(?:^|[，,。\s的])([^，,。\s的只我它他她猫狗]{2,3}?)(?:以后|今后|从此)(?:就|都|也)*(?:[跟归由]|住)(?:我|咱)/,
  // "饭团有猫癣", "毛豆胆子小"
  /^(?![我你它他她这那]|家里|全家|今天|昨天|小?[猫狗])([^，,。\s的只条个猫狗]{2,3}?)(?:有(?=[^，,。\s]{0,3}[病炎癣藓螨])|(?=胆子?[大小]))/,
  // "店里养的招财也加进来吧"
  /(?:^|[的，,。\s])([^，,。\s的我它他她猫狗兔能]{2,3})也(?:给我)?加(?:进来|进去|上)/,
  /给([^，,。\s我它他她猫狗]{2,3})(?:建|弄|开)个?[^，,。\s]{0,2}档案?/,
  new RegExp(`把(${NAME})(?:${BROUGHT}|送[来到过])`),
  // "接了豆花回家"
  new RegExp(`${BROUGHT}了?(?!一|两|俩|新|宝|孩子|妹妹|弟弟|小家伙|小东西)(${NAME})回[来家]`),
  // "大家都喊他警长"
  /[喊唤][他她它]([^，,。\s的个]{1,5}?)(?=[，,。\s]|$)/,
  // "拿铁刚从上海飞过来", "多多刚到家"
  /^(?!今天|昨天|前天|终于|宝[宝贝]|老[公婆妈爸]|妈妈|爸爸|朋友|家里)([^，,。\s的我它他她猫狗]{2,3}?)(?:今天|昨天)?刚刚?(?:从[^，,。\s]{1,8}来|到(?:我们?)?家)/,
  // "布偶猫甜甜", "新来的猫咪可可也是英短"
  /(?:[猫狗犬兔鼠]|猫咪|狗狗|公主|王子|宝贝)(?![猫狗])(([^，,。\s])\2)(?=[，,。\s跟和也是]|老了|今年|现在|已经|来[了啦]|$)/,
  // "巴西龟，绿绿", but not "布偶，妹妹"
  /(?:^|[，,。\s])(?!狗狗|猫猫|喵喵|宝宝|妹妹|弟弟|哥哥|姐姐|公公|刚刚|谢谢|哈哈|嘻嘻|嗯嗯)(([^，,。\s])\2)(?=[，,。\s]|$)/,
  // "狗叫妞", "就叫来宝吧"
  /(?<![爱会老乱不])叫(?![声得唤着做啥]|什么)([^，,。\s的个它他她]{1,4}?)吧?(?=[，,。\s]|$)/,
  // "来了一只叫团子的英短", but not "一只叫声很大的猫"
  /(?<=[只条]名?)叫(?![声得唤着做啥不了人]|什么|起来)([^，,。\s的个它他她]{1,5})(?=的)/,
  // "猫猫名字：梨"
  /名字?[：:]\s*([^，,。；;\s]{1,8})(?=[，,。；;\s]|$)/,
  /小名[是叫：:]*([^，,。；;\s]{1,5})(?=[，,。；;\s]|$)/,
  // "老六是只德文"
  /^(?!我|你|[它他她]|这|那|家里|全|都|也|不)([^，,。\s的]{1,4}?)是一?[只条个](?!好)/,
  // "柴犬，八公，三岁"
  /(?:^|[，,。\s])([^，,。\s公母是只老外]公)(?=[，,。\s]|$)/,
]

/** "以前叫咪咪，现在叫黛西", "我女儿非要叫橙子" */
const NOW_CALLED =
  /(?:现在|后来|非[要得]|改名?)(?:改名?|就)?叫做?(?:[他她它](?=..))?(?![声得唤着啥]|什么)([^，,。\s]{1,5}?)(?:了|吧)?(?=[，,。\s]|$)/

/** "大名：拿破仑，昵称：破破" */
const FORMAL = /大名(?!鼎鼎|待定|未定|暂)[是叫：:]*([^，,。；;\s没]{1,8}?)(?=[，,。；;\s]|小名|昵称|$)/

export interface Called {
  name: string
  /** The words that gave it, where nothing was marked. */
  given: string
}

/** What a pet is called. */
export function nameIn(text: string, parts: readonly Part[]): Called {
  const isChosen = ({ at }: Part) => CHOSEN.test(text.slice(0, at))
  // Where this was said matters, not just that it was: in "小奶狗，还没起名字" the words before it are
  // dropped, while a name told after it, or right behind 叫, stays.
  const nameless = NAMELESS.exec(text)
  // "小奶狗，还没起名字", but "名字没想好，就花花吧"
  const isNamed = (part: Part) =>
    !nameless || part.at >= nameless.index + nameless[0].length || text.slice(0, part.at).endsWith('叫')
  const called = parts.filter(
    part =>
      part.is === '名' &&
      // "带了一只蓝猫回来"
      !(/^[回到][来家]$/.test(part.said) && text[part.at - 1] !== '叫') &&
      !/添丁|新成员|^老[公婆爸妈]$|^(?:大概|应该|可能|差不多)$|^(?:哈[喽啰罗]|嗨|嘿|hi|hello|你好|大家好)$/i.test(
        part.said,
      ) &&
      isNamed(part),
  )
  // Mends a marked part whose bounds are slightly off: first it adds what was cut from the name,
  // then it strips what doesn't belong. The result may be empty, as for a bare "宠物".
  const nameOf = ({ said, at, end }: Part) => {
    const [before, after] = [text.slice(0, at), text.slice(end)]
    // "大名王富贵小名贵贵"
    const [more = ''] = /^[^，,。\s]{1,2}(?=小名)/.exec(after) ?? []
    // "叫咖啡不加[糖]"
    const [last = ''] = before.endsWith('叫')
      ? (/^[^，,。\s吧了的呢啊呀哦噢嗯嘛呗哟咯哈公母男女是猫狗大小白黑黄灰橘有在和]$/.exec(
          /^[^，,。\s]*/.exec(after)![0],
        ) ?? [])
      : []
    // "可可爱爱"
    const [twin = ''] = /^(.)\1$/.test(said) ? (/^(.)\1(?=[，,。\s]|$)/.exec(after) ?? []) : []
    // "柴犬，八公"
    const lord = said.length === 1 && /^公(?=[，,。\s]|$)/.test(after) ? '公' : ''
    // With 有余 marked after "叫年年", the doubled 年年 is put back in front, giving 年年有余.
    const [, first = ''] = TWICE.exec(before) ?? []
    // The order of stripping counts, since these patterns are tied to the start: "新增小狗咖啡" loses 新增
    // first, and only then does 小狗 stand where KIND can find it.
    const name = (first + said + twin + more + lord + last)
      .replace(before.endsWith('名') ? NAMED : '', '')
      .replace(/^[犬狗猫](?=[a-z])/i, '')
      .replace(COMMAND, '')
      .replace(KIND, '')
      // "小客人Lucky"
      .replace(/^[一-龥]{2,}(?=[a-z]{2,}的?$)|(?<=[a-z])的$/gi, '')
      .replace(HOME, '')
      .replace(ARRIVES, '')
      .replace(/^颜?色/.test(after) ? COLOUR : '', '')
    // A trailing verb goes only if the next words complete it: "小七带" before "回家" becomes 小七, and 托
    // goes before 付.
    return name.replace(/^[回来到]/.test(after) ? HALF_HOME : after.startsWith('付') ? /托$/ : '', '')
  }
  // "叫什么短…名字嘛，就叫老八"
  const [renamed, now = ''] = NOW_CALLED.exec(text) ?? []
  // Overrides every marked part: "以前叫咪咪，现在叫黛西" gives 黛西.
  if (renamed) return { name: now, given: renamed }
  const [formally, formal = ''] = FORMAL.exec(text) ?? []
  if (formally) return { name: formal, given: formally }
  // Words of choosing, such as 就叫, count more than a plain 叫, and that more than nothing. Equals
  // keep their order, as the sort is stable.
  const surest = (part: Part) => (isChosen(part) ? 2 : text[part.at - 1] === '叫' ? 1 : 0)
  const names = called.toSorted((a, b) => surest(b) - surest(a)).map(nameOf)
  // "把她家柯基留给我了" gives no name.
  const [given = '', about = ''] = GIVEN.map(way => way.exec(text)).find(found => found && !isKnown(found[1]!)) ?? []
  // "名字待定，先叫喵喵"
  const isLater = given.startsWith('叫') && text.lastIndexOf(given) > (nameless?.index ?? 0)
  // In "名字待定，先叫喵喵" the 叫 comes after the denial, so 喵喵 may still be used; without it the name
  // stays empty. `given` is returned whenever a pattern matched, even if a marked part supplied
  // the name.
  return { name: shortened(names.find(Boolean) ?? (nameless && !isLater ? '' : about)), given }
}

/** "先叫[他橘子]" */
const shortened = (name: string) => (name.length > 2 ? name.replace(/^(?:[他她它做]|作(?!业)|员(?=.))/, '') : name)

/*
 * Judges by the words around a deed whether it came to nothing: forgotten, refused, put off, given
 * up or spat out. A part's offsets cut the text in two; patterns ending in $ read what stands
 * right before it, those starting with ^ what follows. isUndone needs just one of its signs, many
 * of them bound to certain deeds, and asks the helpers above it where the neighbouring parts
 * matter, too. What still has to be done is answered separately by isDue. No pattern here has the
 * g flag, so none keeps a position between calls.
 */
import type { Part } from '../../parts'
import { clauseOf } from '../clauses'
import { kinds } from './kinds'
import { isAhead, isOnlyMeant } from './meant'

const DO = '[吃喝喂打滴洗剪刷驱开]'
/**
 * Each branch starts at the end of the part. The lookaheads spare what was done in part: "没吃完" and
 * "没吃几口" still tell of eating, and so does a text going on with "了一半".
 */
const notDone = new RegExp(
  `^(?!了[一半几两三])[^，,。\\s]{0,4}(?:先?[不没]${DO}(?!几|多少|完)|不给[^，,。]{0,6}${DO})|^[^，,。]{0,8}不给[^，,。]{0,6}${DO}|^(?:[从今昨]?天?(?:开始|起)?(?:可以|能)?)停了|^[^，,。\\s了]{0,4}不用(?:再)?${DO}|^[^，,。\\s了]{0,4}${DO}不(?:了|成|进)|^[^，,。\\s]{0,4}(?:忘(?:了|记)?[喂吃滴打给加放拌]|没出[来粮]|没(?:看|瞧)?见[^，,。\\s]{0,3}${DO}|没(?:抢|捞|分|轮)[到上着])|^[^，,。\\s]{0,4}一口(?:都|也)?没(?!少|剩)`,
)
/** "忘记给小黑吃药了" */
const FORGOTTEN = /忘(?:记|了)*(?:给|喂|吃|滴|打)[^，,。]{0,6}$/
/** "昨晚忘了给小黑滴眼药水，今天早晚都滴了" */
const AFTER_ALL = /^[^。；;]{0,3}(?:今[天早晚]|后来|刚才?)[^没不。；;]{0,8}[滴喂吃打补]了/
/** "所以我晚上就没给年糕加粮", "今天不给年糕刷牙了" */
const WITHOUT = /[没不](?:再|有)?[给带][^，,。]{0,5}[加喂放倒开去]?$/
/** "今天开始不用给布丁吃药了" */
const NEEDLESS = /(?:不用|不必|不需要)(?:再|给|喂|吃|滴|打)[^，,。]{0,6}$|(?:省得|免得|用不着)[^，,。]{0,6}$/
/** "医生让回家刷牙" */
const ADVISED = /(?:医生|大夫)[^。；;]*(?:让|叫|建议|要求|嘱咐)[^，,。；;]{0,6}$/
/** "小黑因为要去抽血，所以空着肚子" */
const AHEAD = /(?:因为|明天|待会儿?|等下|等会儿?)[^，,。；;]{0,3}要去?(?:做|医院)?$/
/** "该给布丁洗澡了", "水该换了": it still has to be done. */
const DUE = /(?<!应)(?:该|需要|得(?=给))(?:给[^，,。；;\s]{1,6})?(?:[打洗换剪梳刷铲滴喂做]的)?$/
/** "驱虫药昨天就该给小黑滴的", but "该喂的都喂了" */
const WAS_DUE =
  /^[^，,。；;\s]{0,5}(?<!应)该(?:给[^，,。；;\s]{1,6})?[洗换剪梳刷铲打滴喂驱倒做去](?![^，,。；;\s]*(?:了|[一两二三四\d][次颗片滴]))/
/**
 * A "了" or "过" inside the part's own words means that it's done, but one at their very end
 * doesn't: "该给布丁洗澡了" is still due.
 */
export const isDue = (text: string, part: Part) => {
  const { is, at, end, said } = part
  // The sign may stand before the part, within it or after it. In "水该换了" it follows "水", so the
  // text before wouldn't tell.
  return (
    is in kinds &&
    !/[了过](?!$)/.test(said) &&
    (DUE.test(text.slice(0, at)) ||
      AHEAD.test(text.slice(0, at)) ||
      isAhead(text, part) ||
      /该/.test(said) ||
      /^[都也]?该[洗换剪梳刷铲打滴喂驱倒]/.test(text.slice(end)) ||
      WAS_DUE.test(text.slice(end)))
  )
}
/** "把年糕的药改成隔天一次" */
const CHANGED = /^改[成为](?:隔|[一每两三]天)(?![^。；;]*[喂吃滴打][了过])/
/** "布丁的药医生说可以停了", "消炎药今天开始停掉" */
const STOPPED = /^[^，,。；;]{0,12}(?:可以|能|让|先|开始|就|给|都|已经)停(?:了|掉|$|[，,。；;])/
/** "开了新口味的罐头，三只没一个捧场的", "都不捧场" */
const SPURNED_BY_ALL =
  /^[^。；;]{0,10}(?:没(?:有?一[个只]|有?[人猫谁])(?:肯|愿意|爱|要)?(?:捧场|买账|赏脸|感兴趣|稀罕|吃|动|碰|搭?理)|(?:^|[，,\s])(?:[三仨四][只个]?|它们|猫|一个个)?[都全](?:不(?:买账|捧场|赏脸|感兴趣|稀罕|爱吃|肯吃|吃|碰|理)|嫌弃)|没一个(?:要|爱|肯))(?![^。；;]*[吃舔]了)/
/** "连零食都懒得过来拿", "罐头放了一晚上没人吃", "中午倒的粮晚上看一点没动" */
const IGNORED =
  /^[^，,。；;\s]{0,8}(?:[都也](?:懒得|不理|没兴趣|不感兴趣|不看|不敢)|没(?:人|猫|谁)(?:吃|动|碰|理)|[看见]?一[点口粒颗]都?没[动碰少])|^[^，,。；;]{0,10}(?:原封不动|还?是?满的$|还?是?满的[，,])/
/** "布丁的粮吃完了", "旧粮吃完了": nobody ate. */
const USED_UP = /^(?:都|也|又|快)*[吃喝用]?(?:完|没|光)了?(?=$|[，,。！\s])/

/** "叼走一块排骨，被我抢回来了", "罐头打开闻一下就走了", "换了个新罐头，她看都不看一眼", but not "闻了半天，最后还是吃了" */
const SPURNED =
  /^[^。；;剩吃舔]{0,12}?(?:闻[^，,。；;]{0,6}(?:走|跑|扭头|转身|[不没][吃动理要])|埋了?(?=$|[，,。；;\s])|看[也都][不没]看|不感兴趣|没兴趣|不(?:赏脸|买账|屑)|被我(?:抢|夺|拦|拿)[^，,。；;]{0,3}(?:来|住|走))(?![^。；;]*(?:才|又|再|最后|后来|还是)[^，,。；;没不]*[吃舔])/
/**
 * Whether food was turned down, by what follows it. "罐头打开闻一下就走了" matches up to "走", while a later
 * "最后还是吃了" prevents the match.
 */
function isSpurned(text: string, { at, end }: Part, parts: readonly Part[]) {
  const [told] = SPURNED.exec(text.slice(end)) ?? []
  // A set, so that a cat named twice counts once. With two different names, or a word for several
  // cats, it isn't clear who refused, and the food counts as eaten.
  const names = new Set(parts.flatMap(({ is, said }) => (is === '谁' ? said : [])))
  // Another food named within the matched words is the one refused. It relies on told, so it may
  // only be called after the check for undefined below.
  const isOther = ({ is, ...part }: Part) => is === '吃' && part.at > at && part.at < end + told!.length
  return (
    told !== undefined &&
    names.size < 2 &&
    ![...names].some(said => /[只仨俩们都]/.test(said)) &&
    !/[吃喝舔]了?[^，,。；;\s]{0,6}$/.test(text.slice(0, at)) &&
    !parts.some(isOther)
  )
}

/** "喂年糕甲状腺药他死活不张嘴，算了没喂成", "去打疫苗，体温高没打" */
const NOT_AT_LAST =
  /^(?:算了|过期了|[喂塞]了(?:半天|[好几两三]+[次回])|[^。；;又再后还了]){0,16}?没(?:能|有|敢)?[喂吃滴打塞用](?:成功?|进去|下去|上)?(?=$|[，,。；;！\s了])/
/**
 * Whether a treatment was tried and then dropped. In "药他死活不张嘴，算了没喂成" the words after "药" run up to
 * "没喂成". A "了" is crossed only within phrases like "算了" or "喂了半天", as elsewhere it would tell that
 * something was done.
 */
function isGivenUp(text: string, { is, at, end }: Part, parts: readonly Part[]) {
  const [tried] = ('药保虫苗'.includes(is) && NOT_AT_LAST.exec(text.slice(end))) || []
  if (!tried || /[喂吃滴打做]了[^，,。；;\s]{0,3}$/.test(text.slice(0, at))) return false
  // Success after the failed try wins: "没喂成，后来喂了" isn't given up.
  if (/[喂吃滴打塞补咽]过?了/.test(text.slice(end + tried.length))) return false
  // "去打疫苗，布丁发烧没打成": only she went.
  // So did she alone of whom "药粉拌猫条里小黑一口没吃" tells.
  const names = parts.filter(part => part.is === '谁')
  // Whether a name after the deed is just that of the patient. In "去打疫苗，布丁发烧没打成" it is, so 布丁
  // doesn't break the link between "疫苗" and "没打成". A name before the deed rules this out.
  const isHers =
    (/去打?[^，,。；;\s]{0,4}$/.test(text.slice(0, at)) ||
      (names.length === 1 && !/[只仨俩们都]/.test(names[0]!.said))) &&
    !names.some(part => part.at < at)
  // These make the failure belong to something else: another cat, a dose such as "一片", or a deed
  // of another kind.
  const isOther = (part: Part) =>
    (part.is === '谁' && !isHers) ||
    (part.is === '量' && /[滴片颗粒]$|ml|毫升/.test(part.said)) ||
    (part.is in kinds && part.is !== is)
  return !parts.some(part => part.at >= end && part.at < end + tried.length && isOther(part))
}
/** "疫苗本来今天打，医生让缓一周" */
const PUT_OFF = /^[^，,。；;\s]{0,3}(?:本来|原本|原定)[^。；;]*(?:[没不]|缓|推迟|延|改[到天期])/

/** "把肉吃了药给我留下了", "驱虫药吐出来了，下周再喂", but not "吐了，又喂了一片" */
const LEFT_LYING = /^[^。；;]*药[^，,。；;\s]{0,4}[留剩][下在着]/
/** "药还在碗底", "药片吐在地上", "把药挑出来，肉吃了" */
const NOT_TAKEN =
  /^[^，,。；;\s]{0,2}(?:[挑拣剔拱]了?出来|还?[在剩留躺掉][^，,。；;\s]{0,4}[碗盆盘地桌]|吐(?:在|到|了?一)?地)/
/**
 * "没", "不" and "后" may not stand before "吐", so "没吐" doesn't count as spat out.
 */
const SPAT = /^[^，,。；;\s后没不]{0,4}吐/
const PILL_LEFT =
  /[剩留]下?了?药(?=$|[，,。；;！\s])|(?:药片?|胶囊)(?:还?[在剩留躺][^，,。；;\s]{0,4}[碗盆盘地桌]|(?:给|又|全|都)*吐(?:在|到)?地)/
/**
 * A second dose makes up for the first. The verb needs a completing word after it: "又喂了一片" counts,
 * "下周再喂" doesn't.
 */
const AGAIN = /药没吐|捡起来[^，,。；;]*[喂吃塞]|(?:又|补|重新|第二次)[^，,。；;]*[喂吃塞咽灌吞补][了上下进回]/
/**
 * Medicine may be left lying or spat out somewhere, while for "虫" only spitting counts. A repeated
 * dose cancels either.
 */
const isOut = (is: string, after: string) =>
  ((is === '药' && (LEFT_LYING.test(after) || NOT_TAKEN.test(after) || PILL_LEFT.test(after))) ||
    (is === '虫' && SPAT.test(after))) &&
  !AGAIN.test(after)

/**
 * The optional beginning skips a second thing, so in "鱼油和赖氨酸今天都没给" the sign is found from "鱼油" as
 * well as from "赖氨酸". "都没吃完" is excepted, as some was taken.
 */
const BOTH_LEFT = /^(?:[和跟、][^，,。；;\s没]{1,8}?)?(?:[今昨]天|早上|晚上)?[都也]没[给喂吃滴](?!完|光|几|多)/

/** "我妈非要给布丁喂香灰水，我没让" */
const FORBIDDEN = /^[^，,。；;\s]{0,3}[，,\s]*我?(?:没让|没同意|没答应|给拦住了?)(?=$|[，,。；;！\s])/
/** "驱虫药吐在我拖鞋里，等于没喂" */
const IN_VAIN = /(?:等于|相当于|跟)(?:没|白)[喂吃滴]|白[喂滴]了/
/** "小黑涂的那个药，今天忘了涂" names it only. */
const TOPIC =
  /^[，,]\s*(?:今天|今晚|昨天|昨晚|前天)?(?:又|还|都|也)?(?:忘(?:了|记)*|没)[喂吃滴涂抹擦喷](?=$|[，,。；;！\s了])/
/**
 * Whether the part only names what the next clause says was missed. A finished deed or an hour in
 * its own clause makes it a record of its own, and so does a later "喂了".
 */
const isTopic = (text: string, { at, end }: Part, parts: readonly Part[]) => {
  const [from] = clauseOf(text, { at, end })
  return (
    TOPIC.test(text.slice(end)) &&
    // "昨天忘了喂，今天喂了"
    !/[喂吃滴涂抹擦喷补][了上]/.test(text.slice(end)) &&
    !/[了过完]/.test(text.slice(from, end)) &&
    !parts.some(({ is, ...hour }) => is === '时' && hour.at >= from && hour.at < end)
  )
}
/** Whether what a part names wasn't done after all, by the words around it. */
export function isUndone(text: string, part: Part, parts: readonly Part[]) {
  const { is, at, end, said } = part
  // Has to come first, as kinds is looked up by this key below.
  if (!(is in kinds)) return false
  // The part's own words are in neither piece. That's why a leading "让" or "叫" is put back before
  // ADVISED is tried: without it "医生" alone wouldn't match.
  const [before, after] = [text.slice(0, at), text.slice(end)]
  // An exception lifts only the sign it stands beside. For "昨晚忘了给小黑滴眼药水，今天早晚都滴了" AFTER_ALL cancels
  // FORGOTTEN, but any other sign that matches would still make it undone. Likewise "补了" spares
  // medicine from notDone alone.
  return (
    isGivenUp(text, part, parts) ||
    ('药保虫'.includes(is) && (isTopic(text, part, parts) || (IN_VAIN.test(after) && !AGAIN.test(after)))) ||
    (kinds[is] === 'cleaningcare' && /[还就只]差$/.test(before)) ||
    isOut(is, after) ||
    PUT_OFF.test(after) ||
    FORBIDDEN.test(after) ||
    isOnlyMeant(text, part) ||
    (FORGOTTEN.test(before) && !AFTER_ALL.test(after)) ||
    NEEDLESS.test(before) ||
    WITHOUT.test(before) ||
    // "今天没见布丁喝水"
    ('吃喝'.includes(is) && /没(?:看|瞧)?见[^，,。；;\s]{0,4}$|没有?一[个只][^，,。；;\s]{0,3}$/.test(before)) ||
    // "让勤刷牙"
    (kinds[is] === 'cleaningcare' && /^(?:让|叫|建议|嘱咐)/.test(said)) ||
    (is !== '药' &&
      ADVISED.test(before + (/^[让叫]/.exec(said)?.[0] ?? '')) &&
      !/^[^，,。；;]{0,2}(?:[了过完]|[，,\s]?结果)/.test(after)) ||
    // "疫苗今天先不打了" is still to come.
    // But "昨晚忘了喂，今早补了半片" was done after all.
    // Nor was "只吃零食不吃正餐" nothing.
    ('吃喝保药虫苗'.includes(is) &&
      notDone.test(after) &&
      !/[只光就]吃$/.test(before) &&
      !(is === '药' && /补(?:了|喂|上|吃)/.test(after))) ||
    (is === '吃' && (before.endsWith('的') || part.said.startsWith('旧')) && USED_UP.test(after)) ||
    (is === '吃' && (isSpurned(text, part, parts) || SPURNED_BY_ALL.test(after))) ||
    ('药保'.includes(is) && (STOPPED.test(after) || CHANGED.test(after) || /[停断]了$/.test(before))) ||
    ('吃喝玩'.includes(is) && IGNORED.test(after)) ||
    // "早饭和午饭布丁没吃"
    (is === '吃' && /^[和跟、][早午中晚][饭餐][^，,。；;\s]{0,6}没[吃喂动碰](?!完|光)/.test(after)) ||
    // "羽毛棒晃了两下，没猫理我"
    (is === '玩' && /没(?:一只|有)?[猫人谁]*(?:搭?理|看)我/.test(after)) ||
    // "鱼油和赖氨酸今天都没给"
    ('药保虫'.includes(is) && BOTH_LEFT.test(after)) ||
    // "早上碗里粮没少"
    (is === '吃' && /^(?:一点)?(?:都|也)?没(?:怎么)?(?:少|减)/.test(after)) ||
    // "眼药水用完了"
    ('药保虫'.includes(is) &&
      /^(?:都|也|快)?(?:用[完没光]了|吃完了?(?:[^，,。]*(?:再[开买]|没了)|[，,\s]?(?:医生说)?可以停))/.test(after))
  )
}

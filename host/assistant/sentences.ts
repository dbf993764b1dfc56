import type { sentences } from '../../api/sentences'
import type { Context, Handlers } from '../core/context'
import { findItems, noteOnCupboard, pickItems } from '../mind/home/cupboard'
import { helpFor } from '../mind/people'
import { readNote } from '../mind/records/diary'
import type { ParsedRecord } from '../mind/records/diary/parsed'
import { askForRecords } from '../mind/records/diary/model'
import { readPet } from '../mind/records/pet'
import { readSearch } from '../mind/records/diary/search'
import { readStock } from '../mind/records/stock'
import { plainNumbers } from '../mind/sentence/numbers'
import type { Item } from '../mind/records/stock/item'
import { findPlace } from '../mind/supplies'
import { readPets } from '../pets'
import { recognise } from '../stock/recognise'
import { ledgerSentences } from './ledger'
import { countQuestion } from './questions'
import { askAbout, linesOf, quoted, warningFor, warnings } from './sayings'

/** As the user will see them: everything that was cared for on a day by itself. */
const countOf = (records: ParsedRecord[]) =>
  records.reduce(
    (sum, record) =>
      sum +
      (record.input_type === 'cleaningcare'
        ? Object.keys(record.cleaning_care_type_list).length
        : record.input_type === 'cleaningdisinf'
          ? Object.keys(record.cleaning_disinf_type_list).length
          : 1),
    0,
  )

const NO_PETS = '还没有宠物。在“我的”里点“我的宠物”，先添加一只吧。'
const nowhere = { itembigclass: '', itemclass: '' }
/** What a photo doesn't tell. */
const unsaid = {
  ...nowhere,
  stock_amount: 1,
  price: -1,
  gram_weight: -1,
  production_date: -1,
  overdue_date: -1,
  remind_date: -1,
}
/** "哪些罐头布丁不能吃", but not "猫粮还能吃几天" */
const EDIBLE = /(?:不能|可以|可不可以|能不能|能)(?:给.{1,4})?吃(?!几|多|到|完|[一两半\d])/

async function place(items: Item[], classTags: Record<string, string[]>, { model }: Context) {
  return Promise.all(
    items.map(async item => ({ ...item, ...((await findPlace(item.itemname, classTags, model)) ?? nowhere) })),
  )
}

export const sentenceHandlers: Handlers<typeof sentences> = {
  ...ledgerSentences,

  async '/voveruzore_cat/parse_text2input'({ user_input_text: text }, context) {
    const askcount = countQuestion(context, text)
    const pets = readPets(context)
    // Whoever is in danger themselves hears of that, and not of a diary.
    const help = helpFor(text, pets)?.says.replaceAll('**', '')
    if (!pets.length)
      return { edit_msg_list: [], resp_text: linesOf(help ?? warningFor(text, context), NO_PETS), askcount }
    const told = await readNote(text, pets, context)
    const first = help ?? warnings[told.urgency]
    const records = (context.model && (await askForRecords(text, pets, context, context.model))) || told.records
    const { undone, later, asked, besides, undated, unsure, guessed, open } = told
    const aside = [
      undone.length && `没有算进去，日记只记做过的：${quoted(undone)}。`,
      later.length && `${quoted(later)}还没发生。要我叫你，就在“我的”里点“提醒”加上。`,
      undated.length && `不知道是哪一天，没有算进去：${quoted(undated)}。`,
      besides.length && `日记里没有单独的地方记：${quoted(besides)}。可以写进当天别的记录的备注。`,
      asked.length && '像是在问我的，切换到“智能查询”就能查到。',
      askAbout(unsure),
    ]
    const resp_text = records.length
      ? linesOf(
          first,
          `帮你整理成${countOf(records)}条，核对一下就能存啦～`,
          guessed && `没说是谁，先记给${guessed.petname}。`,
          open && `没说是哪${open}只，点开每条选一下。`,
          ...aside,
        )
      : linesOf(first, ...aside) ||
        `${quoted([text])}我没看懂。可以这样说：${pets[0]!.petname}今天吃了鸡肉冻干，刷了次牙。`
    return { edit_msg_list: records, resp_text, alarm: first || undefined, askcount }
  },

  async '/voveruzore_cat/parse_text2regist'({ user_input_text: text }, context) {
    const { pet, doubtful } = await readPet(text, context.time.day(context.now), readPets(context))
    return { regist_msg: pet, resp_text: linesOf(warningFor(text, context), askAbout(doubtful)) || undefined }
  },

  '/voveruzore_cat/parse_text2search'({ user_input_text: text }, context) {
    const askcount = countQuestion(context, text)
    const pets = readPets(context)
    const warning = warningFor(text, context)
    if (!pets.length) return { req_params: [], resp_text: linesOf(warning, NO_PETS), askcount }
    const found = readSearch(text, pets, context)
    return {
      req_params: found?.requests ?? [],
      resp_text:
        linesOf(warning, found ? found.says : '没听出想查什么。可以这样问：昨天吃了什么，喝了什么？') || undefined,
      askcount,
    }
  },

  async '/voveruzore_cat/parse_text2storagema'({ user_input_text: said, image_url, class_tags }, context) {
    const text = plainNumbers(said)
    const askcount = countQuestion(context, text)
    const none = (response: string) => ({ process_result: { none: { response } }, resp_text: response, askcount })
    if (image_url) {
      const { items } = await recognise(await context.read(image_url), class_tags, context.model)
      const insert = items.map(item => ({ ...unsaid, ...item }))
      if (insert.length)
        return { process_result: { insert }, resp_text: '照片里看到了这些，核对一下就能入库。', askcount }
      return none(
        context.model
          ? '没有认出照片里的东西，换个角度再拍一张，或者用文字告诉我。'
          : '我只看得懂条形码。把它拍清楚，或者用文字告诉我，比如：10包鸡肉冻干，共880元。',
      )
    }
    const warning = warningFor(text, context)
    if (warning) return none(warning)
    if (/别算|不要?算|先别记|要退|退货|退掉|退了/.test(text))
      return none('好，先不算进去。要退的东西已经入过库，就在“囤货”里点开它来改。')
    const {
      items: read,
      asks,
      takes,
      counts,
      doubtful,
    } = await readStock(text, context.time.day(context.now), readPets(context))
    if (!read.length && !asks && takes) return none('我只会入库和查库存。用掉、扔掉的，在“囤货”里点开那样东西来改。')
    if (!read.length && EDIBLE.test(text)) return none('能不能吃，囤货里看不出来。切换到聊天问我。')
    if (!read.length && asks) {
      const picked = pickItems(text, context)
      const search = picked.items.map(({ item_id }) => item_id)
      return { process_result: { search }, resp_text: noteOnCupboard(picked), askcount }
    }
    // "清点了一下，罐头31": put in once more, those would count twice.
    const there = counts ? read.filter(({ itemname }) => findItems(itemname, context).length) : []
    const recount = there.length
      ? `${quoted(there.map(each => each.itemname))}囤货里已经有了，数量不对就点开来改。`
      : ''
    if (recount && there.length === read.length) {
      const search = there.flatMap(each => findItems(each.itemname, context).map(({ item_id }) => item_id))
      return { process_result: { search }, resp_text: recount, askcount }
    }
    const items = await place(
      read.filter(item => !there.includes(item)),
      class_tags,
      context,
    )
    if (!items.length)
      return none(asks ? '囤货里没有找到这样东西。' : '没听出是什么东西。可以这样说：10包鸡肉冻干，共880元。')
    const resp_text = ['核对一下，点开就能入库。', recount, askAbout(doubtful)].filter(Boolean).join('\n')
    return { process_result: { insert: items }, resp_text, askcount }
  },
}

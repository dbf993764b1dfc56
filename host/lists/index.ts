/*
 * Serves the app's catalogues of choices. `lists` is put together once, when the module loads,
 * from the tables beside it, and everything else derives from it: the version, a handler for each
 * list's address, the answer with several lists at once and the route that sends a single list. A
 * list added there gets its address and route by itself, but has to be named in `get_all_config`
 * to be sent with the others.
 */
import { createHash } from 'node:crypto'
import type { ListName, lists as contract, OptionLists } from '../../api/lists'
import type { Handlers } from '../core/context'
import type { Register } from '../core/plainPages'
import { breeds } from './breeds'
import { amounts, drinks, excretion, food, games, medicines, supplements } from './daily'
import { allergens, checks, illnesses, vaccines } from './health'

/** A catalogue as three lists side by side, one place for each thing in it. */
function columns(catalogue: Record<string, Record<string, string>>) {
  // A type is repeated for each thing in it, so the same index fits all three lists: a type A with
  // x and y and a type B with z give the types A, A, B and the names x, y, z.
  const rows = Object.entries(catalogue).flatMap(([type, things]) =>
    Object.entries(things).map(([name, effect]) => ({ type, name, effect })),
  )
  return {
    types: rows.map(row => row.type),
    names: rows.map(row => row.name),
    effects: rows.map(row => row.effect),
  }
}

/**
 * Supplements use the repeated types of these columns, whereas medicines and games list each type
 * once, from their keys.
 */
const supplement = columns(supplements)
const medicine = columns(medicines)
const game = columns(games)

/** Each list's file as the app reads and keeps it. */
export const lists: OptionLists = {
  pet_basic_list: { gender_list: ['弟弟', '妹妹', '保密'], sterilization_list: ['已绝育', '未绝育', '未知'] },
  breed_bigclass: { pinyin_catbreeds: breeds },
  allergy_bigclass: { cat_allergens: allergens },
  medicalhistory_bigclass: { diseases_names: illnesses },
  eat_bigclass: { data_list: food.classes, meat_list: food.flavours, amount_list: amounts, foodTypes: food.recipes },
  drink_bigclass: { data_list: drinks, amount_list: amounts },
  healthproducts_bigclass: {
    healthproducts_types: supplement.types,
    healthproducts_names: supplement.names,
    healthproducts_eff: supplement.effects,
    type_healthproducts_eff: supplements,
    use_amount_list: amounts,
    // Some readers keep the file whole and look for these.
    data_list: Object.keys(supplements),
    amount_list: amounts,
  },
  medication_list: {
    medications_types: Object.keys(medicines),
    medications_names: medicine.names,
    medications_eff: medicine.effects,
    type_medications_eff: medicines,
    use_amount_list: amounts,
    amount_list: amounts,
  },
  playplay_list: {
    playplay_types: Object.keys(games),
    playplay_names: game.names,
    playplay_eff: game.effects,
    cat_play_activities: games,
  },
  health_other_basic_list: {
    urinevolume_list: excretion.urine,
    pupu_list: excretion.stool,
    stateofmind_list: excretion.moods,
    quchong_list: ['内驱', '外驱', '内外同驱'],
  },
  vaccinum_datas: {
    main_vaccinum_namelist: vaccines.main,
    else_vaccinum_namelist: vaccines.others,
    vaccinum_list: [...vaccines.main, ...vaccines.others],
  },
  treatment_list: { all_check_types: Object.keys(checks), details_indicators: Object.values(checks) },
}

/**
 * Depends on the content alone, so it stays the same over restarts and changes with any edit to a
 * list, even of its order.
 */
const version = createHash('sha256').update(JSON.stringify(lists)).digest('hex').slice(0, 12)
/**
 * Shared by the addresses handed out and the route, which must agree. The addresses are relative
 * and leave out `/cdn/`.
 */
const folder = 'list_msg_files'

/**
 * The keys are built at run time, where the compiler can't follow them, hence the cast.
 */
export const listHandlers: Handlers<typeof contract> = {
  ...(Object.fromEntries(
    Object.keys(lists).map(name => [`/basic_main/list_msg/get_${name}`, () => ({ url: `${folder}/${name}` })]),
  ) as Record<`/basic_main/list_msg/get_${ListName}`, () => { url: string }>),
  '/basic_main/list_msg/get_list_msg_config_ver': () => ({ version }),
  '/basic_main/list_msg/cdn/get_all_config': () => ({
    eat_msg: lists.eat_bigclass,
    drink_msg: lists.drink_bigclass,
    healthproducts_msg: lists.healthproducts_bigclass,
    medication_msg: lists.medication_list,
    playplay_msg: lists.playplay_list,
    health_other_msg: lists.health_other_basic_list,
    vaccinum_msg: lists.vaccinum_datas,
    treatment_msg: lists.treatment_list,
  }),
}

export const listRoutes: Register = server => {
  server.get<{ Params: { name: string } }>(`/cdn/${folder}/:name`, (request, reply) => {
    const { name } = request.params
    // Asks for own keys only; otherwise a name such as `constructor` would be found on the
    // prototype.
    if (!Object.hasOwn(lists, name)) return reply.code(404).send({})
    // The app may keep its copy, but has to ask whether it still holds before using it again.
    return reply.header('cache-control', 'no-cache').send(lists[name as ListName])
  })
}

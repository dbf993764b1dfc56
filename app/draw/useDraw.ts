import { onScopeDispose, reactive } from 'vue'
import { failureText } from '../core/failure'
import { generateRequestId } from '../core/requests/globalData'
import type { GachaMode } from './drawStorage'
import {
  createCarouselTicker,
  GACHA_DRAW_CAROUSEL_MS,
  GACHA_DRAW_POP_MS,
  GACHA_DRAW_PREP_MS,
  getGiftIndexForItem,
  type Clock,
  type MachinePhase,
} from './machine'
import { createGachaRecipe, dropGachaRecipe, drawRandomItemsForPets, type Choice } from './recipe'
import type { Result } from './useResult'

const wantsCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Turns the machine: what it shows meanwhile, and what comes out. Left behind, it stands still. */
export function useDraw(clock: Clock, { show, forget }: Pick<Result, 'show' | 'forget'>) {
  const machine = reactive({
    drawing: false,
    machinePhase: 'idle' as MachinePhase,
    carouselName: '',
    winGiftIndex: 0,
    activeGiftIndex: -1,
    /** Why nothing came out. */
    hintText: '',
  })
  onScopeDispose(dropGachaRecipe)

  /** The capsules roll for a while, and on until there is an answer. A refusal ends it at once. */
  async function roll<T>({ foods }: Choice, answer: Promise<T>) {
    // Where less motion is wanted, one step leads to the result.
    if (wantsCalm()) {
      machine.machinePhase = 'drawing'
      return clock.still(answer)
    }
    await clock.wait(GACHA_DRAW_PREP_MS)
    machine.machinePhase = 'drawing'
    const rest = createCarouselTicker(clock, foods, ({ itemname }, index) => {
      machine.carouselName = itemname
      machine.activeGiftIndex = index
    })
    const rolled = clock.wait(GACHA_DRAW_CAROUSEL_MS).then(rest)
    try {
      return (await Promise.all([clock.still(answer), rolled]))[0]
    } finally {
      rest()
    }
  }

  async function draw(variant: GachaMode, choice: Choice) {
    if (machine.drawing) return
    forget()
    Object.assign(machine, { drawing: true, carouselName: '', activeGiftIndex: -1, hintText: '' })
    const { foods } = choice
    try {
      const answer = variant === 'vip' ? createGachaRecipe(choice) : Promise.resolve(drawRandomItemsForPets(choice))
      // It may fail before anybody waits for it.
      answer.catch(() => {})
      const results = await roll(choice, answer)
      if (!results.length) throw new Error(variant === 'vip' ? '未生成配餐方案' : '扭蛋失败，请重试')
      const won = results.flatMap(({ item_id }) => foods.find(item => String(item.item_id) === item_id) ?? [])[0]
      // Where nobody gets anything, the result says why, and no capsule falls.
      if (won) {
        machine.winGiftIndex = getGiftIndexForItem(won, foods.indexOf(won))
        machine.carouselName = won.itemname
        if (!wantsCalm()) {
          machine.machinePhase = 'pop'
          await clock.wait(GACHA_DRAW_POP_MS)
        }
      }
      const itemMap = Object.fromEntries(foods.map(item => [String(item.item_id), item]))
      show({ id: generateRequestId(), variant, results, drawResult: null, itemMap, savedKeys: [] })
    } catch (error) {
      machine.hintText = failureText(error, { failed: '配餐失败，请重试' })
    } finally {
      Object.assign(machine, { drawing: false, machinePhase: 'idle', activeGiftIndex: -1 })
    }
  }

  return { machine, draw }
}

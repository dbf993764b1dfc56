import type { draw } from '../api/draw'
import type { Handlers } from './core/context'
import type { Sent } from './core/sendings'
import { saveRecord } from './diary/records'
import { enter } from './diary/writing'
import { planDinner } from './mind/dinner'
import { ownPet, readPets } from './pets'

export const drawHandlers: Handlers<typeof draw> = {
  async '/voveruzore_cat/doc_recipe_creation'({ user_input_text, petid_list, sel_item_datas }, context) {
    const pets = [...new Set(petid_list)].map(petid => ownPet(context, petid))
    return { result: await planDinner(user_input_text.trim(), pets, sel_item_datas, readPets(context), context) }
  },

  '/daily_data/ndj_eat_insert'({ petid_msgdata, ...entry }, context) {
    const at = Math.floor(context.now / 1000)
    const feed = (petids: number[], { entry_id: entryId, revision }: Sent) =>
      enter(context, petids, 'eat', { entry_id: entryId, revision }, petid => {
        const { msgtext: content, pic_url_list } = petid_msgdata[petid]!
        const photos = pic_url_list.map(context.path)
        saveRecord(context.db, context.now, { petid, kind: 'eat', at, entryId, content, photos })
      })
    const all = Object.keys(petid_msgdata).map(Number)
    const alone = all.filter(petid => petid_msgdata[petid]!.entry_id)
    for (const petid of alone) feed([petid], { ...entry, entry_id: petid_msgdata[petid]!.entry_id })
    const together = all.filter(petid => !alone.includes(petid))
    return together.length ? feed(together, entry) : {}
  },
}

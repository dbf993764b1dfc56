import { watch } from 'vue'
import type { BasicContents } from '../record'

/** An amount, which only zor writes here, was of what stood there then: something else begins without one. */
export function dropAmountOfOthers(content: BasicContents['health']) {
  watch(
    () => [content.name, content.itemName] as const,
    ([name], [before, item]) => {
      // A product that is only now named is still the same.
      if (name !== before || item) Object.assign(content, { quantity: -1, unit: '' })
    },
  )
}

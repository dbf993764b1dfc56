import { computed, ref } from 'vue'
import { askToDelete } from '../../core/writing/questions'
import { useAction } from '../../core/useAction'
import { categoryStore } from './categories'

/** The categories as their owner is sorting them, and as they are while nobody does. */
export function useCategoryOrder() {
  /** Nothing while they aren't being sorted. */
  const order = ref<readonly string[]>()
  const changed = ref(false)
  const editing = computed(() => order.value !== undefined)
  const list = computed(() => {
    const place = (name: string) => order.value!.indexOf(name) >>> 0
    return editing.value ? [...categoryStore.list].sort((a, b) => place(a.name) - place(b.name)) : categoryStore.list
  })
  const names = () => list.value.map(({ name }) => name)

  function edit() {
    if (editing.value) return
    order.value = names()
    changed.value = false
  }
  const cancel = () => void (order.value = undefined)

  function move(from: number, to: number) {
    const moved = names()
    moved.splice(to, 0, ...moved.splice(from, 1))
    order.value = moved
    changed.value = true
  }

  const finish = useAction(
    async () => {
      try {
        if (changed.value) await categoryStore.order(names())
      } finally {
        cancel()
      }
    },
    { failed: '排序保存失败，已恢复' },
  )

  const remove = useAction(async (name: string) => {
    const question = { title: '删除类别', content: `确定删除“${name}”吗？` }
    if (!(await askToDelete(question))) return
    await categoryStore.remove(name)
    changed.value = true
  })

  return { list, editing, edit, cancel, move, finish, remove }
}

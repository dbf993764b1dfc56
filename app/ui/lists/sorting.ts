import { onScopeDispose, ref, type Ref } from 'vue'
import { dropClick, follow } from '../touch/follow'

/** A finger that moves further than this before the cell is lifted wants to scroll, in pixels. */
const STILL = 10
/** So close to its ends a scrolled area moves along, in pixels. */
const EDGE = 100

export interface SortingOptions {
  /** Its children are the cells: all equal, in rows without gaps. */
  grid: Ref<HTMLElement | null>
  columns: number
  /** What scrolls the grid. */
  area(): HTMLElement | null | undefined
  move(from: number, to: number): void
}

/**
 * Moves the cells of a grid with a finger or the mouse. `dragged` tells where the pointer holds which cell; its owner
 * draws it there.
 */
export function useSorting({ grid, columns, area, move }: SortingOptions) {
  const dragged = ref<{ index: number; x: number; y: number }>()
  let frame = 0
  let letGo = () => {}

  function drop() {
    cancelAnimationFrame(frame)
    dragged.value = undefined
  }

  /** The place under the pointer. Above or left of the grid it is the one where the cell is. */
  function placeAt(x: number, y: number, now: number) {
    const { left, top, width } = grid.value!.getBoundingClientRect()
    const cells = grid.value!.children
    if (x < left || y < top) return now
    const row = Math.floor((y - top) / (cells[0] as HTMLElement).offsetHeight)
    const column = Math.min(columns - 1, Math.floor(((x - left) / width) * columns))
    return Math.min(cells.length - 1, row * columns + column)
  }

  function scroll(y: number) {
    const box = area()?.getBoundingClientRect()
    if (!box) return
    const beyond = Math.max(0, y - box.bottom + EDGE) - Math.max(0, box.top + EDGE - y)
    area()!.scrollTop += beyond / 8
  }

  function drag() {
    const held = dragged.value
    if (!held) return
    scroll(held.y)
    const place = placeAt(held.x, held.y, held.index)
    if (place !== held.index) {
      move(held.index, place)
      held.index = place
    }
    frame = requestAnimationFrame(drag)
  }

  /** Lifts a cell once it was held for so long, in milliseconds. */
  function press(down: PointerEvent, index: number, hold: number, lifted?: () => void) {
    if (!down.isPrimary || down.button || dragged.value) return
    letGo()
    const timer = setTimeout(() => {
      lifted?.()
      dragged.value = { index, x: down.clientX, y: down.clientY }
      drag()
    }, hold)
    const stop = follow(
      down,
      ({ clientX: x, clientY: y }) => {
        if (dragged.value) Object.assign(dragged.value, { x, y })
        else if (Math.hypot(x - down.clientX, y - down.clientY) > STILL) letGo()
      },
      () => {
        if (dragged.value) dropClick()
        letGo()
      },
    )
    letGo = () => {
      clearTimeout(timer)
      stop()
      drop()
    }
  }
  onScopeDispose(() => letGo())

  /** While a cell is dragged, the finger doesn't scroll. */
  const holdStill = (event: TouchEvent) => dragged.value && event.preventDefault()

  return { dragged, press, holdStill }
}

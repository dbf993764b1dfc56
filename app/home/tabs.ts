import type { Component } from 'vue'
import { loadMeTab } from '../me/loadMeTab'

/** What the container tells a tab page when another tab is chosen. That the whole page is shown, it hears by itself. */
export interface TabPage {
  onPageShow?(): void
  onPageHide?(): void
  /** Somebody wants to see a day here. */
  refreshWithParams?(asked: { date?: string }): void
  /** The first tour speaks of the daily records. */
  prepareNewbieDailyRecordGuide?(): void
}

const icon = (name: string) => ({
  icon: `/static/images/tabbar/${name}.png`,
  iconActive: `/static/images/tabbar/${name}.purple.png`,
})

export const tabItems = [
  { name: 'home', text: '记录', ...icon('square.and.pencil.circle') },
  { name: 'record', text: '日志', ...icon('calendar.circle') },
  { name: 'doctorCat' },
  { name: 'inventory', text: '囤货', ...icon('shippingbox.circle') },
  { name: 'mine', text: '我的', ...icon('person.circle') },
]

/** The pages beside home, each loaded when it is first wanted. */
export const loadTab: Record<string, () => Promise<{ default: Component }>> = {
  record: () => import('../diary/log/LogTab.vue'),
  inventory: () => import('../stock/shelf/StockTab.vue'),
  mine: loadMeTab,
}

import { petStore } from '../../pets/petStore'
import { conversation, type Mode } from '../conversation'
import { exitChatDeleteMode } from '../deletion'
import { chat } from './chat'

/** What a mode of the conversation is. Each has a file or a folder of its own beside this one. */
export interface ModeRules {
  /** Its name on the switch, and its picture there. */
  label: string
  icon: string
  /** What could be said, for a conversation in which nothing was. */
  example?(): { says: string; example: string }
  /** Whether a picture can be sent beside a text, or alone. */
  picture?: 'beside text' | 'alone'
  /** Said of a picture beside a text, where it goes alone. */
  either?: string
  /** Answers are written bit by bit, in Markdown, and say when the question was sent. */
  written?: boolean
  /** Brings what was said before the first message. */
  loadEarlier?(): unknown
  /** Why nothing can be sent at the moment. */
  refusal?(): string | undefined
  /** Somebody turns to it, perhaps from itself. */
  enter?(): unknown
  /** Fulfilled when the answer is complete or has failed, with the failure told. */
  send(text: string, image?: string): Promise<unknown>
}

/** Its place is kept for a mode that doesn't answer yet. */
const later = (rules: Omit<ModeRules, 'send'>): ModeRules => ({
  ...rules,
  refusal: () => '这里还在准备中',
  send: async () => {},
})
const pet = () => petStore.current?.petname || '布丁'

/** In the order in which they are offered. */
export const modes: Record<Mode, ModeRules> = {
  text: chat,
  regist: later({
    label: '宠物注册',
    icon: 'pawprint',
    example: () => ({
      says: '可以像这样描述：',
      example: `${pet()}是一只布偶猫弟弟，已绝育，生日是6月1日，体重6.3kg，对牛肉过敏，喜欢鸡肉。`,
    }),
  }),
  consultation: later({ label: 'AI问诊', icon: 'square.and.pencil' }),
  parse: later({
    label: '智能录入',
    icon: 'square.and.pencil',
    example: () => ({ says: '可以像这样录入：', example: `${pet()}今天吃了鸡肉冻干，刷了次牙，还玩了会逗猫棒。` }),
  }),
  search: later({
    label: '智能查询',
    icon: 'magnifyingglass',
    example: () => ({ says: '可以像这样查询：', example: `${pet()}昨天吃了什么，喝了什么？` }),
  }),
  storage: later({
    label: '库存管理',
    icon: 'shippingbox',
    picture: 'alone',
    either: '智能库存请只发文字或只发图片',
    example: () => ({
      says: '可以像这样描述：',
      example: '10包Tabiro鸡肉冻干，共880元，2026年3月生产，保质期18个月，在过期前一个月提醒我。',
    }),
  }),
  ledger: later({
    label: '记账管理',
    icon: 'calculator',
    picture: 'alone',
    either: '智能记账请只发文字或只发图片',
    example: () => ({ says: '可以像这样记账：', example: 'Tabiro餐盒66，纯净水一箱30，山姆花了1000' }),
  }),
}

/** The mode that is on. */
export const currentMode = () => modes[conversation.currentInputMode]

export function handleModeChange(mode: Mode) {
  exitChatDeleteMode()
  // Only the free chat takes a picture along that was chosen elsewhere.
  if (mode !== 'text') conversation.pendingImagePath = ''
  conversation.currentInputMode = mode
  modes[mode].enter?.()
}

import type { Component } from 'vue'
import { conversation, type Mode } from '../conversation'
import { exitChatDeleteMode } from '../deletion'
import type { DoctorCatMessage } from '../messages'
import { chat } from './chat'
import { consultation } from './consultation'
import { ledger } from './ledger'
import { parse } from './parse'
import { regist } from './regist'
import { search } from './search'
import { storage } from './storage'

/** What a mode of the conversation is: a file of its own beside this one, which names all that is special about it. */
export interface ModeRules {
  /** Its name on the switch, and its picture there. */
  label: string
  icon: string
  /** What could be said about the pet one looks at, for a conversation in which nothing was. */
  example?(petName: string): { says: string; example: string } | undefined
  /** Whether a picture can be sent beside a text, or alone. */
  picture?: 'beside text' | 'alone'
  /** Said of a picture beside a text, where it goes alone. */
  either?: string
  /** Answers are written bit by bit, in Markdown, and say when the question was sent. */
  written?: boolean
  /** Brings what was said before the first message. */
  loadEarlier?(): unknown
  /** Nothing can be typed while it answers why; nor can a picture be sent for which it does. */
  refusal?(image?: string): string | undefined
  /** Somebody turns to it, perhaps from itself. */
  enter?(): unknown
  /** Whoever comes back looks at it again: others may have changed what it shows. */
  seen?(): unknown
  /** The page under the window is in front again, perhaps after one to which this mode led. */
  shown?(): unknown
  /**
   * Fulfilled when the answer is complete or has failed, with the failure told: `ask` and `askOnce` of the conversation
   * do all that. `again` is the message that didn't arrive, when it is sent once more.
   */
  send(text: string, image?: string, again?: DoctorCatMessage): Promise<unknown>

  /** Draws an answer, given as `message`, that holds more than words; `AnswerBubble` draws those. */
  Answer?: Component
  /** The head of the window. It emits `close`. */
  Head?: Component
  /** Stands above the first message and scrolls with it. */
  Above?: Component
  /** What may lie over the conversation. It is there while the mode is on, and shows itself when it is needed. */
  Panel?: Component
}

/** In the order in which they are offered. */
export const modes: Record<Mode, ModeRules> = {
  text: chat,
  regist,
  consultation,
  parse,
  search,
  storage,
  ledger,
}

/** The mode that is on. */
export const currentMode = () => modes[conversation.currentInputMode]

export function handleModeChange(mode: Mode) {
  if (mode !== conversation.currentInputMode) {
    exitChatDeleteMode()
    // Only the free chat takes a picture along that was chosen elsewhere.
    if (mode !== 'text') conversation.pendingImagePath = ''
    conversation.currentInputMode = mode
  }
  modes[mode].enter?.()
}

import type { OfficialColour, StampColour } from '../../api/expo'

/** The three stamps of a card, then the place of the last gift. */
export const STAMP_COLORS: readonly StampColour[] = ['蓝色', '绿色', '红色']
export const FINAL_GIFT_OFFICIAL_COLOR: OfficialColour = '黄色'
export const COLORS: readonly OfficialColour[] = [...STAMP_COLORS, FINAL_GIFT_OFFICIAL_COLOR]

export const COLOR_HEX: Record<string, string> = {
  蓝色: '#9BB3D5',
  绿色: '#C2C172',
  红色: '#BA2048',
  黄色: '#E8AC38',
}

/** Where each colour's stamp or gift stands in a card: a time from 0 on is a real one. */
export const isGiven = (time: unknown) => time !== undefined && time !== null && Number(time) >= 0

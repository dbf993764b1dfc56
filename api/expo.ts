import { z } from 'zod'
import { endpoint } from './endpoint'

/** Three colours stamp a visitor's card; yellow gives the last gift. */
export type StampColour = '蓝色' | '绿色' | '红色'
export type OfficialColour = StampColour | '黄色'

const VisitorCode = z.string().trim().min(1, '无法识别二维码').max(100)

/** The stamp card of a fair. The host knows who stands at which desk, and asks itself at every call. */
export const expo = {
  /** Makes the visitor's code, once: after that it refuses with 8100002. */
  '/ad/temp_ad/gen_qrcode': endpoint({}).writes<{}>(),
  '/ad/temp_ad/get_qrcode': endpoint({}).replies<{
    /** A picture of the code; empty while there is none. */
    qrcode_url: string
    /** When each colour was stamped, in milliseconds. */
    collect: Partial<Record<StampColour, number>>
    /** When the last gift was given, and when the first: -1 before. */
    collect_used_ts: number
    base_used_ts: number
    /** Where yellow stands, for whoever has all three stamps and not yet the last gift. */
    position: string
  }>(),
  /** Refuses with 8100004 who isn't staff. */
  '/ad/temp_ad/gf_get_color_count': endpoint({}).replies<{
    color: OfficialColour
    /** Visitors who got their first stamp here. */
    count: number
    position: string
  }>(),
  '/ad/temp_ad/gf_scan_qrcode': endpoint({ qrcode: VisitorCode }).writes<{ get_basic_gift: 0 | 1; msg: string }>(),
  '/ad/temp_ad/gf_scan_qrcode_finalgift': endpoint({ qrcode: VisitorCode }).writes<{
    get_final_gift: 0 | 1
    msg: string
  }>(),
  '/ad/temp_ad/get_final_gift_left': endpoint({}).replies<{ left_count: number }>(),
  '/ad/temp_ad/update_finalcolor_position': endpoint({ position: z.string().trim().max(64) }).writes<{}>(),
}

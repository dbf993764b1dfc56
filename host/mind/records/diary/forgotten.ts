import type { PetRow } from '../../../pets'
import { literally, petsIn } from '../../sentence/pets'
import { ENDS } from '../clauses'
import { isSmallTalk } from '../smallTalk'
import { ROBBED } from './mistaken/words'
import type { ParsedRecord } from './parsed'

/** Who only looks on is told of by nothing else. */
const IDLES = /^[^，,。；;\s]{0,2}(?:[躺趴坐蹲站]着|看热闹|围观|在?旁边看)/

/**
 * "年糕剩了一半": what a text tells of cats that stand neither in what is written down nor in what is `spoken` of besides.
 */
export function forgottenIn(
  heard: string,
  text: string,
  pets: PetRow[],
  records: readonly ParsedRecord[],
  spoken: string,
) {
  const pieceOf = (petname: string) => text.split(ENDS).find(piece => piece.includes(petname))
  const forgotten = petsIn(text, pets).filter(
    ({ petid, petname }) =>
      !records.some(record => record.petid === petid) &&
      !['除了', '差'].some(but => `${spoken}${text}`.includes(but + petname)) &&
      // "刷牙：小黑✅布丁❌"
      !new RegExp(`${literally(petname)}\\s*[❌❎✖✗×]`).test(heard) &&
      // "把小黑的尾巴当玩具", "布丁躺着看"
      !text.includes(`把${petname}的`) &&
      !(IDLES.test(text.slice(text.indexOf(petname) + petname.length)) && isSmallTalk(pieceOf(petname)!, pets)) &&
      // "小黑被布丁堵在门口" stands in a remark.
      !JSON.stringify(records).includes(`被${petname}`) &&
      !spoken.includes(petname) &&
      // "年糕抢了布丁半碗粮"
      !(
        ROBBED.test(text.slice(0, text.indexOf(petname))) &&
        !/^的?(?:$|[，,。；;\s])/.test(text.slice(text.indexOf(petname) + petname.length))
      ),
  )
  return forgotten.flatMap(({ petname }) => pieceOf(petname) ?? [])
}

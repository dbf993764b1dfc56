/** What stands around a question and says nothing of it: "我家猫吐了怎么办" is about "吐". */
const FRAMES =
  /请问|我家(?:的)?|猫咪|猫猫|(?:要|该|应该)?怎么办|怎么回事|咋回事|咋办|咋整|怎么了|咋了|什么情况|啥情况|是?正常吗|正常不|要紧吗|要不要紧|(?:要不)?要去医院吗|吃什么药|为什么|为啥|有事吗|有没有事|了?吗$/g
/** A text without names, points and what only asks. */
export function bare(text: string) {
  const plain = text
    .toLowerCase()
    .replace(/布丁|年糕|小黑|它+/g, '它')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
  return (
    plain
      .replace(FRAMES, '')
      .replace(/^[猫它]+|了$/g, '')
      .trim() || plain
  )
}

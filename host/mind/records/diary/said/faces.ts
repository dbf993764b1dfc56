/** What faces say in place of words, and what was done with it where a tick follows. */
const faces: [face: string, word: string, done: string, told: RegExp][] = [
  ['💩', '便便', '拉', /便|拉|屎|粑|臭臭/],
  ['🚽', '上厕所了', '', /厕所|拉|尿/],
  ['💦', '尿', '', /尿|嘘|水|汗/],
  ['💊', '药', '吃', /药/],
  ['🥫', '罐头', '吃', /罐/],
  ['🤮', '吐了', '', /吐/],
]
const TICK = '(?:[✅✔☑👌👍]\\uFE0F?)'

const CROSS = '(?:[❌✖❎✘✗]\\uFE0F?|×(?!\\s*\\d))'
const crossedOut = new RegExp(`([一-龥a-z]{1,4})${CROSS}`, 'giu')
/** "便便❌" is "没拉便便", and "小黑刷牙✅布丁❌" says that she didn't brush. */
const crossed = (text: string) =>
  text.replace(crossedOut, (_, said: string, at: number) => {
    if (/(?:便|屎|粑粑)$/.test(said)) return `没拉${said}，`
    if (/[药粮饭餐罐条]头?$|冻干$/.test(said)) return `没吃${said}，`
    const verb = text.slice(0, at).match(/[刷洗剪梳掏喂吃滴打驱称]/g) ?? ['有']
    return `${said}没${verb.at(-1)}，`
  })

/** "小黑💩💩" is "小黑便便两次", and "年糕💊✅" "年糕药吃了"; but "布丁拉了💩" says it already. */
export const faced = (text: string) =>
  faces.reduce(
    (all, [face, word, done, told]) =>
      all.replace(
        new RegExp(`([^，,。；;\\s]*?)((?:${face})+)(?:(${TICK})|(${CROSS}))?([^，,。；;\\s]*)`, 'gu'),
        (_, before: string, some: string, tick: string | undefined, cross: string | undefined, after: string) => {
          if (told.test(before + after)) return before + after
          if (cross) return `${before}${word.replace(/了$/, '')}没${done || '有'}，${after}`
          const many = [...some].length
          const times = many > 1 && '💩💦🚽🤮'.includes(face) ? `${many}次` : ''
          return (
            before +
            (after.startsWith('了') ? word.replace(/了$/, '') : word) +
            times +
            (tick && done ? `${done}了` : '') +
            (tick ? '，' : '') +
            after
          )
        },
      ),
    crossed(text),
  )

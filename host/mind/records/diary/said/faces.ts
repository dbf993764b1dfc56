/** What faces say in place of words, and what was done with it where a tick follows. */
const faces: [face: string, word: string, done: string, told: RegExp][] = [
  ['💩', '便便', '拉', /便|拉|屎|粑|臭臭/],
  ['🚽', '上厕所了', '', /厕所|拉|尿/],
  ['💦', '尿', '', /尿|嘘|水|汗/],
  ['💊', '药', '吃', /药/],
  ['🥫', '罐头', '吃', /罐/],
  ['🤮', '吐了', '', /吐/],
]
/** "驱虫❌" */
const CROSS = /\s*(?:❌|❎|✘|✗|✖|🚫)\uFE0F?/gu
const TICK = '(?:[✅✔☑👌👍]\\uFE0F?)'

/** "小黑💩💩" is "小黑便便两次", and "年糕💊✅" "年糕药吃了"; but "布丁拉了💩" says it already. */
export const faced = (text: string) =>
  faces.reduce(
    (all, [face, word, done, told]) =>
      all.replace(
        new RegExp(`([^，,。；;\\s]*?)((?:${face})+)(${TICK})?([^，,。；;\\s]*)`, 'gu'),
        (_, before: string, some: string, tick: string | undefined, after: string) => {
          if (told.test(before + after)) return before + after
          const many = [...some].length
          const times = many > 1 && '💩💦🚽🤮'.includes(face) ? `${many}次` : ''
          return (
            before +
            (after.startsWith('了') ? word.replace(/了$/, '') : word) +
            times +
            (tick && done ? `${done}了` : '') +
            (tick && after ? '，' : '') +
            after
          )
        },
      ),
    text.replace(CROSS, (_, at: number) => (/[便粑尿屎]$/.test(text.slice(0, at)) ? '没有，' : '没做，')),
  )

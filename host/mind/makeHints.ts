import { renameSync, writeFileSync } from 'node:fs'
import { serialize } from 'node:v8'
import { gather } from './gather'
import { fingerprint, hintsFile, type AllHints } from './hints'
import { isHealth, partsIn, topicNamed, topics } from './topics/list'
import { bare } from './topics/words'

// Gathers what each topic sounds like, and what belongs to each category of the account book. `hints.ts` runs it whenever a
// line has changed.

/** What it is called says more surely what it is about than any way of asking. */
const NAMED = 3
/** What stands around any sign of illness, and tells nothing of which it is. */
const AROUND =
  '…是什么原因 …严重吗 …咋弄 有点… 刚发现… …能自己好吗 求助… 老是… …有没有大问题 …怎么治 …多久能好 …什么时候要去医院 …到什么程度要去医院 …怎么缓解 …是病吗 突然… 又… 今天… 昨晚… 好像…'.split(
    ' ',
  )

const named = topics.flatMap(topic =>
  topic.names.flatMap(name =>
    [...Array<string>(NAMED).fill(name), ...(isHealth(topic) ? AROUND.map(words => words.replace('…', name)) : [])].map(
      way => [topic, way] as const,
    ),
  ),
)
const asked = partsIn(new URL('topics/ways/', import.meta.url)).flatMap(({ part, kind }) => {
  const [name = '', ...ways] = part.trim().split('\n')
  if (!topicNamed(name)) throw new Error(`ways/${kind}.txt: there is no topic “${name}”`)
  return ways.filter(Boolean).map(way => [topicNamed(name), way] as const)
})
const examples = [...named, ...asked].map(([{ name }, way]) => [name, bare(way)] as const)

const goods = partsIn(new URL('records/money/', import.meta.url)).flatMap(({ part }) => {
  const [category = '', ...things] = part.trim().split('\n')
  return things.map(thing => [category, thing] as const)
})

console.log('Gathering what zor goes by …')
const of = fingerprint()
const hints: AllHints = { topics: gather(examples), goods: gather(goods) }
const draft = `${hintsFile}.${process.pid}`
writeFileSync(draft, serialize({ of, ...hints }))
renameSync(draft, hintsFile)

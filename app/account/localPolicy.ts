/*
 * Builds a policy's HTML from the bundled texts: the title, the dates, then each section's
 * numbered heading with its paragraphs.
 */
import type { PolicyType } from './policy'
import { POLICY_DATE, policyTexts } from './policyTexts'

/**
 * Index 0 gives 一 and index 9 gives 十; an eleventh section would have no numeral.
 */
const numbers = '一二三四五六七八九十'

/** The text that came with the app. */
export function getLocalPolicyHtml(type: PolicyType) {
  const { title, sections } = policyTexts[type]
  const lines = sections.flatMap(([heading, ...paragraphs], index) => [
    `<p class="main-title"><span class="title-number">${numbers[index]}、</span>${heading}</p>`,
    ...paragraphs.map(text => `<p>${text}</p>`),
  ])
  const date = `<p>更新日期：${POLICY_DATE}<br>生效日期：${POLICY_DATE}</p>`
  return `<div class="content-text"><p><strong>${title}</strong></p>${date}${lines.join('')}</div>`
}

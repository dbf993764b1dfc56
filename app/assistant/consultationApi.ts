import type { BodyOf, ReadPath } from '../../api'
import { write } from '../core/writing/keeper'
import { apiPost } from '../core/requests/client'
import { credential } from '../core/session/session'

async function ask<P extends ReadPath>(path: P, body: Omit<BodyOf<P>, 'userid'>) {
  if (!credential()) throw new Error('请先登录')
  return apiPost(path, body, { repeatable: true })
}

/** Both an empty token and -1 ask for the first page. */
const after = (last_token: string) => (last_token && last_token !== '-1' ? { last_token } : {})

/** The consultations of whoever is signed in, the newest first. */
export async function getConsultations(lastToken = '-1') {
  const reply = await ask('/voveruzore_cat/get_consultations', after(lastToken))
  return { convList: reply.conv_list, hasNext: reply.has_next === 1, lastToken: reply.last_token }
}

/** What was said in one, the newest first. */
export async function getConsultationHistory(convId: string | number, lastToken = '-1') {
  const body = { conv_id: String(convId), ...after(lastToken) }
  const reply = await ask('/voveruzore_cat/get_consultation_history', body)
  return { beforeContents: reply.before_contents, hasNext: reply.has_next === 1, lastToken: reply.last_token }
}

export const deleteConsultation = (convId: string | number) =>
  write('/voveruzore_cat/delete_consultation', { conv_id: String(convId) })

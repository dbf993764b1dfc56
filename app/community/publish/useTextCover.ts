import { onScopeDispose, ref } from 'vue'
import { useAction } from '../../core/useAction'
import { uploadPresignMedia } from '../../core/files/uploads'
import { dropFile } from '../../platform/files'
import { exportTextCoverImage, type TemplateId } from './textCover'

/** The cover made of the words that are being written. What is published is always made of the words as they are then. */
export function useTextCover(words: () => { title: string; text: string }, look: TemplateId = 'pink') {
  const templateId = ref(look)
  const path = ref('')
  let drawn = ''
  const wanted = () => JSON.stringify([words(), templateId.value])

  async function draw() {
    const { title, text } = words()
    if (!title) throw new Error('请先填写标题')
    const now = wanted()
    const cover = await exportTextCoverImage({ title, text, templateId: templateId.value })
    dropFile(path.value)
    path.value = cover
    drawn = now
  }
  const generate = useAction(draw, { failed: '生成失败' })

  async function select(id: TemplateId) {
    if (id === templateId.value || generate.busy) return
    templateId.value = id
    if (path.value) await generate()
  }

  async function send() {
    if (drawn !== wanted()) await draw()
    return uploadPresignMedia(path.value, { ppj: 'community' })
  }
  onScopeDispose(() => dropFile(path.value))
  return { templateId, path, generate, select, send }
}
export type TextCover = ReturnType<typeof useTextCover>

import { notInPhoneNumbers } from '../core/values/phoneNumbers'

const family = {
  picture: '/static/icons/family.create.png',
  maxlength: 20,
  placeholder: '请输入家庭名称',
}
const saving = { sending: '保存中...', sent: '保存成功', failed: '保存失败' }

/** Everything about a family that is answered with one line of text: the dialog, and what the user reads afterwards. */
export const questions = {
  create: {
    dialog: { ...family, title: '创建家庭', content: '给你的家庭起一个好记的名字', confirmText: '创建' },
    refusal: family.placeholder,
    sending: '创建中...',
    sent: '创建成功',
    failed: '创建失败',
  },
  familyName: {
    dialog: { ...family, title: '修改家庭名', content: '新的家庭名会同步展示给所有成员。', confirmText: '保存' },
    refusal: family.placeholder,
    ...saving,
  },
  nickname: {
    dialog: {
      ...family,
      title: '修改家庭昵称',
      content: '这个昵称只在当前家庭内展示。',
      placeholder: '请输入家庭昵称',
      confirmText: '保存',
    },
    refusal: '请输入家庭昵称',
    ...saving,
  },
  invite: {
    dialog: {
      picture: '/static/icons/family.invite.png',
      title: '邀请成员',
      content: '输入对方手机号，邀请加入你的家庭。',
      placeholder: '请输入手机号',
      keyboard: 'numeric' as const,
      maxlength: 11,
      drop: notInPhoneNumbers,
      confirmText: '发送邀请',
    },
    refusal: '请输入正确手机号',
    sending: '邀请中...',
    sent: '邀请已发送',
    failed: '邀请失败',
  },
}
export type Question = keyof typeof questions

export const isAnswer = (question: Question, text: string) =>
  question === 'invite' ? /^1\d{10}$/.test(text) : text !== ''

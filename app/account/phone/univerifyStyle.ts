/*
 * Describes the carrier's one-tap number view for two uses, signing in and binding a number. Both
 * go through viewTo, so they differ only in the verb, which ends up in the main button and the end
 * of the consent sentence, and in the label of the other button.
 */
import { phone, type CarrierView } from '../../platform/phone'
import { POLICY_URLS } from '../policy'

export const UNIVERIFY_AUTH_BACKGROUND_COLOR = '#ecdef3'
export const UNIVERIFY_STYLE_ICON_PLACEHOLDER = '/static/images/login/univerify-icon-bg-match.png'
export const UNIVERIFY_CHECKBOX_UNCHECKED_IMAGE = '/static/appimages/login/uncheckedImage.png'
export const UNIVERIFY_CHECKBOX_CHECKED_IMAGE = '/static/appimages/login/checkedImage.png'

const ink = '#000000'
const pale = 'rgba(0,0,0,0.5)'
/**
 * Spread into both buttons. The main one adds a disabled colour of its own.
 */
const button = { textColor: ink, color: '#d1bdde', pressed: '#e3d7ed', radius: 24 }

/** The carrier's view in the colours of the sign-in page. */
const viewTo = (deed: string, otherWay: string): CarrierView => ({
  fullScreen: false,
  background: UNIVERIFY_AUTH_BACKGROUND_COLOR,
  icon: { image: UNIVERIFY_STYLE_ICON_PLACEHOLDER, width: 60, height: 60 },
  number: { color: '#333333', size: 22 },
  slogan: { color: pale, size: 12 },
  button: { ...button, text: `本机号码一键${deed}`, disabled: '#c5b0d2' },
  otherButton: { ...button, text: otherWay },
  agreement: {
    ticked: phone.system === 'ios',
    boxSize: phone.system === 'android' ? 21 : 16,
    boxImages: { unticked: UNIVERIFY_CHECKBOX_UNCHECKED_IMAGE, ticked: UNIVERIFY_CHECKBOX_CHECKED_IMAGE },
    color: pale,
    size: 15,
    before: '我已阅读并同意',
    links: [
      { text: '《用户协议》', url: POLICY_URLS.terms },
      { text: '《隐私政策》', url: POLICY_URLS.privacy },
    ],
    after: `并使用本机号码${deed}`,
  },
})

/**
 * With 登录 the button reads 本机号码一键登录 and the consent ends in 并使用本机号码登录.
 */
export const buildLoginUniverifyStyle = () => viewTo('登录', '其他登录方式')
export const buildAppleBindUniverifyStyle = () => viewTo('绑定', '绑定其他手机号')

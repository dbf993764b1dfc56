export const PASSWORD_RULE = '密码必须包含字母和数字，长度8-30位'

/** Letters, digits and printable punctuation without the backslash; at least one letter and one digit. */
export const isPassword = (text: string) => /^(?=.*[A-Za-z])(?=.*\d)[!-[\]-~]{8,30}$/.test(text)

/** What a password can't hold, such as spaces. */
export const notInPasswords = /[^!-[\]-~]/g

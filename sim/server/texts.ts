import type { Call } from './server'

/** What the server tells the user, in the language of the request where it speaks it. */
const texts = {
  notLoggedIn: ['Please log in again.', '请重新登录。'],
  wrongPassword: ['The password is not right.', '密码错误。'],
  unknownAccount: ['There is no account with this name.', '账号不存在。'],
  wrongField: ['Something in the form is missing or wrong.', '参数错误。'],
}

export function say({ header }: Call, text: keyof typeof texts): string {
  const [english, chinese] = texts[text]
  return header['Accept-Language']?.startsWith('zh') ? chinese : english
}

import type { Refused } from '../faults'

/** The server's texts for users, in English and Chinese. The keys of refusals are their status codes. */
const texts = {
  16: ['The lamp is being set up. Please try again afterwards.', '设备正在配置中，请稍后再试。'],
  1001: ['Please log in again.', '请重新登录。'],
  1002: ['The password is not right.', '密码错误。'],
  1003: ['There is no account with this name.', '账号不存在。'],
  1004: ['The code is not right or too old.', '验证码错误或已失效。'],
  1005: ['Something is missing or wrong.', '参数错误。'],
  1013: ['The device is offline. It gets the change later.', '设备离线，上线后将自动同步。'],
  2009: ['You asked for a code too often. Please try again later.', '获取验证码过于频繁，请稍后再试。'],
  2015: ['Your account has a device of this kind already.', '该账号已绑定同类设备。'],
  2025: ['This device is no longer yours.', '设备已解绑。'],
  2030: ['There is an account with this name already.', '账号已存在。'],
  report: ['Your new sleep report is ready.', '您的睡眠报告已生成。'],
  week: ['Your new weekly sleep report is ready.', '您的睡眠周报已生成。'],
  month: ['Your new monthly sleep report is ready.', '您的睡眠月报已生成。'],
  friend: ['Somebody would like to be your friend.', '有人请求加您为好友。'],
  code: ['is your Velorenta code. It is good for 10 minutes.', '是您的 Velorenta 验证码，10 分钟内有效。'],
}

export type Text = keyof typeof texts

/** The text in Chinese or, for all other languages, in English. */
export function say(language: string | undefined, text: Text): string {
  const [english, chinese] = texts[text]
  return language?.startsWith('zh') ? chinese : english
}

/** The text of a refusal. For developers it also names a missing or wrong field. */
export function refusal(language: string | undefined, { status, message }: Refused): string {
  const text = status in texts ? say(language, status as Text) : ''
  if (status === 1005 && message) return `${text} (${message})`
  return message || text
}

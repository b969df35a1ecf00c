import type { Messages, Posts, Requests } from '../../src/platform/bridge/topics'
import { audio } from './audio'
import { files } from './files'
import type { Phone } from './phone'
import { settings } from './settings'
import { shell } from './shell'
import { web } from './web'

// biome-ignore lint/suspicious/noConfusingVoidType: whoever answers without data returns nothing
type Given<Reply> = undefined extends Reply ? void : Reply | Promise<Reply>

export type Answer<Table, T extends keyof Table> = Table[T] extends { send: infer Send; answer: infer Reply }
  ? (data: Send, phone: Phone) => Given<Reply>
  : (data: Table[T], phone: Phone) => void

/** Some topics of the phone; together they must be all that the page may ask. */
export type Some = { [T in keyof (Requests & Posts)]?: Answer<Requests & Posts, T> }
type All = Required<Some>

export const answers: All = { ...shell, ...settings, ...web, ...audio, ...files }

/** What the page says without waiting for an answer. */
export const hears: { [T in keyof Messages]: (data: Messages[T], phone: Phone) => void } = {
  'page/jumpToPage': ({ url }, phone) => phone.leave('help page', url),
  'other/openSystemSettingAboutPage': (_, phone) => phone.leave('app settings'),
  'push/removeAllLocal': (_, phone) => {
    phone.notices = []
  },
  'push/addLocal': (notice, phone) => phone.plan(notice),
  'data/log': (line, phone) => {
    phone.log.push(line)
  },
}

import { id, record } from '../../platform/read'
import { api } from '../../platform/server/client'
import { local } from '../../platform/storage/local'

const KEY = 'pageDescription'

/** Texts of the server, such as product names. They are stored on the phone. */
export const hasServerTexts = () => Boolean(local.get(KEY))

export async function refreshServerTexts() {
  const answer = await api.pageDescription()
  if (answer.ok) local.set(KEY, answer.data)
}

/** In the user's language. */
export function copyText(key: string) {
  const language = id(local.get('copyinfo_language')) ?? ''
  const read = record({ copyinfo: record({ [language]: record({ [key]: id }) }) })
  return read(local.get(KEY))?.copyinfo[language][key]
}

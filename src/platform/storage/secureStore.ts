import { phone } from '../bridge/phone'

/** Milliseconds. Phone apps without a secure store never answer. */
const TIMEOUT = 2000

/** The phone's protected store. A value that can't be read counts as missing: the user types it again. */
export const secureStore = {
  async get(key: string): Promise<string> {
    const answer = await phone.askWithin(TIMEOUT, 'secure/get', { key })
    return answer.ok ? answer.data.value : ''
  },
  set: (key: string, value: string) => phone.askWithin(TIMEOUT, 'secure/set', { key, value }),
  /** Returns whether the value is gone. */
  remove: async (key: string) => (await phone.askWithin(TIMEOUT, 'secure/remove', { key })).ok,
}

import { phone } from '../bridge/phone'

/** A phone app without a secure store never answers. */
const PATIENCE = 2000

/** The phone's protected store. What it can't give back is simply not there: the user then types it again. */
export const secureStore = {
  async get(key: string): Promise<string> {
    const answer = await phone.askWithin(PATIENCE, 'secure/get', { key })
    return answer.ok ? answer.data.value : ''
  },
  set: (key: string, value: string) => phone.askWithin(PATIENCE, 'secure/set', { key, value }),
  /** Tells whether the value is gone. */
  remove: async (key: string) => (await phone.askWithin(PATIENCE, 'secure/remove', { key })).ok,
}

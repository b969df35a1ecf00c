import type { KeySetting } from '../lampSettings'
import { setting } from '../setting'
import type { WifiLamp } from './lamp'

/** The lamp itself keeps it. */
export const centreKeyOf = ({ link, ready, tell }: WifiLamp): KeySetting =>
  Object.assign(
    setting<number[]>(
      async () => {
        await ready()
        const answer = await link.ask('getCenterBtnConfig', {})
        return answer.ok ? [answer.data.mode] : undefined
      },
      async ([operationCode]) => {
        await ready()
        return tell('setCenterBtnConfig', { operationCode })
      },
    ),
    { choices: ['sleepaid_light_tips', 'Relax Light', 'sleepaid_relax'] },
  )

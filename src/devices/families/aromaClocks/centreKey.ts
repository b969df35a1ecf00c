import type { AromaClockApi, KeySwitches } from '../../../platform/kit/clockApi'
import type { BluetoothLink } from '../../links/overBluetooth'
import type { ClockLamp } from '../clockLamps/lamp'
import type { KeySetting } from '../lampSettings'
import { setting } from '../setting'
import { aromaKey, switchesFor } from '../shared/aromaKey'

const switches: (keyof KeySwitches)[] = ['musicSwitch', 'lightSwitch', 'fragranceSwitch']

/** The lamp itself keeps it. */
export const centreKeyOf = (link: BluetoothLink<AromaClockApi>, { ready, tell }: ClockLamp): KeySetting =>
  Object.assign(
    setting<number[]>(
      async () => {
        const answer = (await ready()) ? await link.ask('centerFuntionGet', {}) : undefined
        return answer?.ok ? [...switches.keys()].filter((place) => answer.data[switches[place]]) : undefined
      },
      (chosen) => tell('centre key', () => link.askNow('centerFuntionKeySet', switchesFor(chosen))),
    ),
    aromaKey,
  )

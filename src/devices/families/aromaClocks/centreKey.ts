import type { AromaClockApi, KeySwitches } from '../../../platform/kit/clockApi'
import type { BluetoothLink } from '../../links/overBluetooth'
import type { ClockLamp } from '../clockLamps/lamp'
import type { KeySetting } from '../lampSettings'
import { setting } from '../setting'

const switches: (keyof KeySwitches)[] = ['musicSwitch', 'lightSwitch', 'fragranceSwitch']

/** The lamp itself keeps it. */
export const centreKeyOf = (link: BluetoothLink<AromaClockApi>, { ready, tell }: ClockLamp): KeySetting =>
  Object.assign(
    setting<number[]>(
      async () => {
        const answer = (await ready()) ? await link.ask('centerFuntionGet', {}) : undefined
        return answer?.ok ? [...switches.keys()].filter((place) => answer.data[switches[place]]) : undefined
      },
      async (chosen) => {
        if (!(await ready())) return 'failed'
        const is = (place: number) => Number(chosen.includes(place))
        const keys: KeySwitches = { musicSwitch: is(0), lightSwitch: is(1), fragranceSwitch: is(2) }
        return tell(() => link.ask('centerFuntionKeySet', keys))
      },
    ),
    { several: true as const, choices: ['sa_center_set_option1', 'sa_center_set_option2', 'sa_center_set_option3'] },
  )

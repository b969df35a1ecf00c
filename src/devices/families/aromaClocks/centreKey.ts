/*
 * Translates between the lamp's three switches for its centre key and the list of places that the
 * setting works with. Loading waits for the lamp and gives `undefined` if it isn't ready or
 * doesn't answer properly.
 */
import type { AromaClockApi, KeySwitches } from '../../../platform/kit/clockApi'
import type { KeySetting } from '../../capabilities/lampSettings'
import { setting } from '../../capabilities/setting'
import type { BluetoothLink } from '../../links/overBluetooth'
import { aromaKey, switchesFor } from '../../protocols/aromaKey'
import type { ClockLamp } from '../../protocols/clockLamps/lamp'

/**
 * The place in this list is the number of the choice, so the order matters: with `musicSwitch` and
 * `fragranceSwitch` on, loading gives [0, 2].
 */
const switches: (keyof KeySwitches)[] = ['musicSwitch', 'lightSwitch', 'fragranceSwitch']

/** The setting is only stored in the lamp. */
export const centreKeyOf = (link: BluetoothLink<AromaClockApi>, { state, tell }: ClockLamp): KeySetting =>
  Object.assign(
    setting<number[]>(
      async () => {
        const answer = (await state.ready()) ? await link.ask('centerFuntionGet', {}) : undefined
        return answer?.ok ? [...switches.keys()].filter((place) => answer.data[switches[place]]) : undefined
      },
      (chosen) => tell('centre key', () => link.askNow('centerFuntionKeySet', switchesFor(chosen))),
    ),
    aromaKey,
  )

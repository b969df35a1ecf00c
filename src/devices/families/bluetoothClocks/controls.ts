/*
 * Adds clock and speaker settings to the controls that `clockNearby` provides for a clock with a
 * lamp. The remembered settings in `last` are the shared state: the getters answer from them
 * without asking the clock. Each connection refreshes three of them from the clock, and a write
 * changes them only once the clock has confirmed it.
 */
import { CLOCK_SETTING, clockNearby as readers } from '../../../platform/kit/clockApi'
import { kit } from '../../../platform/kit/kit'
import type { MakeControls } from '../../capabilities/controls'
import { orUnconfirmed } from '../../capabilities/outcome'
import { sleepMusicOf } from '../../music/deviceMusic'
import { lastTabOf, tabInUse } from '../../protocols/clockLamps/lamp'
import { clockNearby } from '../../protocols/clockLamps/nearby'
import { defaultSettings } from '../../protocols/clockLamps/settings'
import { sleepAidOf } from '../../protocols/clockLamps/sleepAid'
import { lastSettings } from '../../protocols/lastSettings'

declare module '../../kinds/deviceConfig' {
  interface Families {
    bluetoothClocks: OverBluetooth
  }
}

const LOUDEST = 21
/** Milliseconds that the clock takes to restart after a change of the PIN setting. */
const RESTART = 5000

/**
 * `syncPhoneTime` has no entry in `numbers`, so it is neither read from the clock nor written to
 * it here.
 */
const settings = { ...defaultSettings, bluetoothFunc: 1, bluetoothPin: 1, timeMode: 0, syncPhoneTime: 1 }

/** The clock's numbers for these settings, by the names under which the phone stores them. */
const numbers = {
  bluetoothFunc: CLOCK_SETTING.speaker,
  timeMode: CLOCK_SETTING.format,
  bluetoothPin: CLOCK_SETTING.pin,
}
type Name = keyof typeof numbers

/** The bedside clock on Bluetooth. */
const controls: MakeControls = (device) => {
  const last = lastSettings(device, 'td640b', settings)
  const { link, lamp, controls } = clockNearby(device, () => kit().td640bBleApi, readers, last)

  /** Another phone may have changed it. */
  async function read(name: Name) {
    const answer = await link.ask('getSystemConfigInfo', { operation: numbers[name] })
    if (answer.ok) last.remember({ [name]: answer.data.value })
  }
  link.whileConnected(() => {
    // The three questions aren't awaited. If one fails, its setting keeps the value remembered
    // before.
    for (const name of Object.keys(numbers) as Name[]) read(name)
    return () => {}
  })

  async function write(name: Name, on: boolean) {
    const value = Number(on)
    const outcome = await lamp.tell(name, () => link.askNow('setSystemConfigInfo', { operation: numbers[name], value }))
    if (outcome === 'done') last.remember({ [name]: value })
    return outcome
  }

  return {
    ...controls,
    lastTab: lastTabOf(lamp),
    get opensAt() {
      return tabInUse(lamp)
    },
    sleepAid: sleepAidOf(lamp, { loudest: LOUDEST, albums: sleepMusicOf(device.deviceType) }),
    clock: {
      fromPhone: true,
      get state() {
        return { shows24: last.settings.timeMode === 1, followsNetwork: last.settings.syncPhoneTime === 1 }
      },
      async set({ shows24, followsNetwork }) {
        // This choice is only remembered. A call with `followsNetwork` alone therefore returns
        // 'done' without a message to the clock.
        if (followsNetwork !== undefined) last.remember({ syncPhoneTime: Number(followsNetwork) })
        return shows24 === undefined ? 'done' : write('timeMode', shows24)
      },
    },
    speaker: {
      get state() {
        return { on: last.settings.bluetoothFunc === 1, asksPin: last.settings.bluetoothPin === 1 }
      },
      async set({ on, asksPin }) {
        // One call changes one setting: if `on` is given, `asksPin` isn't looked at.
        if (on !== undefined) return orUnconfirmed(await write('bluetoothFunc', on))
        const outcome = await write('bluetoothPin', asksPin === true)
        // Only an accepted change makes the clock restart, so after any other outcome the link is
        // left as it is.
        if (outcome === 'done') link.restart(RESTART)
        return orUnconfirmed(outcome)
      },
    },
  }
}

export default controls

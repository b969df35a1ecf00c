/*
 * Puts together the controls of one bedside clock from the shared helpers for clock lamps, a
 * connection over the device server and the settings remembered for this device. Commands leave
 * through `link`. What the clock pushes arrives through the work mode listener in `lamp.state`,
 * from which `system.current()` takes the newer time settings. The getters look these values up at
 * each access, so a caller that wants the present state has to read them again rather than keep a
 * copy.
 */
import { locale } from '../../../i18n'
import { type ClockTcpApi, clockTcp } from '../../../platform/kit/clockApi'
import { pushListener } from '../../../platform/kit/tcpApi'
import { api } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { MusicAlbum } from '../../../platform/server/records'
import type { MakeControls } from '../../capabilities/controls'
import { orUnconfirmed } from '../../capabilities/outcome'
import { byInternet } from '../../firmware/byInternet'
import { interConnectMatch } from '../../kinds/registry'
import { overDeviceServer } from '../../links/overDeviceServer'
import { alarmsOf } from '../../protocols/clockLamps/alarms'
import { clockLamp, lastTabOf, tabInUse } from '../../protocols/clockLamps/lamp'
import { lightOf } from '../../protocols/clockLamps/light'
import { defaultSettings } from '../../protocols/clockLamps/settings'
import { sleepAidOf } from '../../protocols/clockLamps/sleepAid'
import { lastSettings } from '../../protocols/lastSettings'
import { serverDarkHours } from '../../protocols/serverDarkHours'
import { pairingOf } from '../../scene/pairing'
import { getSleepAidAndMonitorDevice } from '../../scene/roles'
import { serverAlarms, serverOutcome } from './alarms'
import { defaultConfig, systemOf } from './system'

/**
 * `OverDeviceServer` needs no import: an augmentation sees the names of the module that it
 * extends.
 */
declare module '../../kinds/deviceConfig' {
  interface Families {
    wifiClocks: OverDeviceServer<'TD650WTcpApi'>
  }
}

const LOUDEST = 16
/**
 * Spread after the light in each light command, so these zeros win over fields of the same name.
 */
const NO_COLOUR = { colorR: 0, colorG: 0, colorB: 0, colorW: 0, stopTime: 0 } as const

/**
 * The first list that arrives is kept as long as these controls exist, even an empty one. After a
 * failure nothing is kept, so the next call asks the server again.
 */
function albumsOf({ deviceType }: BoundDevice) {
  let known: MusicAlbum[] | undefined
  return async () => {
    const answer = known ? undefined : await api.getAlbumsPtoB({ deviceType })
    if (answer?.ok) known = answer.data.recordList
    return known
  }
}

/** Whether the monitor ends the sleep aid once the user sleeps. */
async function endsAsleep(device: BoundDevice) {
  const { deviceId, deviceType } = device
  const { sleepAid: aid, monitor } = getSleepAidAndMonitorDevice()
  // The answer holds only for the clock that is the sleep aid in use, next to a monitor of a
  // matching type. Any other clock is told no without loading a pairing.
  if (aid.deviceId !== deviceId || !interConnectMatch(monitor.deviceType, deviceType)) return false
  const pairing = pairingOf(device)
  // Where loading gives nothing, the pairing known so far decides. With neither, the comparison
  // with 1 fails and the answer is false.
  return ((await pairing.load()) ?? pairing.current)?.nightSleepFlag === 1
}

/** The bedside clock on Wi-Fi. */
const controls: MakeControls = (device) => {
  const link = overDeviceServer<ClockTcpApi>(device, clockTcp)
  const last = lastSettings(device, 'td650w', {
    ...defaultSettings,
    sleepAidMusicID: 31094,
    systemConfig: defaultConfig,
  })
  // `system` is declared one line further down and needs `lamp` itself. The callback bridges that
  // circle, but it must not run before `systemOf` has returned, or the access throws.
  const lamp = clockLamp(device, link, last, { volume: 2, previews: 5 }, () => system.read())
  const system = systemOf(link, last, lamp)

  // The listener is registered before `greet`, so that a push which follows the greeting already
  // finds it. The returned function needs the id of this very registration to take it back.
  link.whileConnected((client) => {
    const { deviceId, deviceType } = device
    const listener = pushListener(clockTcp.registerWorkModeCallback, device, lamp.state.onPush)
    const id = client.registerWorkModeCallback(listener, deviceType, deviceId)
    lamp.state.greet()
    link.ask('syncLang', { lang: locale() })
    return () => client.unregisterWorkModeCallback(id)
  })

  return {
    link,
    ready: lamp.state.ready,
    preview: lamp.state.preview,
    lastTab: lastTabOf(lamp),
    get opensAt() {
      return tabInUse(lamp)
    },
    light: lightOf(lamp, (light) => link.askNow('lightSwitchOpertaion', { ...light, ...NO_COLOUR })),
    sleepAid: Object.assign(sleepAidOf(lamp, { loudest: LOUDEST, albums: albumsOf(device) }), {
      // Added to the object itself: a spread into a new one would turn any getter of it into a
      // fixed value.
      endsAsleep: () => endsAsleep(device),
    }),
    alarms: alarmsOf(lamp, serverAlarms(device)),
    darkHours: serverDarkHours(device, serverOutcome),
    clock: {
      get state() {
        return { shows24: system.current().timeMode === 1, followsNetwork: system.current().syncTimeFlag === 1 }
      },
      // One field goes out per call, and `shows24` is looked at first: { shows24: true } becomes
      // timeMode 1, { followsNetwork: false } becomes syncTimeFlag 0. `system.set` fills in the
      // others from a fresh reading.
      set: ({ shows24, followsNetwork }) =>
        system.set(shows24 === undefined ? { syncTimeFlag: Number(followsNetwork) } : { timeMode: Number(shows24) }),
    },
    speaker: {
      // Unlike the time settings, these two come from the remembered configuration alone, which is
      // renewed by `system.read` and by a successful `system.set`.
      get state() {
        return { on: system.current().bleFlag === 1, asksPin: system.current().pinCodeFlag === 1 }
      },
      set: async ({ on, asksPin }) =>
        orUnconfirmed(await system.set(on === undefined ? { pinCodeFlag: Number(asksPin) } : { bleFlag: Number(on) })),
    },
    firmware: byInternet(link, device),
    forget: last.reset,
  }
}

export default controls

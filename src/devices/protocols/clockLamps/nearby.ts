/*
 * Joins one clock's controls on a single Bluetooth link: lamp, light, alarms and dark hours all go
 * through it. At each connection the push handler is registered first, then the phone's time goes
 * out if the settings ask for it, then the lamp's state is greeted. Alarms and dark hours are read
 * from the clock itself, and a read without an answer gives `undefined`.
 */
import { type ClockDarkHours, type ClockNearbyApi, modeIn } from '../../../platform/kit/clockApi'
import type { Readers } from '../../../platform/kit/operation'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { Hours } from '../../capabilities/lampSettings'
import { orUnconfirmed } from '../../capabilities/outcome'
import { setting } from '../../capabilities/setting'
import { BluetoothLink, withBase } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { tellTime } from '../lampNearby'
import type { LastSettings } from '../lastSettings'
import { logIn } from '../logIn'
import { alarmsOf } from './alarms'
import { clockLamp } from './lamp'
import { lightOf } from './light'
import type { ClockSettings } from './settings'

/** `syncPhoneTime` 1: the clock gets the phone's time at each connection. */
type Last = LastSettings<ClockSettings & { syncPhoneTime: number }>

/**
 * Only a flag of 1 counts as on; every other value reads as off.
 */
const readHours = (reported: ClockDarkHours): Hours => ({
  on: reported.sleepFlag === 1,
  start: { hour: reported.startHour, minute: reported.startMinute },
  end: { hour: reported.endHour, minute: reported.endMinute },
})

/** A clock on Bluetooth. It stores its alarms and settings itself. */
export function clockNearby<Api extends ClockNearbyApi>(
  device: BoundDevice,
  api: () => Api,
  readers: Readers<Api>,
  last: Last,
) {
  const link = new BluetoothLink<Api>(device, {
    api,
    readers,
    infoCall: 'getSystemInfo',
    matches: hasSerialNumber(device),
    logIn,
  })
  const clock = withBase<ClockNearbyApi, Api>(link)
  const lamp = clockLamp(device, clock, last, { volume: 3, previews: 3 })

  clock.whileConnected((api) => {
    // A push is only passed on as a sign of news, and only if `modeIn` finds a mode in it. The
    // function returned below puts an empty handler in its place.
    api.registerPostMsgHanlder((message) => {
      if (modeIn(api, device.deviceType, message)) lamp.state.onPush()
    })
    // Nothing waits for the answer, so a clock that doesn't confirm the time is still greeted.
    if (last.settings.syncPhoneTime) tellTime(api)
    lamp.state.greet()
    return () => api.registerPostMsgHanlder(() => {})
  })

  const alarms = alarmsOf(lamp, {
    inDevice: true,
    // `undefined` means unknown, while an answer without valid entries gives an empty list.
    async list() {
      const answer = await clock.ask('getClockConfig', { deviceType: device.deviceType, alarmId: 255 })
      return answer.ok ? answer.data.filter(({ isValid }) => isValid) : undefined
    },
    // The number in the name keeps alarms apart: number 2 is told as "alarm 2", number 3 as "alarm
    // 3".
    keep: (alarm) => lamp.tell(`alarm ${alarm.alarmId}`, () => clock.askNow('colockConfig', alarm)),
  })

  const darkHours = setting<Hours>(
    async () => {
      const answer = await clock.ask('getTimeDormantInfo', {})
      return answer.ok ? readHours(answer.data) : undefined
    },
    async ({ on, start, end }) => {
      // Times and flag go out together, so switching off repeats the times too: 22:30 to 7:00 is
      // sent as 22, 30, 7, 0 with flag 0.
      const hours = { startHour: start.hour, startMinute: start.minute, endHour: end.hour, endMinute: end.minute }
      const command = { sleepFlag: Number(on), ...hours }
      return orUnconfirmed(await lamp.tell('dark hours', () => clock.askNow('configureTimeDormantInfo', command)))
    },
  )

  // Without `lamp.tell`, because `lightOf` calls this from within its own `state.tell`.
  const light = lightOf(lamp, (command) => clock.askNow('ligthSwitchOpertaion', command))

  const { ready, preview } = lamp.state
  const controls = { link, ready, preview, light, alarms, darkHours, forget: last.reset }
  return { link, lamp, controls }
}

/*
 * Maps the operations that a phone calls over Bluetooth to methods of `BluetoothMonitor`, in one
 * family per kind of device. The pillow families build on each other by spreading, so a change in
 * `pillow` reaches the ones after it. Commands that call `needLogin` are refused until `logIn` has
 * succeeded on the current connection. These monitors are handled as having one side, so side 0 is
 * used throughout. `handOver` selects the nights for a transfer and applies the same login rule.
 */
import type {
  Battery,
  BatteryPushApi,
  ClipOnApi,
  MarkingPillowApi,
  PillowApi,
} from '../../../src/platform/kit/bluetoothMonitors'
import { Refused } from '../../faults'
import { firmwareInPieces, nearby, pillowFirmware } from '../bluetoothCommands'
import type { Family, PhoneEnd } from '../commands'
import type { BluetoothMonitor } from './bluetoothMonitor'

const IMPOSSIBLE = -1

function postNotify(pillow: BluetoothMonitor, { operationType }: { operationType: number }, by: PhoneEnd) {
  // This comes before the login check, so a phone can ask for the confirming button press without
  // having logged in.
  if (operationType === 240) return pillow.awaitButton()
  pillow.needLogin()
  // 0 starts the live data for the asking phone and 1 ends it. Other values do nothing after the
  // login check.
  if (operationType === 0) pillow.live[0].start(by)
  if (operationType === 1) pillow.live[0].end(by)
}

function collect(monitor: BluetoothMonitor, { status }: { status: number }) {
  monitor.needLogin()
  // 0 stops and any other value starts. Repeating a request has no effect, since both methods
  // first look whether the side is recording.
  if (status === 0) monitor.stopCollecting(0)
  else monitor.startCollecting(0)
}

/** Pillows, and the pad under the sheet. */
const pillow: Family<BluetoothMonitor, PillowApi> = {
  commands: {
    ...nearby,
    ...pillowFirmware,
    login: (pillow, { userId }) => pillow.logIn(userId),
    getBattery: ({ state, power }) => ({ status: power, battery: state.battery }),
    postNotify,
    setCollectStatus: collect,
    getCollectStatus({ terse, state: { sides } }) {
      const [{ collectingSince }] = sides
      // From milliseconds to whole seconds. A terse monitor sends no `status`, so there the
      // timestamp alone tells whether it records.
      const timestamp = Math.floor(collectingSince / 1000)
      return terse ? { timestamp } : { status: Number(collectingSince > 0), timestamp }
    },
  },
  registrations: { registRealtimeDataCallback: 'unregistRealtimeDataCallback' },
}

/** The stored nights that the server doesn't have yet. */
const unmarked = (pillow: BluetoothMonitor, from = 0, to?: number) =>
  pillow.stored(from, to).filter(({ summary }) => !pillow.state.marked.includes(summary.startTime))

/** Pillows that remember which nights the server has. */
const markingPillow: Family<BluetoothMonitor, MarkingPillowApi> = {
  commands: {
    ...nearby,
    ...pillow.commands,
    sleepDataSummaryAll(pillow, { starttime, endtime }) {
      pillow.needLogin()
      // `stored` gives the oldest night first, so this list begins with the newest. The filter in
      // `unmarked` has made a new array, and reversing it leaves the monitor's state alone.
      const nights = unmarked(pillow, starttime, endtime).reverse()
      return {
        summaryList: nights.map(({ summary: { startTime, recordCount } }) => ({ startTime, recordCount })),
      }
    },
    sleepDataMark(pillow, { starttime, endtime }) {
      pillow.needLogin()
      // Both ends of the range are included. Nights marked here stay in storage, but `unmarked`
      // skips them from now on.
      pillow.mark(starttime, endtime)
    },
  },
  registrations: {
    ...pillow.registrations,
    registCollectionStatusCallback: 'unRegistCollectionStatusCallback',
  },
}

const chargeTellingPillow: Family<BluetoothMonitor, BatteryPushApi> = {
  commands: markingPillow.commands,
  registrations: { ...markingPillow.registrations, registElectCallback: null },
}

/**
 * Limits for the recording hours in minutes, 3 to 16 hours. Both limits themselves are accepted.
 */
const SHORTEST = 180
const LONGEST = 960

const clipOn: Family<BluetoothMonitor, ClipOnApi> = {
  commands: {
    ...nearby,
    ...firmwareInPieces,
    // The same as `sendUpgradeSummary`, but with a fixed `msgType`. It stands after the spread, so
    // it replaces one that the caller sent.
    sendUpgradeInfo: (monitor, file, by) => firmwareInPieces.sendUpgradeSummary(monitor, { ...file, msgType: 82 }, by),
    setUserID: (monitor, { userId }) => monitor.logIn(userId),
    checkTime: () => {},
    getBattery: ({ state: { battery } }) => ({ battery }) as Battery,
    changeMonitorState: collect,
    setMonitorTime(monitor, { hour, minute, duration }) {
      // The check precedes `setHours`, so a refused duration leaves the old hours in force.
      if (duration < SHORTEST || duration > LONGEST) throw new Refused(IMPOSSIBLE)
      monitor.setHours({ hour, minute, duration })
    },
    getMonitorTime: () => {},
    getTemperatureAndHumidity: ({ state: { room } }) => room,
  },
  registrations: { registerPostMessage: null },
}

/**
 * The nights for a transfer. Only monitors that remember which nights the server has can transfer them while they
 * record the next one.
 */
function handOver(
  monitor: BluetoothMonitor,
  { startTime, endTime }: { startTime: number; endTime: number },
  newOnly: boolean,
) {
  monitor.needLogin()
  // This returns before the check for a running recording, which is why such monitors can transfer
  // meanwhile. The order differs too: newest first here, oldest first below.
  if (newOnly) return unmarked(monitor, startTime, endTime).reverse()
  // A monitor without marks has to be stopped before it hands over its nights.
  if (monitor.state.sides[0].collectingSince) throw new Refused(IMPOSSIBLE)
  return monitor.stored(startTime, endTime)
}

/** The families of monitors without Wi-Fi. `handOver` returns the nights for a transfer. */
export const bluetoothMonitors = { pillow, markingPillow, chargeTellingPillow, clipOn, handOver }

/*
 * Answers what an app asks of a monitor through the device server, and over Bluetooth for the
 * bedding module. Each command first works out which side is meant with `sideOf`, then reads that
 * side or passes the request to the monitor. Commands common to devices on the server come from
 * `onServer` and are extended here.
 */
import type { BeddingModuleApi } from '../../../src/platform/kit/bluetoothApi'
import type { MonitorTcpApi } from '../../../src/platform/kit/monitorTcpApi'
import { Refused } from '../../faults'
import { wifiSetup } from '../bluetoothCommands'
import type { Family, ServerOperation } from '../commands'
import { NOT_YOURS } from '../deviceServer'
import { onServer } from '../serverCommands'
import type { Monitor } from './monitor'

const NOT_COLLECTING = 11

function collectStatus({ state }: Monitor, num: number) {
  const { collectingSince } = state.sides[num]
  // The start is kept in milliseconds and sent in whole seconds. `num` tells the caller which side
  // was chosen, as it may not have named one.
  return { collectStatus: Number(collectingSince > 0), timestamp: Math.floor(collectingSince / 1000), num }
}

/** The side that has been recording longest. */
function longest({ state: { sides } }: Monitor) {
  // A side that isn't recording counts as infinitely late, so it can't win against one that is.
  // Starts of 0 and 5000 become infinity and 5000, which selects side 1. If no side records, the
  // first one is returned.
  const since = sides.map(({ collectingSince }) => collectingSince || Number.POSITIVE_INFINITY)
  return since.indexOf(Math.min(...since))
}

/** Monitors with one side ignore the requested side. */
const sideOf = ({ state }: Monitor, { serialNumber }: { serialNumber: number }) =>
  state.sides.length > 1 ? Number(serialNumber) : 0

/** The operations and push messages of a monitor over the device server. */
export const monitors: Family<Monitor, MonitorTcpApi, ServerOperation> = {
  commands: {
    ...onServer.commands,
    startRealData: (monitor, sent, by) => monitor.live[sideOf(monitor, sent)].start(by),
    stopRealData: (monitor, sent, by) => monitor.live[sideOf(monitor, sent)].end(by),
    // A request without `serialNumber` doesn't name a side and gets the one that has recorded
    // longest.
    getDeviceCollectStatus: (monitor, sent) =>
      collectStatus(
        monitor,
        'serialNumber' in sent ? sideOf(monitor, sent as { serialNumber: number }) : longest(monitor),
      ),
    stopCollect(monitor, sent) {
      const side = sideOf(monitor, sent)
      // Whether the side records is checked before whose side it is, so a stranger who asks for an
      // idle side gets `NOT_COLLECTING`.
      if (!monitor.state.sides[side].collectingSince) throw new Refused(NOT_COLLECTING)
      // The id in the request is converted because the comparison is strict and would fail for an
      // id sent as text.
      if (monitor.sleeperOn(side) !== Number(sent.userId)) throw new Refused(NOT_YOURS)
      monitor.stopCollecting(side)
    },
  },
  registrations: {
    ...onServer.registrations,
    registerRealDataCallback: 'unregisterRealDataCallback',
    registerHistoryUploadOverCallback: 'unregisterHistoryUploadOverCallback',
    registerDeviceStatusFlagCallback: 'unRegisterDeviceStatusFlagCallback',
  },
}

/** Over Bluetooth the bedding module can also be asked which sides have a sensor. */
export const beddingModule: Family<Monitor, BeddingModuleApi> = {
  commands: {
    ...wifiSetup.commands,
    // A side that doesn't exist answers 0, the same as a side without a sensor.
    querySensorState: ({ state }, { num }) => ({ connectState: Number(state.sides[num]?.sensor ?? false) }),
  },
  registrations: {},
}

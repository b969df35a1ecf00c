/*
 * Maps what phones ask of a monitor to its sides, live streams and firmware. Commands for one side
 * first resolve its index with `sideOf`, then act on the entry with that index in `live` or
 * `state.sides`. Refusals are thrown before anything is stopped or started.
 */
import type { MonitorTcpApi } from '../../src/platform/kit/monitorTcpApi'
import { Refused } from '../faults'
import type { Commands, Registrations, ServerOperation } from './commands'
import { type Connection, NOT_YOURS } from './deviceServer'
import type { Monitor } from './monitor'
import { BUSY } from './wifiDevice'

const NOT_COLLECTING = 11

/**
 * An idle side has `collectingSince` 0 and so answers with status 0 and timestamp 0. Otherwise
 * milliseconds are cut to whole seconds.
 */
function collectStatus({ state }: Monitor, num: number) {
  const { collectingSince } = state.sides[num]
  return { collectStatus: Number(collectingSince > 0), timestamp: Math.floor(collectingSince / 1000), num }
}

/** The side that has been recorded longest. */
function longest({ state: { sides } }: Monitor) {
  // Idle sides become infinite, so they can't win: 0 and 5000 pick side 1. If all are idle,
  // `indexOf` finds side 0.
  const since = sides.map(({ collectingSince }) => collectingSince || Number.POSITIVE_INFINITY)
  return since.indexOf(Math.min(...since))
}

/** One-sided monitors don't ask which side is meant. */
const sideOf = ({ state }: Monitor, { serialNumber }: { serialNumber: number }) =>
  state.sides.length > 1 ? Number(serialNumber) : 0

const commands: Commands<Monitor, Omit<MonitorTcpApi, ServerOperation>, Connection> = {
  startRealData: (monitor, sent, by) => monitor.live[sideOf(monitor, sent)].start(by),
  stopRealData: (monitor, sent, by) => monitor.live[sideOf(monitor, sent)].end(by),
  getDeviceCollectStatus: (monitor, sent) =>
    collectStatus(
      monitor,
      'serialNumber' in sent ? sideOf(monitor, sent as { serialNumber: number }) : longest(monitor),
    ),
  stopCollect(monitor, sent) {
    const side = sideOf(monitor, sent)
    if (!monitor.state.sides[side].collectingSince) throw new Refused(NOT_COLLECTING)
    // Only the user who holds this side may end its recording.
    if (monitor.server.holder(monitor, side) !== Number(sent.userId)) throw new Refused(NOT_YOURS)
    monitor.stopCollecting(side)
  },
  updateFireware(monitor, { hardVersion }) {
    // One running stream on either side is enough to block the update.
    if (monitor.live.some((stream) => stream.running())) throw new Refused(BUSY)
    // The version arrives as hundredths and keeps two decimals: 210 becomes "2.10".
    monitor.firmware.start((hardVersion / 100).toFixed(2))
  },
}

/**
 * Pairs each callback's registration with the name of the function that ends it.
 */
const registrations: Registrations<MonitorTcpApi> = {
  registerOnlineStatusCallback: 'unregisterOnlineStatusCallback',
  registerUpdateCallback: 'unregisterUpdateCallback',
  registerRealDataCallback: 'unregisterRealDataCallback',
  registerHistoryUploadOverCallback: 'unregisterHistoryUploadOverCallback',
  registerDeviceStatusFlagCallback: 'unRegisterDeviceStatusFlagCallback',
}

/** What phones can ask of a monitor over the device server, and what it tells. */
export const monitors = { commands, registrations }

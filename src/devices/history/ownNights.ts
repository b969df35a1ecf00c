import { listOf, number, time } from '../../platform/read'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import { timestamp } from '../../platform/time/clock'
import { SECONDS_PER_DAY, SECONDS_PER_HOUR } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { isMonitorDevice } from '../kinds/registry'

/** A time in which a monitor was the user's, in epoch seconds. `end` is missing as long as it is. */
interface Period {
  start: number
  end?: number
}

/** Seconds. The user may have lain down on a new monitor before adding it. */
const BEFORE_ADDING = SECONDS_PER_HOUR

type Named = Pick<BoundDevice, 'deviceId' | 'createTime'>

const prefix = () => `owner_changes_${useRoot().user.userId}_`

/**
 * A monitor still has the nights of its former user. So the phone remembers when it was this one's. The times are
 * stored in one list, each start followed by its end.
 */
function storedPeriods({ deviceId }: Named): Period[] {
  const stored = listOf(number)(local.get(prefix() + deviceId)) ?? []
  // A time in the future comes from a clock that was wrong then, so it doesn't count.
  const times = stored.filter((time) => time <= timestamp())
  return times.flatMap((start, place) => (place % 2 ? [] : { start, end: times[place + 1] }))
}
const keep = ({ deviceId }: Named, periods: Period[]) =>
  local.set(
    prefix() + deviceId,
    periods.flatMap(({ start, end }) => (end === undefined ? start : [start, end])),
  )

/** The period that lasts now. */
const openPeriod = (periods: Period[]) => periods.find(({ end }) => end === undefined)

const withStart = (periods: Period[], at: number): Period[] => [
  ...periods,
  { start: Math.max(at, ...periods.map(({ end = 0 }) => end)) },
]
/** Ends the open period. The others keep their end. */
const withEnd = (periods: Period[], at: number): Period[] =>
  periods.map(({ start, end = Math.max(at, start) }) => ({ start, end }))

/** The user has added a device, or has set up their own one again. */
export function noteArrival(device: BoundDevice) {
  const periods = storedPeriods(device)
  if (isMonitorDevice(device.deviceType) && !openPeriod(periods))
    keep(device, withStart(periods, timestamp() - BEFORE_ADDING))
}

/**
 * If another phone has added the device, only the server knows when. It tells the time in a zone that the phone doesn't
 * know, so it may be up to a day in the future. 0: unknown.
 */
function arrivalOnServer({ createTime = '' }: Named) {
  const at = Date.parse(createTime.replace(' ', 'T')) / 1000
  const now = timestamp()
  return at < now + SECONDS_PER_DAY ? Math.min(at, now) - BEFORE_ADDING : 0
}

function ownPeriods(device: Named) {
  const periods = storedPeriods(device)
  return openPeriod(periods) ? periods : withStart(periods, arrivalOnServer(device))
}

/** When the server has last listed the user's devices. A lost one may have got its new user at any time since. */
const listedKey = () => `devices_listed_${useRoot().user.userId}`
const lastListed = () => Math.min(time(local.get(listedKey())) ?? Number.POSITIVE_INFINITY, timestamp())

/** Ends the user's period. The phone may not have noted its start, if another phone has added the monitor. */
const lose = (monitor: Named, since = lastListed()) => keep(monitor, withEnd(ownPeriods(monitor), since))

/** The device has left the account: another user may have it now. */
export function noteDeparture(device: BoundDevice, since?: number) {
  if (isMonitorDevice(device.deviceType)) lose(device, since)
}

/**
 * The user's other phone may have added a monitor. Or it has removed one and added it again, while this phone was off:
 * so the monitor may have had another user meanwhile.
 */
function noteListed(monitor: BoundDevice) {
  const periods = storedPeriods(monitor)
  const open = openPeriod(periods)
  const arrival = arrivalOnServer(monitor)
  if (!open) return arrival && keep(monitor, withStart(periods, arrival))
  // The clocks of this phone and of the server may differ by their time zones.
  const isNew = arrival > lastListed() && arrival > open.start + SECONDS_PER_DAY
  if (isNew) keep(monitor, withStart(withEnd(periods, lastListed()), arrival))
}

/** The server has listed the user's devices. Those that are missing now may have left during a log-out. */
export function noteDevices(devices: BoundDevice[]) {
  const listed = new Set(devices.map(({ deviceId }) => deviceId))
  for (const deviceId of local.namesAfter(prefix())) {
    if (!listed.has(deviceId) && openPeriod(storedPeriods({ deviceId }))) lose({ deviceId })
  }
  for (const device of devices) if (isMonitorDevice(device.deviceType)) noteListed(device)
  local.set(listedKey(), timestamp())
}

/** The nights that the user has slept on a monitor. `since`: when the first one may have begun. */
export function ownNights(device: BoundDevice) {
  const periods = ownPeriods(device)
  return {
    since: periods[0].start,
    has: (time: number) => periods.some(({ start, end = Number.POSITIVE_INFINITY }) => start <= time && time < end),
  }
}

import { listOf, number, time } from '../../platform/read'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { local } from '../../platform/storage/local'
import { timestamp } from '../../platform/time/clock'
import { SECONDS_PER_DAY, SECONDS_PER_HOUR } from '../../platform/time/units'
import { useRoot } from '../../store/root'
import { isMonitorDevice } from '../kinds/registry'

/**
 * A monitor still has the nights of its former user. So the phone remembers when it came to this one, when another user
 * took it over, when it came back, and so on, in epoch seconds.
 */
const changes = listOf(number)

type Named = Pick<BoundDevice, 'deviceId' | 'createTime'>

const prefix = () => `owner_changes_${useRoot().user.userId}_`
/** A change in the future was dated by a clock that was wrong then, so it doesn't count. */
const seenChanges = ({ deviceId }: Named) =>
  (changes(local.get(prefix() + deviceId)) ?? []).filter((change) => change <= timestamp())
const keep = ({ deviceId }: Named, changes: number[]) => local.set(prefix() + deviceId, changes)
const isOwned = (changes: number[]) => changes.length % 2 === 1
const withChange = (changes: number[], at: number) => [...changes, Math.max(at, ...changes)]

/** The user has added a device, or has set up their own one again. */
export function noteArrival(device: BoundDevice) {
  const seen = seenChanges(device)
  // The user may have lain down on a new pillow before adding it.
  if (isMonitorDevice(device.deviceType) && !isOwned(seen))
    keep(device, withChange(seen, timestamp() - SECONDS_PER_HOUR))
}

/**
 * If another phone has added the device, only the server knows when. Its time zone may be far east of the phone: then a new
 * device seems to arrive within the next day.
 */
function arrivalOnServer({ createTime = '' }: Named) {
  const at = Date.parse(createTime.replace(' ', 'T')) / 1000
  const now = timestamp()
  return at < now + SECONDS_PER_DAY ? Math.min(at, now) - SECONDS_PER_HOUR : 0
}

function ownerChanges(device: Named) {
  const seen = seenChanges(device)
  return isOwned(seen) ? seen : withChange(seen, arrivalOnServer(device))
}

/** When the server has last listed the user's devices. A lost one may have got its new user at any time since. */
const listedKey = () => `devices_listed_${useRoot().user.userId}`
const lastListed = () => Math.min(time(local.get(listedKey())) ?? Number.POSITIVE_INFINITY, timestamp())

const lose = (monitor: Named, since = lastListed()) => keep(monitor, withChange(ownerChanges(monitor), since))

/** The device has left the account: another user may have it now. */
export function noteLoss(device: BoundDevice, since?: number) {
  if (isMonitorDevice(device.deviceType)) lose(device, since)
}

/** The user's other phone may have added a monitor, also one that this phone still knows from before. */
function noteListed(monitor: BoundDevice) {
  const seen = seenChanges(monitor)
  const arrival = arrivalOnServer(monitor)
  if (!isOwned(seen)) return arrival && keep(monitor, withChange(seen, arrival))
  // The clocks of this phone and of the server may differ by their time zones.
  const isNew = arrival > lastListed() && arrival > Math.max(...seen) + SECONDS_PER_DAY
  if (isNew) keep(monitor, withChange(withChange(seen, lastListed()), arrival))
}

/** The server has listed the user's devices. Those that are missing now may have left during a log-out. */
export function noteDevices(devices: BoundDevice[]) {
  const listed = new Set(devices.map(({ deviceId }) => deviceId))
  for (const deviceId of local.namesAfter(prefix())) {
    if (!listed.has(deviceId) && isOwned(seenChanges({ deviceId }))) lose({ deviceId })
  }
  for (const device of devices) if (isMonitorDevice(device.deviceType)) noteListed(device)
  local.set(listedKey(), timestamp())
}

/** The nights that the user has slept on a monitor. `since`: when the first one may have begun. */
export function ownNights(device: BoundDevice) {
  const changes = ownerChanges(device)
  return {
    since: changes[0],
    has: (startTime: number) => isOwned(changes.filter((change) => change <= startTime)),
  }
}

import { watch } from 'vue'
import { softwareVersion } from '../../platform/kit/bluetoothAnswers'
import type { BluetoothDeviceInfo } from '../../platform/kit/bluetoothApi'
import { done, type Result } from '../../platform/result'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import { Attempt } from '../attempt'
import { setBedCount } from '../bound/bedCount'
import type { DeviceLink } from '../links/deviceLink'
import { bindDevice } from './bind'
import type { NewDevice } from './newDevice'
import { type AddFailure, type BedPlaces, type Onboarding, onboardingOf } from './onboarding'
import { isOnline } from './online'
import { disconnect, setupLinkTo } from './setupLink'

/** Seconds in which the user presses the button. */
export const BUTTON_TIME = 60
/** Milliseconds. A bed with another user is normally online already. */
const BED_TIMEOUT = 5 * MS_PER_SECOND

/** The steps that the screen shows. */
export type Stage = 'connecting' | 'button' | 'adding'

/** What is left to do. `bound`: nothing. `wifi`: connect it to the Wi-Fi. `side`: only choose a side of the bed. */
export interface NextStep {
  device: BoundDevice
  next: 'bound' | 'wifi' | 'side'
  bed?: BedPlaces
}

/** The device's record for the server. */
function recordOf({ deviceName, deviceType, macAddr }: NewDevice, info: BluetoothDeviceInfo, hasAddress?: boolean) {
  const device: BoundDevice = {
    deviceId: info.deviceId,
    // The latex pillow advertises no serial number. It tells it once it is connected.
    deviceName: macAddr ? info.deviceName : deviceName,
    deviceType,
    deviceVersion: softwareVersion(info),
  }
  const address = macAddr ?? (hasAddress && info.deviceMac)
  return address ? { ...device, macAddr: address } : device
}

async function waitForButton(attempt: Attempt, link: DeviceLink, { awaitButton }: Onboarding): Promise<boolean> {
  if (!awaitButton) return true
  // An attempt of its own, which ends with the wait: `undo` removes all listeners of the pillow, also later ones.
  const waiting = new Attempt()
  attempt.onEnd(() => waiting.end())
  const pressed = new Promise<boolean>((resolve) => {
    const { waits, undo } = awaitButton(() => resolve(true))
    waiting.onEnd(undo)
    waits.then((isWaiting) => isWaiting || resolve(false))
  })
  const tooLate = waiting.wait(BUTTON_TIME * MS_PER_SECOND).then(() => false)
  const linkLost = new Promise<false>((resolve) => {
    waiting.onEnd(
      watch(
        () => link.state !== 'connected',
        () => resolve(false),
      ),
    )
  })
  const isPressed = await attempt.until(Promise.race([pressed, tooLate, linkLost]))
  waiting.end()
  return isPressed
}

/** A bed that already has a user is normally in the Wi-Fi. If it isn't online, it may have moved to another home. */
async function nextStepFor(attempt: Attempt, found: BoundDevice, bed: BedPlaces | undefined): Promise<NextStep> {
  if (bed) setBedCount(found.deviceId, bed.places)
  const device = bed?.bedType ? { ...found, bedType: bed.bedType } : found
  const isUsed = bed && bed.places > 1 && bed.taken.length > 0
  if (!isUsed || !(await attempt.until(isOnline(attempt, device, BED_TIMEOUT)))) return { device, next: 'wifi', bed }
  return { device: { ...device, wifiName: bed.wifiName }, next: 'side', bed }
}

/**
 * Adds a nearby device over Bluetooth. The connection ends with the attempt, unless the Wi-Fi set-up still needs it.
 */
export async function addNearbyDevice(
  attempt: Attempt,
  newDevice: NewDevice,
  tell: (stage: Stage) => void,
): Promise<Result<NextStep, AddFailure>> {
  const away = { ok: false, why: 'away' } as const
  let isNeeded = false
  attempt.onEnd(() => isNeeded || disconnect())
  tell('connecting')
  const onboarding = await attempt.until(onboardingOf(newDevice.deviceType))
  if (!onboarding.api) return away
  const setupLink = setupLinkTo(newDevice, onboarding.api, onboarding.infoCall)
  const isConnected = await attempt.until(setupLink.link.connect())
  if (!isConnected || !setupLink.info) return away
  const { info } = setupLink
  const device = recordOf(newDevice, info, onboarding.hasAddress)

  if (onboarding.setUp) {
    const bed = onboarding.readBedPlaces && (await attempt.until(onboarding.readBedPlaces(info)))
    if (bed && !bed.ok) return bed
    const step = await nextStepFor(attempt, device, bed?.data)
    isNeeded = step.next === 'wifi'
    return done(step)
  }

  if (onboarding.awaitButton) tell('button')
  if (!(await waitForButton(attempt, setupLink.link, onboarding))) return away
  tell('adding')
  if (onboarding.tellUser && !(await attempt.until(onboarding.tellUser(info)))) return away
  const answer = await attempt.until(bindDevice(device, attempt.isInTime))
  return answer.ok ? done({ device, next: 'bound' }) : { ...answer, why: 'refused' }
}

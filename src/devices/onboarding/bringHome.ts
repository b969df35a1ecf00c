import { watch } from 'vue'
import { softwareVersion } from '../../platform/kit/bluetoothAnswers'
import type { BluetoothDeviceInfo } from '../../platform/kit/bluetoothApi'
import { done, type Result } from '../../platform/result'
import { Attempt } from '../attempt'
import { setBedCount } from '../bound/bedCount'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceLink } from '../links/deviceLink'
import { bindDevice } from './bind'
import type { NewDevice } from './newDevice'
import { type BedPlaces, type Onboarding, onboardingOf } from './onboarding'
import { isOnline } from './online'
import { disconnect, setupLinkTo } from './setupLink'

const SECOND = 1000
/** Seconds in which the user presses the button. */
export const BUTTON_TIME = 60
/** Milliseconds. A bed that somebody else uses should be online. */
const BED_PATIENCE = 5 * SECOND

/** Where a new device is on its way. */
export type Stage = 'connecting' | 'button' | 'adding'

/**
 * `away`: it didn't answer, nobody pressed its button, or the server refused it without a word. `refused`: the server
 * didn't want it, for what it `said`.
 */
export type Hindrance = { why: 'away' } | { why: 'refused'; said?: string }

/**
 * What is still to be done: nothing, as it is `bound`; to bring it into the Wi-Fi; or only to choose a side of the bed.
 */
export interface Met {
  device: BoundDevice
  next: 'bound' | 'wifi' | 'side'
  bed?: BedPlaces
}

/** As the server is told of it. */
function recordOf({ deviceName, deviceType, macAddr }: NewDevice, info: BluetoothDeviceInfo, hasAddress?: boolean) {
  const device: BoundDevice = {
    deviceId: info.deviceId,
    deviceName: macAddr ? info.deviceName : deviceName,
    deviceType,
    deviceVersion: softwareVersion(info),
  }
  const address = macAddr ?? (hasAddress && info.deviceMac)
  return address ? { ...device, macAddr: address } : device
}

async function isPressed(attempt: Attempt, link: DeviceLink, { awaitButton }: Onboarding): Promise<boolean> {
  if (!awaitButton) return true
  // By the end of the whole attempt others may listen to the pillow.
  const waiting = new Attempt()
  attempt.onEnd(() => waiting.end())
  const pressed = new Promise<boolean>((resolve) => {
    const { waits, undo } = awaitButton(() => resolve(true))
    waiting.onEnd(undo)
    waits.then((does) => does || resolve(false))
  })
  const isOver = waiting.wait(BUTTON_TIME * SECOND).then(() => false)
  const isGone = new Promise<false>((resolve) => {
    waiting.onEnd(
      watch(
        () => link.state !== 'connected',
        () => resolve(false),
      ),
    )
  })
  const isMeant = await attempt.until(Promise.race([pressed, isOver, isGone]))
  waiting.end()
  return isMeant
}

/** A bed in which somebody sleeps already is in the Wi-Fi, unless they have moved. */
async function findPlace(attempt: Attempt, met: BoundDevice, bed: BedPlaces | undefined): Promise<Met> {
  if (bed) setBedCount(met.deviceId, bed.places)
  const device = bed?.bedType ? { ...met, bedType: bed.bedType } : met
  const isUsed = bed && bed.places > 1 && bed.taken.length > 0
  if (!isUsed || !(await attempt.until(isOnline(attempt, device, BED_PATIENCE)))) return { device, next: 'wifi', bed }
  return { device: { ...device, wifiName: bed.wifiName }, next: 'side', bed }
}

/** Leads a device that lies nearby to its user. Its link ends with the attempt, unless it is needed for the Wi-Fi. */
export async function bringHome(
  attempt: Attempt,
  newDevice: NewDevice,
  tell: (stage: Stage) => void,
): Promise<Result<Met, Hindrance>> {
  const away = { ok: false, why: 'away' } as const
  let isNeeded = false
  attempt.onEnd(() => isNeeded || disconnect())
  tell('connecting')
  const onboarding = await attempt.until(onboardingOf(newDevice.deviceType))
  // Whoever has just pressed a button knows that the device is near.
  const refused = (said?: string) =>
    said || onboarding.awaitButton ? ({ ok: false, why: 'refused', said } as const) : away
  if (!onboarding.api) return away
  const setupLink = setupLinkTo(newDevice, onboarding.api, onboarding.infoCall)
  const isMet = await attempt.until(setupLink.link.connect())
  if (!isMet || !setupLink.info) return away
  const { info } = setupLink
  const device = recordOf(newDevice, info, onboarding.hasAddress)

  if (onboarding.setUp) {
    const bed = onboarding.lookForSleepers && (await attempt.until(onboarding.lookForSleepers(info)))
    if (bed && !bed.ok) return refused(bed.said)
    const met = await findPlace(attempt, device, bed?.data)
    isNeeded = met.next === 'wifi'
    return done(met)
  }

  if (onboarding.awaitButton) tell('button')
  if (!(await isPressed(attempt, setupLink.link, onboarding))) return away
  tell('adding')
  if (onboarding.introduce && !(await attempt.until(onboarding.introduce(info)))) return away
  const answer = await attempt.until(bindDevice(device))
  return answer.ok ? done({ device, next: 'bound' }) : refused(answer.said)
}

import type { BoundDevice } from '../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../platform/time/units'
import type { Attempt } from '../attempt'
import type { DeviceKindCode } from '../kinds/codes'
import { bindDevice } from './bind'
import { onboardingOf } from './onboarding'
import { giveUp, type HomeNetwork, type IsMeant, type WifiFailure } from './wifiSetup'

/**
 * The server's answer may take a minute. The rest is for checking whether the device is bound if the answer is lost.
 */
const BIND_TIMEOUT = 65 * MS_PER_SECOND

/**
 * Connects a device to the Wi-Fi. `device` is missing if it is set up in its own network, where it first has to be
 * read. After a failure the next `join` only does what is missing.
 */
export function wifiJoiner(
  kind: DeviceKindCode,
  device: BoundDevice | undefined,
  home: HomeNetwork,
  isMeant: IsMeant = () => true,
) {
  /** The device with its own data, once it has the Wi-Fi settings. */
  let configured: BoundDevice | undefined
  let isOnline = false

  return {
    get isOnline() {
      return isOnline
    },
    async join(attempt: Attempt): Promise<BoundDevice> {
      const { setUp, ownNetwork } = await attempt.until(onboardingOf(kind))
      const wifi = (device && setUp?.(device)) ?? ownNetwork
      if (!wifi || (device && !isMeant(device))) return giveUp(attempt, 'away')
      attempt.limit(wifi.timeout, 'offline' satisfies WifiFailure)
      attempt.climbTo(99, wifi.timeout / 100)
      configured ??= await attempt.until(wifi.configure(attempt, home, isMeant))
      if (!isOnline) await attempt.until(wifi.waitUntilJoined(attempt, configured))
      isOnline = true
      return configured
    },
  }
}

/** Adds a device that is online to the account. */
export async function bindOnlineDevice(attempt: Attempt, device: BoundDevice): Promise<BoundDevice> {
  attempt.limit(BIND_TIMEOUT, 'offline' satisfies WifiFailure)
  const answer = await attempt.until(bindDevice(device, attempt.isInTime))
  if (!answer.ok) return attempt.giveUp(answer.serverMessage ?? ('offline' satisfies WifiFailure))
  attempt.removeLimit()
  const { pauseAfterBinding } = await attempt.until(onboardingOf(device.deviceType))
  if (pauseAfterBinding) await attempt.wait(pauseAfterBinding)
  attempt.succeed()
  return device
}

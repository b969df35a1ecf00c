import type { Attempt } from '../attempt'
import type { BoundDevice } from '../kinds/boundDevice'
import type { DeviceKindCode } from '../kinds/codes'
import { bindDevice } from './bind'
import { onboardingOf } from './onboarding'
import type { HomeNetwork, IsMeant, WifiFailure } from './wifiSetup'

const SECOND = 1000
/** The server has a minute. Whether the device is bound after all is asked within the rest. */
const BIND_PATIENCE = 65 * SECOND

const giveUp = (attempt: Attempt, mishap: WifiFailure) => attempt.giveUp(mishap)

/** Leads a device into the home's Wi-Fi. One that is met in its own network is unknown until then. */
export async function joinWifi(
  attempt: Attempt,
  kind: DeviceKindCode,
  device: BoundDevice | undefined,
  home: HomeNetwork,
  isMeant: IsMeant = () => true,
): Promise<BoundDevice> {
  const { setUp, ownNetwork } = await attempt.until(onboardingOf(kind))
  const road = (device && setUp?.(device)) ?? ownNetwork
  if (!road || (device && !isMeant(device))) return giveUp(attempt, 'away')
  attempt.limit(road.patience, 'offline' satisfies WifiFailure)
  attempt.climbTo(99, road.patience / 100)
  const found = await attempt.until(road.tell(attempt, home, isMeant))
  await attempt.until(road.arrive(attempt, found))
  return found
}

/** Makes a device that is online its user's. A server that takes too long holds up nobody. */
export async function takeOver(attempt: Attempt, device: BoundDevice): Promise<BoundDevice> {
  attempt.limit(BIND_PATIENCE, 'offline' satisfies WifiFailure)
  const answer = await attempt.until(bindDevice(device))
  if (!answer.ok) return attempt.giveUp(answer.said ?? ('offline' satisfies WifiFailure))
  attempt.removeLimit()
  const { settlesIn } = await attempt.until(onboardingOf(device.deviceType))
  if (settlesIn) await attempt.wait(settlesIn)
  attempt.succeed()
  return device
}

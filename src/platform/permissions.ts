import { phone } from './bridge/phone'
import { isIOS } from './launch'

/** Why the phone can't search: location is switched off, or the app lacks a permission. */
export type Obstacle = 'locationOff' | 'locationRefused' | 'bluetoothRefused'

/** The first API level of Android with a permission for Bluetooth. */
const BLUETOOTH_PERMISSION_LEVEL = 31
const NOT_ALLOWED = 2
const USABLE = 3
/** Milliseconds. Phone apps that don't know the request never answer it. */
const TIMEOUT = 5000

async function askPermission(topic: 'system/requestLocationPermission' | 'system/requestBlePermission') {
  const answer = await phone.ask(topic)
  if (!answer.ok) return false
  const { permissions, grantResults } = answer.data
  return permissions.length > 0 && permissions.length === grantResults.length && !grantResults.includes(-1)
}

/** The phone's setting. `undefined` if it doesn't answer. */
async function readLocation(): Promise<number | undefined> {
  const answer = await phone.askWithin(TIMEOUT, 'location/status')
  return answer.ok ? answer.data.enable : undefined
}

function obstacleIn(location: number): Obstacle | undefined {
  if (location === USABLE) return undefined
  // An iPhone asks its user by itself, not when the app wants it. So after a refusal only its settings help.
  return isIOS || location !== NOT_ALLOWED ? 'locationOff' : 'locationRefused'
}

/** Why the phone can't find networks, nor devices on Android. A phone that doesn't answer counts as able to. */
export async function findLocationObstacle(): Promise<Obstacle | undefined> {
  const obstacle = obstacleIn((await readLocation()) ?? USABLE)
  if (obstacle !== 'locationRefused') return obstacle
  return (await askPermission('system/requestLocationPermission')) ? undefined : obstacle
}

/** Whether the user has removed this obstacle meanwhile. For Bluetooth the phone would have to ask its user. */
export async function isGone(obstacle: Obstacle) {
  const location = obstacle === 'bluetoothRefused' ? undefined : await readLocation()
  return location !== undefined && obstacleIn(location) !== obstacle
}

/** For nearby devices alone: an iPhone finds them without its location. */
export const findAndroidLocationObstacle = async () => (isIOS ? undefined : findLocationObstacle())

/**
 * Why the phone can't search for new devices. It asks its user for the permissions first. `listsNetworks`: the search
 * also lists the Wi-Fi networks in range.
 */
export async function findSearchObstacle(listsNetworks: boolean): Promise<Obstacle | undefined> {
  if (isIOS) return undefined
  const level = await phone.askWithin(TIMEOUT, 'system/requestApiLevel')
  const needsPermission = level.ok && level.data.apiLevel >= BLUETOOTH_PERMISSION_LEVEL
  // With that permission the phone finds devices also without its location, but no networks.
  const obstacle = listsNetworks || !needsPermission ? await findLocationObstacle() : undefined
  if (obstacle || !needsPermission) return obstacle
  return (await askPermission('system/requestBlePermission')) ? undefined : 'bluetoothRefused'
}

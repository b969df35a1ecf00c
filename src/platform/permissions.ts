import { phone } from './bridge/phone'
import { isIOS } from './launch'

/** What keeps the phone from looking around: a switch of its own, or a permission that this app lacks. */
export type Obstacle = 'locationOff' | 'locationRefused' | 'bluetoothRefused'

/** From here on Android asks for Bluetooth by itself. */
const ASKS_FOR_BLUETOOTH = 31
const NOT_ALLOWED = 2
const USABLE = 3
/** Milliseconds. A phone that doesn't know the question holds up nobody. */
const PATIENCE = 5000

async function isGranted(topic: 'system/requestLocationPermission' | 'system/requestBlePermission') {
  const answer = await phone.ask(topic)
  if (!answer.ok) return false
  const { permissions, grantResults } = answer.data
  return permissions.length > 0 && permissions.length === grantResults.length && !grantResults.includes(-1)
}

/** Whether the phone lets the app look for networks, and on Android also for devices. One that can't say doesn't mind. */
export async function findLocationObstacle(): Promise<Obstacle | undefined> {
  const answer = await phone.askWithin(PATIENCE, 'location/status')
  if (!answer.ok || answer.data.enable === USABLE) return undefined
  // An iPhone has asked by itself.
  if (isIOS || answer.data.enable !== NOT_ALLOWED) return 'locationOff'
  return (await isGranted('system/requestLocationPermission')) ? undefined : 'locationRefused'
}

/** For devices nearby an iPhone needs no location. */
export const findNearbyObstacle = async () => (isIOS ? undefined : findLocationObstacle())

/** What keeps the phone from finding devices. It asks its user for what is missing. */
export async function findSearchObstacle(): Promise<Obstacle | undefined> {
  if (isIOS) return undefined
  const obstacle = await findLocationObstacle()
  if (obstacle) return obstacle
  const level = await phone.askWithin(PATIENCE, 'system/requestApiLevel')
  if (!level.ok || level.data.apiLevel < ASKS_FOR_BLUETOOTH) return undefined
  return (await isGranted('system/requestBlePermission')) ? undefined : 'bluetoothRefused'
}

import { phone } from './bridge/phone'
import { kNetworkStatus } from './codes'

/** Tells whether the phone has a network. One that can't say counts as having none. */
export async function netWorkEnable(): Promise<boolean> {
  const answer = await phone.ask('network/status')
  return answer.ok && answer.data.status !== kNetworkStatus.NotReachable
}

/** Tells whether Bluetooth is on. */
export async function bluetoothEnable(): Promise<boolean> {
  const answer = await phone.ask('ble/status')
  return answer.ok && answer.data.status === 1
}

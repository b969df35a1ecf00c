import { phone } from './bridge/phone'
import { kNetworkStatus } from './codes'

/** Whether the phone has a network. If it can't tell, it counts as offline. */
export async function netWorkEnable(): Promise<boolean> {
  const answer = await phone.ask('network/status')
  return answer.ok && answer.data.status !== kNetworkStatus.NotReachable
}

export async function bluetoothEnable(): Promise<boolean> {
  const answer = await phone.ask('ble/status')
  return answer.ok && answer.data.status === 1
}

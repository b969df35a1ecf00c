import { ask } from '../../platform/kit/ask'
import type { BluetoothDeviceInfo, LoginApi } from '../../platform/kit/bluetoothApi'
import type { CallOptions } from '../../platform/kit/operation'
import { secondsEastOfUtc, timestamp } from '../../platform/time/clock'
import { useRoot } from '../../store/root'

/** Before this, pillows and clocks may refuse all requests but the one for their info. */
export async function logIn(
  api: LoginApi,
  { deviceId }: BluetoothDeviceInfo,
  retries: CallOptions = { _retryTimes: 5 },
): Promise<boolean> {
  const userId = Number(useRoot().userAccount.userId)
  const user = { userId, deviceId, timestamp: timestamp(), timezone: secondsEastOfUtc() }
  return (await ask(api, 'login', { ...user, timeout: 2000, ...retries })).ok
}

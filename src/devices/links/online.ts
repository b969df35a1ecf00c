import { ask } from '../../platform/kit/kit'
import type { TcpApi } from '../../platform/kit/tcpApi'
import type { BoundDevice } from '../kinds/boundDevice'
import { addressOf } from './address'

const ONLINE = 1

/**
 * Asks whether the device server has the device online; without an answer that stays unknown. Each new connection also
 * has to ask for the device's pushes.
 */
export async function checkOnline(client: TcpApi, device: BoundDevice): Promise<boolean | undefined> {
  const question = ask(client, 'getDeviceOnlineStatus', addressOf(device))
  ask(client, 'attendDeviceNetwork', addressOf(device))
  const answer = await question
  return answer.ok ? answer.data.onlineStatus === ONLINE : undefined
}

/** Hears when the device comes online or goes. Answers the undo. */
export function followOnline(client: TcpApi, device: BoundDevice, hear: (online: boolean) => void): () => void {
  const id = client.registerOnlineStatusCallback(({ deviceId, onlineStatus }) => {
    // Either side may hold the id as a number.
    if (String(deviceId) === String(device.deviceId)) hear(onlineStatus === ONLINE)
  })
  return () => client.unregisterOnlineStatusCallback(id)
}

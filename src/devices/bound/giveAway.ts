import { api, type Reply } from '../../platform/server/client'
import type { BoundDevice } from '../kinds/boundDevice'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { handOnRoles } from '../scene/scene'
import { dropDevice } from './deviceList'

/** How the server says that the device wasn't this user's any more. */
const ALREADY_GONE = 2025

/** Takes a device out of the account. What it did at night another one does from now on. */
export async function giveAway(device: BoundDevice): Promise<Reply<null>> {
  const { deviceId, deviceType } = device
  const answer = await api.unbindDevice({ deviceId, deviceType })
  if (!answer.ok && answer.status !== ALREADY_GONE) return answer
  const roles = getSleepAidAndMonitorDevice()
  dropDevice(device)
  handOnRoles(deviceType, roles)
  return { ok: true, data: null }
}

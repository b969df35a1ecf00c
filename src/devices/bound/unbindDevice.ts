import { api, type Reply } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { timestamp } from '../../platform/time/clock'
import { getSleepAidAndMonitorDevice } from '../scene/roles'
import { replaceInRoles } from '../scene/scene'
import { dropDevice } from './deviceList'

/** The server's status for a device that has left the account already. */
const ALREADY_GONE = 2025

/** Removes a device from the account. Another device takes over its role in the scene. */
export async function unbindDevice(device: BoundDevice): Promise<Reply<null>> {
  const { deviceId, deviceType } = device
  const answer = await api.unbindDevice({ deviceId, deviceType })
  if (!answer.ok && answer.status !== ALREADY_GONE) return answer
  const roles = getSleepAidAndMonitorDevice()
  dropDevice(device, answer.ok ? timestamp() : undefined)
  replaceInRoles(deviceType, roles)
  return { ok: true, data: null }
}

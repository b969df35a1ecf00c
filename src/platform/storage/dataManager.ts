import { type ConnectStatus, kConnectStatus } from '../codes'
import { bus } from '../events/bus'
import { text } from '../read'
import { local } from './local'

/** Records of the signed-in user, by the names that earlier versions of the app stored them under. */
const PERSONAL = [
  'deviceList',
  'userId',
  'userInfo',
  'report',
  'environmentalData',
  'updateTime',
  'monitorTime',
  'reportSynchronizeMarkTime',
]

const keyOf = (field: string) => `DataManager_${field}`

export const DataManager = {
  /** The Bluetooth link to the current monitor. Each launch starts without one. */
  connectStatus: kConnectStatus.Disconnected as ConnectStatus,

  /** A user other than the last one finds nothing of that one's. */
  setUserId(userId: string) {
    const last = text(local.get(keyOf('userId')))
    if (last && last !== userId) DataManager.clearAllData()
    local.set(keyOf('userId'), userId)
  },

  clearAllData() {
    for (const field of PERSONAL) local.remove(keyOf(field))
  },
}

export const statusNotifier = {
  /** Tells everybody who follows the link. `force` tells them also what they know already. */
  setConnectStatus(status: ConnectStatus, force = false) {
    if (status === DataManager.connectStatus && !force) return
    DataManager.connectStatus = status
    bus.emit('deviceConnectStatusChanged', status)
  },
}

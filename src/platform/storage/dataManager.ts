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
  /** If another user logs in, the last user's records are deleted. */
  setUserId(userId: string) {
    const last = text(local.get(keyOf('userId')))
    if (last && last !== userId) DataManager.clearAllData()
    local.set(keyOf('userId'), userId)
  },

  clearAllData() {
    for (const field of PERSONAL) local.remove(keyOf(field))
  },
}

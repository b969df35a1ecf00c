import { api } from '../../platform/server/client'
import { getLastReportSummery } from '../history/reportMark'
import { getDeviceConfig } from '../kinds/registry'
import { loadScene } from '../scene/scene'
import { useRoot } from '../store/root'
import { setBedCount } from './bedCount'
import { refreshBoundDeviceList } from './deviceList'

/** One or two people may sleep in a two-sided bed. What the server doesn't tell stays as it was. */
async function refreshBedCounts() {
  const beds = useRoot().deviceList.filter(({ deviceType }) => getDeviceConfig(deviceType).twoSided)
  for (const { deviceId } of beds) {
    const answer = await api.getDeviceBindInfo({ deviceId })
    const bed = answer.ok && answer.data.deviceInfo
    if (bed && bed.useTypeFlag === 1) setBedCount(deviceId, bed.useType)
  }
}

/** What the app must know of the user's devices before the home tabs open. */
export async function commonCallWhenLogin() {
  await getLastReportSummery()
  if (!(await refreshBoundDeviceList())) return
  const store = useRoot()
  const kinds = store.deviceList.map(({ deviceType }) => deviceType)
  store.showNewVersionList = kinds.filter(store.hasNewVersion)
  await refreshBedCounts()
  await loadScene()
}

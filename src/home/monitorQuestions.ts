import type { MonitorRoad } from '../devices/families/monitorRoad'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { api } from '../platform/server/client'
import { local } from '../platform/storage/local'
import type { Alert } from '../ui/components/alert'
import { toast } from '../ui/components/toast'
import { wait } from '../ui/lifetime'
import { go } from '../ui/navigation'
import { goReport } from './goReport'
import type { BedSides } from './useBedSides'

/** The alert is gone before the report comes. */
const PAUSE = 500

/** Whoever has just added a monitor decides whether it listens to their snoring. */
export async function askAboutSnoring(
  { deviceId, deviceName, deviceType }: BoundDevice,
  sides: BedSides,
  alert: Alert,
) {
  const store = useRoot()
  const { answer, switcherVal } = await alert.ask(sides.isShared ? 'SET_SNORE' : 'SET_SNORE_SINGLE', { deviceType })
  store.showSetSnore = false
  if (answer !== 'confirm') return
  const snoreFlag = Number(switcherVal)
  const saved = await api.updateSnoreFlag({ deviceId, deviceType, snoreFlag, leftRight: sides.own })
  if (saved.ok) store.UPDATE_DEVICE({ deviceName, deviceType, snoreFlag })
  else toast(t('login_fail'))
}

/** Tells of a new firmware once after each login, and never of one that was declined. Answers whether there was one. */
export function offerFirmware({ deviceType }: BoundDevice, { upgradeScreen }: MonitorRoad, alert: Alert): boolean {
  const store = useRoot()
  const declined = `newver_${deviceType}_${store.getDevice(deviceType)?.upgradeInfo?.devVer}`
  const due = store.hasNewVersion(deviceType) && store.shouldShowNewVersion(deviceType) && !local.get(declined)
  if (!due) return false
  store.setShowNewVersion(deviceType, false)
  alert.ask('DEVICE_UPGRADE', { deviceType }).then(({ answer }) => {
    if (answer === 'confirm') go(upgradeScreen, { deviceType })
    if (answer === 'cancel') local.set(declined, '1')
  })
  return true
}

/** After some hours the user may have slept enough: then the night ends, and its report opens. */
export async function askForReport(monitor: BoundDevice, sides: BedSides, alert: Alert) {
  const { answer } = await alert.ask('SLEEP_THREE_HOUR', { deviceType: monitor.deviceType })
  if (answer !== 'confirm') {
    useRoot().showSleepThreeHoursTip = false
    return
  }
  await wait(PAUSE)
  goReport('day', monitor, sides, true)
}

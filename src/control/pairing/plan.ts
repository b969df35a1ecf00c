import { reactive } from 'vue'
import { isAccepted } from '../../devices/capabilities/outcome'
import { interConnectMatch } from '../../devices/kinds/registry'
import { sortedAidDeviceList } from '../../devices/kinds/selection'
import { assistTimerManager } from '../../devices/music/assistTimer'
import { type Duty, pairingOf } from '../../devices/scene/pairing'
import { getSleepAidAndMonitorDevice, phoneDevice } from '../../devices/scene/roles'
import { updateSceneInfo } from '../../devices/scene/scene'
import { t } from '../../i18n'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import { toast } from '../../ui/components/toast'

/** The user's choices on the pairing page. They are saved when the user leaves it, and kept on the pages behind it. */
interface Plan {
  monitor?: BoundDevice
  aid?: BoundDevice
  /** 1 or 0 for each switch that the user has changed. */
  turned: Partial<Record<Duty, number>>
}
export const plan = reactive<Plan>({ turned: {} })

/** Keeps the current sleep aid if it works with this monitor. */
export function chooseMonitor(monitor?: BoundDevice) {
  const {
    sleepAid: { deviceType: current },
  } = getSleepAidAndMonitorDevice()
  const fitting = sortedAidDeviceList(useRoot().deviceList).filter(
    ({ deviceType }) => monitor && interConnectMatch(monitor.deviceType, deviceType),
  )
  const aid = fitting.find(({ deviceType }) => deviceType === current) ?? fitting[0]
  Object.assign(plan, { monitor, aid, turned: {} })
}

export function chooseAid(aid: BoundDevice) {
  if (aid.deviceType !== plan.aid?.deviceType) Object.assign(plan, { aid, turned: {} })
}

/** Without a sleep aid the phone has played the music. A new pair ends that. */
async function pair(monitor: BoundDevice, aid: BoundDevice = phoneDevice()) {
  const taken = await updateSceneInfo({ monitor, sleepAid: aid })
  if (taken) assistTimerManager.stop()
  return taken
}

/** The requests that save the plan, in the order in which they must run. */
function changes(): (() => Promise<boolean>)[] {
  const { monitor, aid, turned } = plan
  if (!monitor) return []
  const { sleepAid, monitor: current } = getSleepAidAndMonitorDevice()
  const isSamePair = monitor.deviceType === current.deviceType && (!aid || aid.deviceType === sleepAid.deviceType)
  const pairing = aid && pairingOf(aid)
  const now = pairing?.current
  const isTurned = now && Object.entries(turned).some(([duty, on]) => now[duty as Duty] !== on)
  return [
    ...(isSamePair ? [] : [() => pair(monitor, aid)]),
    ...(isTurned ? [async () => isAccepted(await pairing.save({ ...now, ...turned }))] : []),
  ]
}

async function inOrder(steps: (() => Promise<boolean>)[]) {
  for (const step of steps) if (!(await step())) return toast(t('login_fail'))
}

/** Returns `undefined` when nothing has changed. */
export function savePlan() {
  const steps = changes()
  return steps.length ? inOrder(steps) : undefined
}

import { ref } from 'vue'
import { Attempt } from '../devices/attempt'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import { hasNewFirmware } from '../devices/newcomers/bind'
import { bringHome, type Hindrance, type Stage } from '../devices/newcomers/bringHome'
import type { Newcomer } from '../devices/newcomers/newcomer'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { findSearchObstacle } from '../platform/permissions'
import { ask } from '../ui/alerts/ask'
import { celebrate, explainConnection } from '../ui/alerts/deviceQuestions'
import { askForBluetooth, explainObstacle } from '../ui/alerts/phoneQuestions'
import { toast } from '../ui/components/toast'
import { onLeave, useHere } from '../ui/lifetime'

/** Milliseconds. The device is there already, and nobody waits long to hear of a firmware. */
const FIRMWARE_PATIENCE = 5000

/** Brings a device home that the user has tapped, and says what stands in the way. */
export function useHomecoming(search: { start: () => void; stop: () => void }) {
  const store = useRoot()
  const here = useHere()
  const stage = ref<Stage>()
  let attempt = new Attempt()

  async function arrive(device: BoundDevice) {
    await attempt.until(Promise.race([hasNewFirmware(device), attempt.wait(FIRMWARE_PATIENCE)]))
    celebrate(device, search.start)
  }

  async function explain(newcomer: Newcomer, hindrance: Hindrance) {
    if (hindrance.why === 'refused') return toast(hindrance.said ?? t('login_fail'))
    if (!store.bleEnable) return askForBluetooth()
    const obstacle = await here(findSearchObstacle())
    if (obstacle) return explainObstacle(obstacle)
    if (await explainConnection(newcomer.deviceType)) bring(newcomer)
  }

  async function bring(newcomer: Newcomer) {
    if (store.hasDevice(newcomer.deviceType)) return ask({ content: 'tips_has_common_device' })
    if (!store.bleEnable) return askForBluetooth()
    if (!store.networkState) return toast(t('login_fail'))
    search.stop()
    attempt.end()
    attempt = new Attempt()
    const tell = (now: Stage) => {
      stage.value = now
    }
    const outcome = await attempt.until(bringHome(attempt, newcomer, tell))
    if (outcome.ok) await arrive(outcome.data)
    else explain(newcomer, outcome)
    stage.value = undefined
    attempt.end()
  }

  onLeave(() => attempt.end())
  return { stage, bring }
}

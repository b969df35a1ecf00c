import { findObstacle } from '../devices/bound/deviceList'
import { getProductName } from '../devices/kinds/display'
import { t } from '../i18n'
import type { Login } from '../people/signIn'
import { api, type Caller } from '../platform/server/client'
import { type BoundDevice, device as readDevice, type SideUser } from '../platform/server/deviceRecords'
import { beginMoment, LONG_WAY, type Moment } from '../platform/time/moment'
import { ask } from '../ui/alerts/ask'
import { askToReplace } from '../ui/alerts/deviceQuestions'
import { loading } from '../ui/components/loading'
import { toast } from '../ui/components/toast'
import { useWhileOpen } from '../ui/lifetime'
import { cameByTap, go, goBack, hasLostRecords, useQuery, useRecord } from '../ui/navigation'
import { bindSide, newPartner } from './partner'

/** The partner's account has a device of this kind already. */
const HAS_DEVICE = 2015

const addingFailed = {
  title: 'add_failed',
  content: 'add_second_account_failed',
  confirm: 'retry',
  cancel: 'give_up',
} as const

interface PartnerSteps {
  /** The number of screens back to the one that has offered the free side. */
  screensBack: number
  /** Opens the next screen after the side was bound. */
  enter?: (side: BoundDevice, as: Caller, login: Login) => unknown
}

/**
 * The free side of a mattress, if the screen was opened for its new user. One in an address may come from an attacker,
 * whose bed the user would share.
 */
export function useFreeSide(): BoundDevice | undefined {
  const device = cameByTap() ? useRecord('device', readDevice) : undefined
  // After a reload the record is lost, and the screen would continue for the phone's own user.
  if (hasLostRecords()) goBack()
  return device
}

const welcome = (device: BoundDevice) => go('/welcome', { device })

/** Logs the partner in, and binds the side of the mattress to that account. */
function useSide(side: BoundDevice, { screensBack, enter = welcome }: PartnerSteps) {
  const whileOpen = useWhileOpen()
  const person = newPartner(whileOpen)
  /** The id of the user who will lose the side, if the phone's user has agreed to that. */
  const { replaces } = useQuery<{ replaces: string }>()

  /** Somebody else may have got the side on another phone meanwhile. Returns the moment of the user's last tap. */
  async function mayTake(sleeper: SideUser, { record }: Login, isInTime: Moment) {
    if (!sleeper.userId || [replaces, record.user.userId].includes(String(sleeper.userId))) return isInTime
    loading.close()
    if (!(await askToReplace(sleeper))) return undefined
    loading.open()
    return beginMoment(LONG_WAY)
  }

  async function tryAgain(status?: number) {
    loading.close()
    if (status === HAS_DEVICE) {
      await ask({ content: 'already_bound_connot_add', values: { value: getProductName(side.deviceType) } })
      return false
    }
    const answer = await ask(addingFailed)
    if (answer !== 'confirm') goBack(screensBack)
    return answer === 'confirm'
  }

  function giveUp() {
    loading.close()
    toast(t('add_failed'))
    goBack(screensBack)
  }

  async function bind(login: Login, isInTime: Moment) {
    // The bed may have been sold since the screen was opened. Its new user must not get a stranger for the other side.
    const obstacle = await whileOpen(findObstacle(side))
    if (obstacle === 'monitorAway') return giveUp()
    if (obstacle) return offerRetry(login)
    const as = person.as(login)
    const { deviceId, deviceType, leftRight = 0 } = side
    const sleeper = await whileOpen(api.getBindUserInfo({ deviceId, deviceType, leftRight }))
    if (!sleeper.ok) return offerRetry(login, sleeper.status)
    const moment = await mayTake(sleeper.data, login, isInTime)
    if (!moment) return goBack(screensBack)
    const bound = await whileOpen(bindSide(side, as, moment))
    if (bound.ok) await enter(side, as, login)
    else await offerRetry(login, bound.status)
  }

  async function offerRetry(login: Login, status?: number) {
    if (!(await tryAgain(status))) return
    loading.open()
    await bind(login, beginMoment(LONG_WAY))
  }

  return { query: { device: side, replaces }, person, enter: bind }
}

/** The partner for whom the screen was opened, or `undefined` for the phone's user. */
export function usePartner(steps: PartnerSteps) {
  const side = useFreeSide()
  return side && useSide(side, steps)
}

import type { BoundDevice } from '../devices/kinds/boundDevice'
import { getProductName } from '../devices/kinds/display'
import type { Caller } from '../platform/server/client'
import { device as readDevice } from '../platform/server/deviceRecords'
import { ask } from '../ui/alerts/ask'
import { loading } from '../ui/components/loading'
import { useHere } from '../ui/lifetime'
import { go, goBack, hasLostRecords, useRecord } from '../ui/navigation'
import { bindSide, newPartner } from './partner'
import type { Login } from './signIn'

/** The partner's account has a device of this kind already. */
const HAS_DEVICE = 2015

const addingFailed = {
  title: 'add_failed',
  content: 'add_second_account_failed',
  confirm: 'retry',
  cancel: 'give_up',
}

interface Way {
  /** From here back to the screen that offered the free side. */
  screensBack: number
  /** What comes once the side is theirs. */
  enter?: (side: BoundDevice, as: Caller) => unknown
}

/** The free side of a mattress, when the screen was opened for whoever sleeps there. */
export function useFreeSide(): BoundDevice | undefined {
  const device = useRecord('device', readDevice)
  // Without its record the screen would go on with the phone's own user.
  if (hasLostRecords()) goBack()
  return device
}

const welcome = (device: BoundDevice) => go('/welcome', { device })

/** Opens an account for a side of the mattress, and binds the side to it. */
function useSide(side: BoundDevice, { screensBack, enter = welcome }: Way) {
  const here = useHere()
  const person = newPartner(here)

  async function tryAgain(status: number) {
    loading.close()
    if (status === HAS_DEVICE) {
      await ask({ content: 'already_bound_connot_add', values: { value: getProductName(side.deviceType) } })
      return false
    }
    const answer = await ask(addingFailed)
    if (answer !== 'confirm') goBack(screensBack)
    return answer === 'confirm'
  }

  async function bind(login: Login) {
    const as = person.as(login)
    const bound = await here(bindSide(side, as))
    if (bound.ok) await enter(side, as)
    else if (await tryAgain(bound.status)) {
      loading.open()
      await bind(login)
    }
  }

  return { side, person, enter: bind }
}

/** The partner for whom the screen was opened, or nothing when it was opened for the phone's user. */
export function usePartner(way: Way) {
  const side = useFreeSide()
  return side && useSide(side, way)
}

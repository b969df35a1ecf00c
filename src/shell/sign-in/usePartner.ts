import { type BoundDevice, readBoundDevice } from '../../devices/kinds/boundDevice'
import type { Caller } from '../../platform/server/client'
import { useAlert } from '../components/alert'
import { loading } from '../components/loading'
import { goBack, useQuery } from '../navigation'
import { bindSide, newPartner } from './partner'
import type { Login } from './signIn'

/** The partner's account has a device of this kind already. */
const HAS_DEVICE = 2015

interface Way {
  /** What comes once the side is theirs. */
  enter: (side: BoundDevice, as: Caller) => Promise<unknown>
  /** From here back to the screen that offered the free side. */
  screensBack: number
}

/** The free side of a mattress, when the screen was opened for whoever sleeps there. An address holds it as text. */
export function useFreeSide(): BoundDevice | undefined {
  const { fromAddDevice, device } = useQuery<{ fromAddDevice: string; device: BoundDevice | string }>()
  // A reload loses the record, and the screen would go on with the phone's own user.
  if (Number(fromAddDevice) && !device) goBack()
  return typeof device === 'string' ? readBoundDevice(JSON.parse(device)) : device
}

/** Opens the account of a partner for the free side of a mattress. */
export function usePartner(mattress: BoundDevice, { enter, screensBack }: Way) {
  const alert = useAlert()
  const person = newPartner()
  // The phone user's own setting doesn't hold for the other side.
  const side = { ...mattress, snoreFlag: 0 }

  async function tryAgain(status: number) {
    loading.close()
    if (status === HAS_DEVICE) {
      await alert.ask('ADD_SECOND_ACCOUNT_HASDEVICE', { deviceType: side.deviceType })
      return false
    }
    const { answer } = await alert.ask('ADD_SECOND_ACCOUNT_FAILED')
    if (answer !== 'confirm') goBack(screensBack)
    return answer === 'confirm'
  }

  async function bind(login: Login) {
    const as = person.as(login)
    const bound = await bindSide(side, as)
    if (bound.ok) await enter(side, as)
    else if (await tryAgain(bound.status)) {
      loading.open()
      await bind(login)
    }
  }

  return { alert, person, enter: bind }
}

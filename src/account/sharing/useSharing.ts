import { ref, shallowRef } from 'vue'
import { findSleeper, sidesOf } from '../../devices/bound/partner'
import { t } from '../../i18n'
import { api } from '../../platform/server/client'
import type { BoundDevice, SideUser } from '../../platform/server/deviceRecords'
import { loading } from '../../ui/components/loading'
import { toast } from '../../ui/components/toast'
import { useWhileOpen, wait } from '../../ui/lifetime'
import { go } from '../../ui/navigation'
import { useBed } from './useBed'

/** The loading layer closes after this time, in milliseconds. Later answers are still shown. */
const LOADING_TIME = 3000

/** The user of the other side of the bed, and whether they can see the user's data. `undefined` until loaded. */
export function useSharing() {
  const bed = useBed()
  const whileOpen = useWhileOpen()
  const sleeper = shallowRef<SideUser>()
  const shares = ref<boolean>()

  /** Returns a message after a failure. */
  async function ask(bed: BoundDevice) {
    const found = await whileOpen(findSleeper(bed))
    if (found.ok) sleeper.value = found.data.sleeper
    const { own } = sidesOf(found.ok ? found.data.bed : bed)
    const share = await whileOpen(api.getDeviceShareInfo(own))
    if (share.ok) shares.value = !share.data.dataShareFlag
    if (!found.ok) return t('login_fail')
    if (!share.ok) return share.serverMessage ?? t('login_fail')
  }

  async function load() {
    if (!bed) return
    loading.open()
    const asked = ask(bed)
    whileOpen(Promise.race([asked, wait(LOADING_TIME)])).then(loading.close)
    const failure = await asked
    if (failure) toast(failure)
  }

  /** The present user of the side has to be known before the page for a change opens. */
  async function openSide() {
    if (!sleeper.value) await load()
    const person = sleeper.value
    if (person) go('/sharedevice', { deviceType: bed?.deviceType, otherUserInfo: person.userId ? person : undefined })
  }

  async function openData() {
    if (shares.value === undefined) await load()
    if (shares.value !== undefined) go('/sharedata', { deviceType: bed?.deviceType, shareData: shares.value })
  }

  load()
  return { sleeper, shares, openSide, openData }
}

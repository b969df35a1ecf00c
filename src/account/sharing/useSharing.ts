import { ref, shallowRef } from 'vue'
import { t } from '../../i18n'
import { api } from '../../platform/server/client'
import type { SideUser } from '../../platform/server/deviceRecords'
import { loading } from '../../ui/components/loading'
import { toast } from '../../ui/components/toast'
import { useHere, wait } from '../../ui/lifetime'
import { go } from '../../ui/navigation'
import { useBed } from './useBed'

/** The loading layer closes after this time, in milliseconds. Later answers are still shown. */
const LOADING_TIME = 3000

/** The user of the other side of the bed, and whether they can see the user's data. `undefined` until loaded. */
export function useSharing() {
  const { bed, own, other } = useBed()
  const { deviceType } = own
  const here = useHere()
  const sleeper = shallowRef<SideUser>()
  const shares = ref<boolean>()

  async function load() {
    const answers = Promise.all([api.getBindUserInfo(other), api.getDeviceShareInfo(own)])
    loading.open()
    here(Promise.race([answers, wait(LOADING_TIME)])).then(loading.close)
    const [person, share] = await here(answers)
    if (person.ok) sleeper.value = person.data
    if (share.ok) shares.value = !share.data.dataShareFlag
    if (!person.ok) toast(t('login_fail'))
    else if (!share.ok) toast(share.serverMessage ?? t('login_fail'))
  }

  /** The present user of the side has to be known before the page for a change opens. */
  async function openSide() {
    if (!sleeper.value) await load()
    const person = sleeper.value
    if (person) go('/sharedevice', { deviceType, otherUserInfo: person.userId ? person : undefined })
  }

  async function openData() {
    if (shares.value === undefined) await load()
    if (shares.value !== undefined) go('/sharedata', { deviceType, shareData: shares.value })
  }

  if (bed) load()
  return { sleeper, shares, openSide, openData }
}

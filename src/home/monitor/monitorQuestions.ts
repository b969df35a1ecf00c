import { defineAsyncComponent, h, reactive } from 'vue'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { useRoot } from '../../devices/store/root'
import { t } from '../../i18n'
import { api } from '../../platform/server/client'
import { ask } from '../../ui/alerts/ask'
import { toast } from '../../ui/components/toast'
import { wait } from '../../ui/lifetime'
import { goReport } from '../nights/goReport'
import type { BedSides } from './useBedSides'

/** The alert is gone before the report comes. */
const PAUSE = 500

const SnoreConsent = defineAsyncComponent(() => import('../../ui/components/SnoreConsent.vue'))

/** Whoever has just added a monitor decides whether it listens to their snoring. */
export async function askAboutSnoring({ deviceId, deviceName, deviceType }: BoundDevice, sides: BedSides) {
  const store = useRoot()
  const choice = reactive({ analysed: false, agreed: false })
  const answer = await ask({
    title: 'do_you_turn_on_snore',
    content: sides.isShared ? 'only_one_snore' : undefined,
    extra: () => h(SnoreConsent, { choice }, () => h('p', t('turn_on_snore analysis'))),
    isComplete: () => !choice.analysed || choice.agreed,
    cancel: 'give_up',
  })
  store.showSetSnore = false
  if (answer !== 'confirm') return
  const snoreFlag = Number(choice.analysed)
  const saved = await api.updateSnoreFlag({ deviceId, deviceType, snoreFlag, leftRight: sides.own })
  if (saved.ok) store.UPDATE_DEVICE({ deviceName, deviceType, snoreFlag })
  else toast(t('login_fail'))
}

/** After some hours the user may have slept enough: then the night ends, and its report opens. */
export async function askForReport(monitor: BoundDevice, sides: BedSides) {
  const answer = await ask({
    content: 'sleep_over_three_hour',
    confirm: 'view_report',
    cancel: 'give_up',
    stacked: true,
  })
  if (answer !== 'confirm') {
    useRoot().showSleepThreeHoursTip = false
    return
  }
  await wait(PAUSE)
  goReport('day', monitor, sides, true)
}

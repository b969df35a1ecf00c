/*
 * Puts questions about snoring, firmware and the end of the night to the user, and acts once the
 * alert is answered. The store holds what may still be asked, and a declined firmware is also kept
 * in local storage. offerFirmware doesn't check whether it is due, so isFirmwareDue has to be
 * asked first.
 */
import { defineAsyncComponent, h, reactive } from 'vue'
import type { BoundDevice } from '../devices/kinds/boundDevice'
import type { DeviceKindCode } from '../devices/kinds/codes'
import { getProductName } from '../devices/kinds/display'
import { useRoot } from '../devices/store/root'
import { t } from '../i18n'
import { api } from '../platform/server/client'
import { local } from '../platform/storage/local'
import { ask } from '../ui/alerts/ask'
import { toast } from '../ui/components/toast'
import { wait } from '../ui/lifetime'
import { go } from '../ui/navigation'
import { goReport } from './goReport'
import type { BedSides } from './useBedSides'

/** The alert is gone before the report comes. */
const PAUSE = 500

const SnoreConsent = defineAsyncComponent(() => import('../ui/components/SnoreConsent.vue'))

/** Whoever has just added a monitor decides whether it listens to their snoring. */
export async function askAboutSnoring({ deviceId, deviceName, deviceType }: BoundDevice, sides: BedSides) {
  const store = useRoot()
  const choice = reactive({ analysed: false, agreed: false })
  const answer = await ask({
    title: 'do_you_turn_on_snore',
    content: sides.isShared ? 'only_one_snore' : undefined,
    // The alert's content and isComplete share the reactive choice, so a change made in the form
    // counts at once.
    extra: () => h(SnoreConsent, { choice }, () => h('p', t('turn_on_snore analysis'))),
    // Analysis without consent is incomplete. With the analysis off, consent doesn't matter.
    isComplete: () => !choice.analysed || choice.agreed,
    cancel: 'give_up',
  })
  // Cleared before the answer is looked at, so giving up or a failed save also settles the
  // question.
  store.showSetSnore = false
  if (answer !== 'confirm') return
  // Confirming with the analysis off is an answer too and saves 0.
  const snoreFlag = Number(choice.analysed)
  const saved = await api.updateSnoreFlag({ deviceId, deviceType, snoreFlag, leftRight: sides.own })
  // The store follows only after the server has accepted the flag, so a failure leaves the old
  // value.
  if (saved.ok) store.UPDATE_DEVICE({ deviceName, deviceType, snoreFlag })
  else toast(t('login_fail'))
}

/**
 * The version is part of the key, so declining one version doesn't silence the next.
 */
const declinedKey = (kind: DeviceKindCode) => `newver_${kind}_${useRoot().getDevice(kind)?.upgradeInfo?.devVer}`

/** A new firmware is told of until somebody has answered, at most once a login, and never again once it was declined. */
export function isFirmwareDue({ deviceType }: BoundDevice): boolean {
  const { hasNewVersion, shouldShowNewVersion } = useRoot()
  return hasNewVersion(deviceType) && shouldShowNewVersion(deviceType) && !local.get(declinedKey(deviceType))
}

export async function offerFirmware({ deviceType }: BoundDevice, upgradeScreen: string) {
  const store = useRoot()
  const { devVer = '', descr, forcedVer } = store.getDevice(deviceType)?.upgradeInfo ?? {}
  const isForced = forcedVer === 1
  const answer = await ask({
    title: `${getProductName(deviceType)} ${t('upgrade_dev_title', { value: `V${devVer}` })}`,
    notes: descr,
    textLeft: true,
    confirm: 'upgrade_now',
    cancel: isForced ? undefined : 'ignore',
    closable: !isForced,
    stacked: true,
  })
  // Runs after any answer, so closing the alert also stops the offer for now.
  store.setShowNewVersion(deviceType, false)
  if (answer === 'confirm') go(upgradeScreen, { deviceType })
  // Only an explicit refusal is stored for good. A forced version has no cancel button and can't
  // be declined this way.
  if (answer === 'cancel') local.set(declinedKey(deviceType), '1')
}

/** After some hours the user may have slept enough: then the night ends, and its report opens. */
export async function askForReport(monitor: BoundDevice, sides: BedSides) {
  const answer = await ask({
    content: 'sleep_over_three_hour',
    confirm: 'view_report',
    cancel: 'give_up',
    stacked: true,
  })
  // Closing the alert counts like giving up: the tip is switched off and the night goes on.
  if (answer !== 'confirm') {
    useRoot().showSleepThreeHoursTip = false
    return
  }
  await wait(PAUSE)
  goReport('day', monitor, sides, true)
}

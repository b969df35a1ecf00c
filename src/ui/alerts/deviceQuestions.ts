import type { DeviceKindCode } from '../../devices/kinds/codes'
import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { showNickname } from '../../people/accountName'
import type { Obstacle } from '../../platform/permissions'
import type { BoundDevice, SideUser } from '../../platform/server/deviceRecords'
import { goDeviceConnectFailed } from '../help'
import { go } from '../navigation'
import { ask, type Question, withdraw } from './ask'
import { explainObstacle } from './phoneQuestions'

function connectionFailed(kind: DeviceKindCode): Question {
  const { canRetry, bodyTextLeft, ...texts } = getDeviceConfig(kind).connectFailed ?? {
    title: 'device_connect_fail' as const,
  }
  const buttons: Question = canRetry
    ? { confirm: 'connect_now', cancel: 'try_later' }
    : { cancel: 'see_help', stacked: true }
  return { ...texts, ...buttons, values: { value: getProductName(kind) }, textLeft: bodyTextLeft }
}

/**
 * Explains why a device can't be reached. Resolves with true if the user wants to try again. `goHelp` opens the help
 * page.
 */
export async function explainConnection(kind: DeviceKindCode, goHelp = goDeviceConnectFailed): Promise<boolean> {
  const question = connectionFailed(kind)
  const answer = await ask(question)
  const canRetry = Boolean(question.confirm)
  if (!canRetry && answer === 'cancel') goHelp(kind)
  return canRetry && answer === 'confirm'
}

/** Removes that alert when the device is connected again. */
export const withdrawExplanation = (kind: DeviceKindCode) => withdraw(connectionFailed(kind))

/** For Bluetooth devices: the obstacle may be a setting of the phone. */
export const explainAbsence = (kind: DeviceKindCode, obstacle: Obstacle | undefined) =>
  obstacle ? explainObstacle(obstacle) : explainConnection(kind)

/** Offers to add a user for the free side of a bed. */
export async function inviteSleeper(bed: BoundDevice, leftRight: number) {
  const answer = await ask({
    content: 'Bind_Other_Side',
    confirm: 'Bind_Other_Side_Now',
    cancel: 'give_up',
    stacked: true,
  })
  if (answer === 'confirm') go('/signup', { device: { ...bed, leftRight } })
}

/** Asks whether somebody may lose their side of a bed to another user. */
export async function askToReplace(sleeper: SideUser): Promise<boolean> {
  const value = showNickname(sleeper)
  const content = value ? 'other_side_bound_tips' : 'other_side_taken_tips'
  return (await ask({ title: 'tips', content, values: { value }, cancel: 'give_up' })) === 'confirm'
}

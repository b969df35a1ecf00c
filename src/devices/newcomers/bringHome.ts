import { softwareVersion } from '../../platform/kit/bluetoothAnswers'
import { type BluetoothDeviceInfo, bluetooth } from '../../platform/kit/bluetoothApi'
import type { Result } from '../../platform/result'
import type { Attempt } from '../attempt'
import { type Welcome, welcomeOf } from '../families/welcome'
import type { BoundDevice } from '../kinds/boundDevice'
import { BluetoothLink } from '../links/overBluetooth'
import { bindDevice } from './bind'
import { isSame, type Newcomer, readNewcomer } from './newcomer'

const SECOND = 1000
/** Seconds in which the user presses the button. */
export const BUTTON_TIME = 60

/** Where a new device is on its way. */
export type Stage = 'connecting' | 'button' | 'adding'

/** `away`: it didn't answer, or nobody pressed its button. `refused`: the server didn't want it, for what it `said`. */
export type Hindrance = { why: 'away' } | { why: 'refused'; said?: string }

/** Hears what the device tells of itself as soon as it is reached. */
function introduceTo(newcomer: Newcomer, { api }: Welcome) {
  let info: BluetoothDeviceInfo | undefined
  const speech = {
    api,
    readers: bluetooth,
    isIt: (found: Parameters<typeof readNewcomer>[0]) => isSame(readNewcomer(found), newcomer),
    logIn: async (_: unknown, told: BluetoothDeviceInfo) => {
      info = told
      return true
    },
  }
  const link = new BluetoothLink({ ...newcomer, deviceId: '' }, speech, newcomer.address)
  return { link, meet: async () => ((await link.connect()) ? info : undefined) }
}

/** As the server is told of it. */
const recordOf = ({ deviceName, deviceType, macAddr }: Newcomer, info: BluetoothDeviceInfo): BoundDevice => ({
  deviceId: info.deviceId,
  deviceName: macAddr ? info.deviceName : deviceName,
  deviceType,
  deviceVersion: softwareVersion(info),
  ...(macAddr && { macAddr }),
})

async function isPressed(attempt: Attempt, { awaitButton }: Welcome): Promise<boolean> {
  if (!awaitButton) return true
  const pressed = new Promise<boolean>((resolve) => {
    const { waits, undo } = awaitButton(() => resolve(true))
    attempt.onEnd(undo)
    waits.then((does) => does || resolve(false))
  })
  const isOver = attempt.wait(BUTTON_TIME * SECOND).then(() => false)
  return attempt.until(Promise.race([pressed, isOver]))
}

/** Leads a device that lies nearby to its user. The attempt ends with it, and with the attempt the link. */
export async function bringHome(
  attempt: Attempt,
  newcomer: Newcomer,
  tell: (stage: Stage) => void,
): Promise<Result<BoundDevice, Hindrance>> {
  const away = { ok: false, why: 'away' } as const
  tell('connecting')
  const welcome = await attempt.until(welcomeOf(newcomer.deviceType))
  const { link, meet } = introduceTo(newcomer, welcome)
  attempt.onEnd(() => link.end())
  const info = await attempt.until(meet())
  if (!info) return away
  if (welcome.awaitButton) tell('button')
  if (!(await isPressed(attempt, welcome))) return away
  tell('adding')
  if (welcome.introduce && !(await attempt.until(welcome.introduce(info)))) return away
  const device = recordOf(newcomer, info)
  const bound = bindDevice(device)
  bound.then(({ ok }) => ok && welcome.settle?.(device))
  const answer = await attempt.until(bound)
  return answer.ok ? answer : { ok: false, why: 'refused', said: answer.said }
}

import { speakerPin } from '../../../platform/config'
import type { ClockConfig, ClockTcpApi } from '../../../platform/kit/clockApi'
import type { ServerConnection } from '../../links/overDeviceServer'
import { type ClockLamp, clockOutcome } from '../../protocols/clockLamps/lamp'

export const defaultConfig: ClockConfig = { timeMode: 0, syncTimeFlag: 1, bleFlag: 1, pinCodeFlag: 1 }

interface Memory {
  settings: { readonly systemConfig: ClockConfig }
  note(change: { systemConfig: ClockConfig }): void
}

/**
 * The clock takes all of these settings together. They have to be read first: old ones could undo a change from another
 * phone, and a change of the PIN setting restarts the clock, maybe at night.
 */
export function systemOf(link: ServerConnection<ClockTcpApi>, last: Memory, { state }: ClockLamp) {
  let isFresh = false

  function keep({ timeMode, syncTimeFlag, bleFlag, pinCodeFlag }: ClockConfig) {
    isFresh = true
    last.note({ systemConfig: { timeMode, syncTimeFlag, bleFlag, pinCodeFlag } })
  }

  /** Called after each new connection. */
  async function read() {
    isFresh = false
    const answer = await link.askNow('getSystemConfigInfo', {})
    if (answer.ok) keep(answer.data)
  }

  /** The clock also pushes the settings of its time. */
  function now(): ClockConfig {
    const { systemConfig } = last.settings
    const { timeMode = systemConfig.timeMode, syncTimeFlag = systemConfig.syncTimeFlag } = state.shown.system
    return { ...systemConfig, timeMode, syncTimeFlag }
  }

  const set = (change: Partial<ClockConfig>) =>
    state.tell({
      subject: 'system',
      change,
      wish: { system: change },
      async send(change) {
        if (!isFresh) await read()
        if (!isFresh) return 'failed'
        const config = { ...now(), ...change }
        const outcome = clockOutcome(await link.askNow('setSystemConfigInfo', { ...config, pinCode: speakerPin }))
        if (outcome === 'done') keep(config)
        return outcome
      },
    })

  return { now, read, set }
}

import { speakerPin } from '../../../platform/config'
import type { ClockConfig, ClockTcpApi } from '../../../platform/kit/clockApi'
import type { ServerConnection } from '../../links/overDeviceServer'
import { type ClockLamp, clockOutcome } from '../../protocols/clockLamps/lamp'

export const defaultConfig: ClockConfig = { timeMode: 0, syncTimeFlag: 1, bleFlag: 1, pinCodeFlag: 1 }

interface Memory {
  settings: { readonly systemConfig: ClockConfig }
  remember(change: { systemConfig: ClockConfig }): void
}

/**
 * The clock takes all of these settings together. They are read before each change: old ones could undo a change from
 * another phone, and a change of the PIN setting restarts the clock, maybe at night.
 */
export function systemOf(link: ServerConnection<ClockTcpApi>, last: Memory, { state }: ClockLamp) {
  const keep = ({ timeMode, syncTimeFlag, bleFlag, pinCodeFlag }: ClockConfig) =>
    last.remember({ systemConfig: { timeMode, syncTimeFlag, bleFlag, pinCodeFlag } })

  /** Also called after each new connection. */
  async function read(): Promise<ClockConfig | undefined> {
    const answer = await link.askNow('getSystemConfigInfo', {})
    if (!answer.ok) return undefined
    keep(answer.data)
    return last.settings.systemConfig
  }

  /** The clock also pushes the settings of its time. */
  function current(): ClockConfig {
    const { systemConfig } = last.settings
    const { timeMode = systemConfig.timeMode, syncTimeFlag = systemConfig.syncTimeFlag } = state.shown.system
    return { ...systemConfig, timeMode, syncTimeFlag }
  }

  const set = (change: Partial<ClockConfig>) =>
    state.tell({
      subject: 'system',
      change,
      wish: { system: change },
      isSetting: true,
      async send(change) {
        const before = await read()
        if (!before) return 'failed'
        const config = { ...before, ...change }
        const outcome = clockOutcome(await link.askNow('setSystemConfigInfo', { ...config, pinCode: speakerPin }))
        if (outcome === 'done') keep(config)
        return outcome
      },
    })

  return { current, read, set }
}

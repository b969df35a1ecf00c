import { speakerPin } from '../../../platform/config'
import type { ClockConfig, ClockTcpApi } from '../../../platform/kit/clockApi'
import type { ServerLink } from '../../links/overDeviceServer'
import { agreed, type ClockLamp } from '../../protocols/clockLamps/lamp'

export const usualConfig: ClockConfig = { timeMode: 0, syncTimeFlag: 1, bleFlag: 1, pinCodeFlag: 1 }

interface Memory {
  now: { readonly systemConfig: ClockConfig }
  note(change: { systemConfig: ClockConfig }): void
}

/**
 * The clock takes its settings together. From memory they could bring back what another phone has changed since: it would
 * ask for the PIN again, and restart at night.
 */
export function systemOf(link: ServerLink<ClockTcpApi>, last: Memory, { state }: ClockLamp) {
  let isFresh = false

  function keep({ timeMode, syncTimeFlag, bleFlag, pinCodeFlag }: ClockConfig) {
    isFresh = true
    last.note({ systemConfig: { timeMode, syncTimeFlag, bleFlag, pinCodeFlag } })
  }

  /** At each new link. */
  async function read() {
    isFresh = false
    const answer = await link.askNow('getSystemConfigInfo', {})
    if (answer.ok) keep(answer.data)
  }

  /** Of its time it also tells by itself. */
  function now(): ClockConfig {
    const { systemConfig } = last.now
    const { timeMode = systemConfig.timeMode, syncTimeFlag = systemConfig.syncTimeFlag } = state.now.system
    return { ...systemConfig, timeMode, syncTimeFlag }
  }

  const set = (change: Partial<ClockConfig>) =>
    state.tell({
      matter: 'system',
      change,
      wish: { system: change },
      async send(change) {
        if (!isFresh) await read()
        if (!isFresh) return 'failed'
        const config = { ...now(), ...change }
        const outcome = agreed(await link.askNow('setSystemConfigInfo', { ...config, pinCode: speakerPin }))
        if (outcome === 'done') keep(config)
        return outcome
      },
    })

  return { now, read, set }
}

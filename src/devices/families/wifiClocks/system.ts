import { env } from '../../../platform/config'
import type { ClockConfig, ClockTcpApi } from '../../../platform/kit/clockApi'
import type { ServerLink } from '../../links/overDeviceServer'
import type { ClockLamp } from '../clockLamps/lamp'
import type { Outcome } from '../outcome'
import { inTurn } from '../shared/inTurn'

export const usualConfig: ClockConfig = { timeMode: 0, syncTimeFlag: 1, bleFlag: 1, pinCodeFlag: 1 }

interface Memory {
  now: { readonly systemConfig: ClockConfig }
  note(change: { systemConfig: ClockConfig }): void
}

/**
 * The clock takes its settings together. From memory they could bring back what another phone has changed since: it would
 * ask for the PIN again, and restart at night.
 */
export function systemOf(link: ServerLink<ClockTcpApi>, last: Memory, { mode, ready, tell }: ClockLamp) {
  let isFresh = false

  function keep({ timeMode, syncTimeFlag, bleFlag, pinCodeFlag }: ClockConfig) {
    isFresh = true
    last.note({ systemConfig: { timeMode, syncTimeFlag, bleFlag, pinCodeFlag } })
  }

  /** At each new link. */
  async function read() {
    isFresh = false
    const answer = await link.ask('getSystemConfigInfo', {})
    if (answer.ok) keep(answer.data)
  }

  /** Of its time it also tells by itself. */
  function now(): ClockConfig {
    const { systemConfig } = last.now
    const { timeMode = systemConfig.timeMode, syncTimeFlag = systemConfig.syncTimeFlag } = mode.value ?? {}
    return { ...systemConfig, timeMode, syncTimeFlag }
  }

  async function send(change: Partial<ClockConfig>): Promise<Outcome> {
    if (!(await ready())) return 'failed'
    if (!isFresh) await read()
    if (!isFresh) return 'failed'
    const config = { ...now(), ...change }
    const { timeMode, syncTimeFlag } = config
    const command = { ...config, pinCode: env.speakerPin }
    const outcome = await tell(() => link.ask('setSystemConfigInfo', command), { timeMode, syncTimeFlag })
    if (outcome === 'done') keep(config)
    return outcome
  }

  return { now, read, set: inTurn(send, () => false).set }
}

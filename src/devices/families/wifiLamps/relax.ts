import { LIGHT_STATUS } from '../../../platform/kit/lampTcpApi'
import { api } from '../../../platform/server/client'
import { getDeviceConfig } from '../../kinds/registry'
import type { Relax } from '../relax'
import type { WifiLamp } from './lamp'

const OPERATION = { stop: 0, start: 2, volume: 4 }
const { relax, off } = LIGHT_STATUS
const LOUDEST = 7

async function list() {
  const answer = await api.relaxCourses()
  return answer.ok ? answer.data.map(({ type }) => type) : undefined
}

export function relaxOf({ device: { deviceType }, link, last, mode, ready, tell }: WifiLamp): Relax {
  const { speaker } = getDeviceConfig(deviceType)
  const now = () => ({
    on: link.state === 'connected' && mode.value?.lightStatus === relax,
    way: last.now.blinkId,
    volume: last.now.relaxVolume,
  })

  return {
    courses: speaker ? { loudest: LOUDEST, list } : undefined,
    get now() {
      return now()
    },
    async set(change) {
      await ready()
      const { on, way, volume } = { ...now(), ...change }
      const starts = change.on || change.way !== undefined
      const operationCode = change.on === false ? OPERATION.stop : starts ? OPERATION.start : OPERATION.volume
      const light = mode.value && { ...mode.value.light, blinkMode: way }
      const then = operationCode === OPERATION.volume ? {} : { lightStatus: on ? relax : off, light }
      const params = { deviceType, operationCode, volume, ...(starts && { mode: way }) }
      const outcome = speaker
        ? await tell('lightBlink2Operate', { params }, then)
        : await tell('lightBlinkOperate', { light: { deviceType, operationCode, colorMode: way } }, then)
      if (outcome === 'done') last.note({ relaxVolume: volume, blinkId: way })
      return outcome
    },
  }
}

import type { MusicLampApi } from '../../../platform/kit/musicLampApi'
import { LIGHT_MODE } from '../../../platform/kit/sceneLampApi'
import { required } from '../../../platform/read'
import { api as server } from '../../../platform/server/client'
import { type NightLightRecord, nightLight } from '../../../platform/server/lampRecords'
import { scoped } from '../../../platform/storage/local'
import { getMonitorDuration } from '../../../platform/time/spans'
import type { NightLight, NightLightSetting } from '../../capabilities/lampSettings'
import { setting } from '../../capabilities/setting'
import { readNightLight, writeNightLight } from '../../protocols/nightLightRecord'
import type { SceneLamp } from '../../protocols/sceneLamps/lamp'
import type { ServerList } from '../../protocols/sceneLamps/serverList'
import { syncedList } from '../../protocols/sceneLamps/syncedList'

const defaultLight: NightLight = {
  on: false,
  start: { hour: 23, minute: 0 },
  end: { hour: 6, minute: 0 },
  brightness: 10,
  colour: { r: 255, g: 0, b: 20, w: 20 },
}

/** A new one has no number yet. */
type Sent = Omit<NightLightRecord, 'seqId'> & Partial<NightLightRecord>
const numbered = (record: Sent) => ({ ...record, seqId: record.seqId ?? 0 })

const OFF = { nightLightFlag: 0 }

/** The night light is stored like the alarms, on the server and in the lamp: as a list with one entry. */
function storeOf({ device: { deviceId }, write }: SceneLamp<MusicLampApi>) {
  const save = (record: Sent) => server.saveNearbyNightLight(numbered(record))
  const onServer: ServerList<Sent> = {
    number: 'seqId',
    async list() {
      const answer = await server.nightLight({ deviceId })
      return answer.ok ? [answer.data.nightLight ?? []].flat() : undefined
    },
    async add(record) {
      const answer = await save(record)
      return answer.ok ? { ok: true, data: {} } : answer
    },
    change: save,
    drop: (record) => save({ ...record, ...OFF }),
  }

  function tellLamp(record: Sent) {
    const { on, start, end, brightness, colour } = readNightLight(numbered(record))
    return write('lightConfig', {
      nightLightFlag: Number(on),
      lightness: brightness,
      ...colour,
      startHour: start.hour,
      startMin: String(start.minute).padStart(2, '0'),
      duration: getMonitorDuration(start, end),
    })
  }
  const inLamp = { write: tellLamp, drop: (record: Sent) => tellLamp({ ...record, ...OFF }) }
  return syncedList(onServer, inLamp, {
    read: required(nightLight),
    key: scoped(deviceId, 'ql438BNightLightArrears'),
    shownAsOff: OFF,
  })
}

/** A change is first saved on the server, then sent to the lamp. */
export function nightLightOf(lamp: SceneLamp<MusicLampApi>): NightLightSetting {
  const { device, api, link, state, tellNow } = lamp
  const store = storeOf(lamp)
  /** The record as the lamp has it. */
  let known: Sent | undefined
  /** The server's number of it, also of a new one that the lamp hasn't accepted yet. */
  let number: number | undefined
  const savedLight = setting<NightLight>(
    async () => {
      const records = await store.list()
      if (records) known = records[0]
      number = known?.seqId ?? number
      return records && (known ? readNightLight(numbered(known)) : defaultLight)
    },
    async (light) => {
      if (!(await state.ready())) return 'failed'
      const { seqId: _, ...change } = writeNightLight(light, device.deviceId)
      const record: Sent = number ? { ...change, seqId: number } : change
      const outcome = await store.save(record, known)
      // A new one has got its number, if the server has saved it.
      number = record.seqId
      if (outcome === 'done') known = record
      // For `unconfirmed` the user would always get an alert, as for an alarm.
      return outcome === 'unconfirmed' ? 'failed' : outcome
    },
  )
  link.whileConnected(() => {
    state.ready().then(async () => (await store.catchUp()) && savedLight.load())
    return () => {}
  })
  let shown = defaultLight

  return Object.assign(savedLight, {
    coloured: true,
    preview(light?: NightLight) {
      shown = light ?? shown
      const { brightness, colour } = shown
      // The lamp expects the colour of a preview in the form of a white light.
      const endData = api().lightData(LIGHT_MODE.white, { ...colour })
      const command = { operation: Number(Boolean(light)), mode: 1, brightness, lightMode: LIGHT_MODE.colour, endData }
      const send = () => tellNow('ligthSwitchOpertaion', command)
      return state.tellPreview({ subject: 'preview', change: {}, wish: {}, isSilent: true, isUrgent: !light, send })
    },
  })
}

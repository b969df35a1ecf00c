/*
 * Plays a lamp that pulls its firmware from the page with numbered requests. `toUpgradeStyle` has
 * to come first, because it picks the lamp that `ask` checks. Once connected, the lamp sends type
 * 1, then type 4 for one part after the other, and type 5 after an empty part. `exitUpgradeStyle`
 * hands the collected bytes over.
 */
import type { BluetoothApi } from '../../src/platform/kit/bluetoothApi'
import type { FetchingApi, FileRequest } from '../../src/platform/kit/firmware'
import type { BluetoothObject } from '../models'
import { type KitPage, linkStates } from './page'

const ANSWER_TIMEOUT = 10_000
const PART_TIME = 100
const TRIES = 3

/** A lamp that fetches its firmware from an iPhone, one part after the other. */
export function fetchingApi(
  page: KitPage,
  name: BluetoothObject,
  connect: BluetoothApi['connectDevice'],
): Omit<FetchingApi, 'DEVICE_CONNECTION_STATE'> {
  const { clock, devices, dialect } = page.world
  const find = (deviceId: string) => devices.all.find((device) => device.deviceId === deviceId)
  let hear: (message: unknown) => void = () => {}
  let lamp: ReturnType<typeof find>
  let received: number[] = []
  let isWhole = false
  let answerTimer: unknown

  const tell = (request: FileRequest) =>
    clock.setTimeout(() => page.tell(`${name}.registerUpgradeCmd`, request, hear), PART_TIME)

  /** Repeats the request when the page doesn't answer in time, and cancels the update after the last try. */
  function ask(request: FileRequest, tries = TRIES) {
    // Drops the pending repeat of the request before. Three repeats follow the first sending, so
    // an unanswered request ends in type 0 after four waits, 40 seconds.
    clock.clearTimeout(answerTimer)
    if (page.closed || !lamp?.radio.linked) return
    answerTimer = clock.setTimeout(
      () => (tries ? ask(request, tries - 1) : tell({ requestType: 0, len: 0, offset: 0 })),
      ANSWER_TIMEOUT,
    )
    tell(request)
  }

  return {
    toUpgradeStyle({ deviceId }) {
      lamp = find(deviceId)
      received = []
      isWhole = false
      lamp?.bluetoothUpdate.makeReady()
    },
    createRv22607BLEConnection(deviceId) {
      const address = find(deviceId)?.state.deviceMac ?? ''
      const { connected } = linkStates(dialect)
      connect(address, undefined, (state) => state === connected && ask({ requestType: 1, len: 0, offset: 0 }))
    },
    registerUpgradeCmd(listen) {
      hear = listen
    },
    parsePostData: (message) => message,
    upgradeMsg({ requestType, len }) {
      if (requestType === 1) ask({ requestType: 4, len, offset: 0 })
      else clock.clearTimeout(answerTimer)
    },
    sendUpgradeData({ data }) {
      received.push(...data)
      const [len, offset] = [data.length, received.length]
      // The offset is the count of bytes so far: 200 bytes after an earlier 400 ask for offset
      // 600.
      if (len) return ask({ requestType: 4, len, offset })
      isWhole = true
      ask({ requestType: 5, len: 0, offset })
    },
    exitUpgradeStyle({ deviceId }) {
      clock.clearTimeout(answerTimer)
      const { newer } = find(deviceId)?.model ?? {}
      // Without the empty part at the end, the bytes received so far are not handed over.
      if (newer && isWhole) lamp?.bluetoothUpdate.takeWhole(newer.version, received)
    },
  }
}

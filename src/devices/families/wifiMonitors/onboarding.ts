/*
 * Chooses how a device of a given kind is added to an account. Kinds with an entry in
 * `overBluetooth` are set up over Bluetooth, and their entry decides how the free places of the
 * bed are found and whether anything follows the binding. Kinds without an entry are reached over
 * their own network through a socket.
 */
import { ask } from '../../../platform/kit/ask'
import { type BluetoothDeviceInfo, type SensorsApi, sensors } from '../../../platform/kit/bluetoothApi'
import { kit } from '../../../platform/kit/kit'
import type { SocketClient } from '../../../platform/kit/sockets'
import { done, type Result } from '../../../platform/result'
import { api as server } from '../../../platform/server/client'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import { MS_PER_SECOND } from '../../../platform/time/units'
import * as codes from '../../kinds/codes'
import { byBluetooth, type Joining } from '../../onboarding/byBluetooth'
import { byOwnNetwork } from '../../onboarding/byOwnNetwork'
import type { AddFailure, BedPlaces, MakeOnboarding } from '../../onboarding/onboarding'

const SIDES = [0, 1]
const bedForOne = done({ places: 1, taken: [], bedType: 1 })

/** The server knows for how many people a mattress was made, and who has bound a side of it. */
async function askServer({ deviceId }: BluetoothDeviceInfo): Promise<Result<BedPlaces, AddFailure>> {
  const answer = await server.getDeviceBindInfo({ deviceId })
  // `why` comes after the spread, so it replaces any reason that the answer itself carries.
  if (!answer.ok) return { ...answer, why: 'refused' }
  const { deviceInfo, bindInfo } = answer.data
  // `useType` counts only if `useTypeFlag` is set: with the flag, a `useType` of 2 gives two
  // places; without it, or without `deviceInfo`, there is one.
  const places = deviceInfo?.useTypeFlag ? deviceInfo.useType : 1
  return done({ places, taken: bindInfo.map(({ leftRight }) => leftRight), wifiName: bindInfo[0]?.wifiName })
}

/** The module fits any bed. It has one sensor for each person. */
const askSensors =
  (api: () => SensorsApi, deviceType: codes.DeviceKindCode) =>
  async (info: BluetoothDeviceInfo): Promise<Result<BedPlaces, AddFailure>> => {
    const { deviceId } = info
    // The sensors are asked one after the other, and the first that isn't connected settles it:
    // the bed is for one, and the server isn't asked. A failed query means `away`, not a missing
    // sensor.
    for (const num of SIDES) {
      const sensor = await ask(api(), 'querySensorState', { deviceType, deviceId, num }, sensors)
      if (!sensor.ok) return { ok: false, why: 'away' }
      if (sensor.data.connectState !== 1) return bedForOne
    }
    // The server's own count is overwritten, as both sensors are connected. If it answers one
    // place with side 0 taken, the result is two places with side 0 taken.
    const bed = await askServer(info)
    return bed.ok ? done({ ...bed.data, places: SIDES.length, bedType: SIDES.length }) : bed
  }

/** Switches off the reaction to snoring, which a former user of this side may have switched on. */
function forgetSnoring({ deviceId, deviceType, deviceSingleORDouble, leftRight = 0 }: BoundDevice) {
  // A record without `leftRight` counts as side 0. The request isn't awaited, so its failure can't
  // hold up the binding.
  if (deviceSingleORDouble !== 'double') return
  server.updateSnoreFlag({ deviceId, deviceType, leftRight, snoreFlag: 0, snInterveneLevel: 1 })
}

const PORT = 65532

type Kind = {
  object: 'r600BleApi' | 'r645wBleApi' | 'k650tvs3BleApi' | 'fjr350BleApi'
  joining: Joining
  bed?: 'askServer' | 'askSensors'
  /** The bed can react to snoring by moving. */
  moves?: true
}

const overBluetooth: Record<codes.DeviceKindCode, Kind | undefined> = {
  [codes.DEVICE_TYPE_R600]: { object: 'r600BleApi', joining: { reportsStatus: true }, bed: 'askServer' },
  [codes.DEVICE_TYPE_R645W]: { object: 'r645wBleApi', joining: { reportsStatus: true }, bed: 'askSensors' },
  [codes.DEVICE_TYPE_FJR350]: {
    object: 'fjr350BleApi',
    joining: { onlineWithin: 120 * MS_PER_SECOND, timeout: 202 * MS_PER_SECOND },
    bed: 'askSensors',
    moves: true,
  },
  [codes.DEVICE_TYPE_K650TVS3]: {
    object: 'k650tvs3BleApi',
    joining: { joinTime: 10 * MS_PER_SECOND, disconnectFirst: true },
  },
}

const onboarding: MakeOnboarding = (kind) => {
  // The empty object lets a kind without an entry be destructured; its missing `object` then
  // selects the device's own network.
  const { object, joining, bed, moves } = overBluetooth[kind] ?? {}
  if (!object) {
    const speak = (socket: SocketClient) => new (kit().K650TVSTcpApi)(socket, kind)
    return { ownNetwork: byOwnNetwork(kind, PORT, speak, 10 * MS_PER_SECOND) }
  }
  // A function, so that `kit()` is called when the API is needed and not while the onboarding is
  // put together.
  const api = () => kit()[object]
  // The cast checks nothing at run time. A kind may be marked `askSensors` only if its API has
  // `querySensorState`.
  const ways = { askServer, askSensors: askSensors(api as () => SensorsApi, kind) }
  return {
    api,
    readBedPlaces: bed && ways[bed],
    setUp: (device) => byBluetooth(device, api, joining),
    afterBinding: moves && forgetSnoring,
  }
}

export default onboarding

/*
 * Chooses the protocol for a Bluetooth monitor by its kind and turns it into the controls that the
 * app uses. `protocolOf` creates the link, the store of nights and the protocol around them, so
 * that all three share one connection. `monitorNearby` then adds battery, live readings and the
 * transfer of nights. Firmware updates go over the same link and therefore wait for a running
 * transfer.
 */
import { advertisedAddress } from '../../../platform/kit/bluetoothAnswers'
import type { FoundDevice } from '../../../platform/kit/bluetoothApi'
import {
  type ClipOnApi,
  clipOn,
  type K650t2Api,
  type MarkingPillowApi,
  markingPillow,
  type PillowApi,
  pillow,
  type W540aApi,
} from '../../../platform/kit/bluetoothMonitors'
import { musicPillow as musicPillowReaders } from '../../../platform/kit/musicPillow'
import type { Readers } from '../../../platform/kit/operation'
import type { BoundDevice } from '../../../platform/server/deviceRecords'
import type { MakeControls } from '../../capabilities/controls'
import { byPhone } from '../../firmware/byPhone'
import type { SendFirmware } from '../../firmware/firmwareFile'
import { inPieces } from '../../firmware/inPieces'
import * as codes from '../../kinds/codes'
import { getDeviceConfig, getDeviceType } from '../../kinds/registry'
import { BluetoothLink } from '../../links/overBluetooth'
import { hasSerialNumber } from '../../links/search'
import { logIn } from '../../protocols/logIn'
import { clipOnProtocol, logInToClipOn } from './clipOns'
import { clipOns, kitObjectOf, type MonitorApi, markingPillows } from './kitObject'
import { monitorNearby } from './monitorNearby'
import { musicPillow } from './musicPillow'
import { nightsMarkedByPhone } from './nightsMarkedByPhone'
import { nightsMarkedByPillow } from './nightsMarkedByPillow'
import { markingPillowProtocol, pillowProtocol } from './pillows'
import type { MonitorProtocol } from './protocol'

declare module '../../kinds/deviceConfig' {
  interface Families {
    /**
     * `kitObjectOf` reads `bleApi` from the configuration of the kind to find the kit object.
     */
    bluetoothMonitors: OverBluetooth & { bleApi: MonitorApi }
  }
}

/**
 * The latex pillow is identified by its name and by the address that it advertises, since a neighbour may have one,
 * too.
 */
const hasAddress =
  ({ macAddr }: BoundDevice) =>
  (found: FoundDevice) =>
    getDeviceType(found.name) === codes.DEVICE_TYPE_KM350 && advertisedAddress(found) === macAddr

const isDevice = (device: BoundDevice) =>
  device.deviceType === codes.DEVICE_TYPE_KM350 ? hasAddress(device) : hasSerialNumber(device)

/**
 * Of the pillows, only these two kinds get `needsUser`; for a W540A it is `false`. Clip-ons don't
 * use this function and set it themselves.
 */
const pillowLink = <Api extends PillowApi>(device: BoundDevice, api: () => Api, readers: Readers<Api>) =>
  new BluetoothLink<Api>(device, {
    api,
    readers,
    infoCall: 'getDeviceInfo',
    matches: isDevice(device),
    logIn,
    needsUser: [codes.DEVICE_TYPE_KM350, codes.DEVICE_TYPE_W672M].includes(device.deviceType),
  })

/**
 * The order matters: clip-ons are recognised by their configuration, three pillows by their code,
 * and whatever remains is taken for a marking pillow. A new kind whose `bleApi` isn't in the list
 * of its branch makes `kitObjectOf` throw here, before any message is sent. For example,
 * 'w540aBleApi' would fail in the last branch, since `markingPillows` lacks it.
 */
function protocolOf(device: BoundDevice): MonitorProtocol {
  const { deviceType } = device
  if (getDeviceConfig(deviceType).clipOn) {
    const link = new BluetoothLink<ClipOnApi>(device, {
      api: kitObjectOf(deviceType, clipOns),
      readers: clipOn,
      infoCall: 'getSystemInfo',
      matches: isDevice(device),
      logIn: logInToClipOn,
      needsUser: true,
    })
    const nightStore = nightsMarkedByPhone(link, (api, record) => api.downloadHistoryData(record), device)
    return clipOnProtocol(link, nightStore, device)
  }
  if (deviceType === codes.DEVICE_TYPE_W540A) {
    const link = pillowLink<W540aApi>(device, kitObjectOf(deviceType, ['w540aBleApi']), pillow)
    // The kit has a separate download call for each of these pillows, so the store of nights is
    // given the right one.
    const nightStore = nightsMarkedByPhone(link, (api, record) => api.downloadW540aHistoryData(record), device)
    return pillowProtocol(link, nightStore, device)
  }
  if (deviceType === codes.DEVICE_TYPE_K650T2) {
    const link = pillowLink<K650t2Api>(device, kitObjectOf(deviceType, ['k650t2BleApi']), pillow)
    const nightStore = nightsMarkedByPhone(link, (api, record) => api.downloadK650t2HistoryData(record), device)
    return pillowProtocol(link, nightStore, device)
  }
  if (deviceType === codes.DEVICE_TYPE_W672M) {
    const link = pillowLink(device, kitObjectOf(deviceType, ['w672mBleApi']), musicPillowReaders)
    // The order of the spreads counts: where both objects have a member of the same name, the one
    // from `musicPillow` wins.
    return { ...markingPillowProtocol(link, nightsMarkedByPillow(link, device), device), ...musicPillow(link, device) }
  }
  const link = pillowLink<MarkingPillowApi>(device, kitObjectOf(deviceType, markingPillows), markingPillow)
  return markingPillowProtocol(link, nightsMarkedByPillow(link, device), device)
}

/** Monitors on Bluetooth. */
const controls: MakeControls = (device) => {
  const protocol = protocolOf(device)
  const { link, firmware, wholeFile, afterUpgrade, soundsVersion, more } = protocol
  // `waitForNights` is split off because it serves only the updates below and isn't part of the
  // monitor that the app sees.
  const { waitForNights, ...monitor } = monitorNearby(protocol, device)
  /** An update would interrupt a running sync, so it waits for its end. */
  const updateAfterSync = (send: SendFirmware) => {
    const waitAndSend: SendFirmware = async (attempt, ...file) => {
      // Without a transfer this resolves at once. If a second transfer is queued behind the first,
      // it waits for the second, because `monitorNearby` keeps the end of the latest.
      await attempt.until(waitForNights())
      return send(attempt, ...file)
    }
    return byPhone(link, device, waitAndSend, afterUpgrade)
  }
  return {
    link,
    monitor,
    firmware: updateAfterSync(inPieces(link, firmware)),
    firmwareAtOnce: wholeFile && updateAfterSync(wholeFile),
    soundsVersion,
    ...more,
  }
}

export default controls

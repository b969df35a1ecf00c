/*
 * Answers the requests about devices: the product list, binding and unbinding, and the details of
 * a bound device. The handlers turn the text of a request into numbers where needed and leave the
 * bindings to `server.devices`, which is the state they share. A handler that changes an existing
 * binding gets it through `held` first, so a user without that binding is refused before anything
 * is written. Questions about the other side of a bed go through `onSide` instead.
 */
import { fromBase64 } from '../../src/platform/base64'
import { type Model, models } from '../models'
import type { BoundDevice } from './devices'
import { offers } from './firmware'
import type { Call, Routes } from './server'
import { dateAndTime } from './time'

/**
 * Gives the stored binding and not a copy, so a handler that assigns to it changes what the server
 * keeps. Throws 2025 when the user has no binding of this device.
 */
const held = ({ account, fields, server }: Call) => server.devices.own(account.userId, fields.deviceId)

/**
 * The side has to become a number, because the bindings are compared with `===`: the text "1"
 * would match no one. Undefined when the side is free.
 */
const onSide = ({ fields, server }: Call) => server.devices.onSide(fields.deviceId, Number(fields.leftRight))

/** The device in the request, with numbers as numbers. */
function deviceFrom({ clock, fields, given }: Call) {
  const { deviceId, deviceName, deviceType, deviceVersion } = fields
  const { leftRight, bedType, snoreFlag, macAddr = '', wifiName = '', ext = '' } = given
  const device: Partial<BoundDevice> = {
    createTime: dateAndTime(clock.now()),
    leftRight: Number(leftRight ?? 0),
    bedType: Number(bedType ?? 1),
    snoreFlag: Number(snoreFlag ?? 0),
    deviceSingleORDouble: given.deviceSingleORDouble === 'double' ? 'double' : 'single',
    macAddr,
    wifiName,
    ext,
  }
  // `snInterveneLevel` isn't set here, not even to undefined, so that `newDevice` can fill in its
  // default of 1. The type must be a number, since `bind` compares it strictly with the types the
  // user already has.
  return { ...device, deviceId, deviceName, deviceVersion, deviceType: Number(deviceType) }
}

/** All monitors without Wi-Fi run on a battery, and those with Wi-Fi have sides or measure something more. */
function sortOf({ battery, sides, notices }: Model) {
  // The battery decides first: a model with a battery and `notices` still counts among the pillows
  // and monitors.
  if (battery) return 'Pillows and monitors'
  return sides || notices ? 'Beds and monitors' : 'Lamps'
}

/** The product list from which a user chooses a new device. */
function categories() {
  // Only models with a `twin` are offered. The set keeps the order in which the sorts first occur,
  // and since it is made from the products, no category is empty.
  const products = Object.values<Model>(models).filter(({ twin }) => twin)
  return [...new Set(products.map(sortOf))].map((name) => ({
    name,
    deviceList: products
      .filter((model) => sortOf(model) === name)
      .map(({ name, code }) => ({ name, imageUrl: '', deviceTypeList: [code] })),
  }))
}

export const deviceRoutes: Routes = {
  'POST /pro/device/devicelist': () => ({ deviceCategory: categories() }),
  'GET /pro/account/device/info': ({ account, server }) => server.devices.of(account.userId),
  'POST /pro/account/device/bind': (call) => call.server.devices.bind(call.account.userId, deviceFrom(call)),
  'POST /pro/account/device/unbind': (call) => call.server.devices.drop(held(call)),
  'POST /pro/account/device/version'(call) {
    // Called only for its refusal. It has to come before the change, which applies to the bindings
    // of all users of the device.
    held(call)
    call.server.devices.tellVersion(call.fields.deviceId, call.fields.deviceVersion)
  },
  'POST /pro/account/device/wifi'(call) {
    const { wifiName, newWifiName } = call.given
    // The new name comes in Base64 and wins over the plain one. An empty `newWifiName` counts as
    // missing, and without either name the stored name becomes empty.
    const name = newWifiName ? fromBase64(newWifiName) : (wifiName ?? '')
    held(call)
    // Both users of a bed share its Wi-Fi, so the name goes into each binding and not just the
    // caller's.
    for (const { device } of call.server.devices.bindings(call.fields.deviceId)) device.wifiName = name
  },
  'POST /pro/account/device/deviceBindInfo'({ fields, server }) {
    const devices = server.devices.bindings(fields.deviceId).map(({ device }) => device)
    return {
      deviceInfo: { useTypeFlag: 1, useType: server.devices.isForTwo(fields.deviceId) ? 2 : 1 },
      bindInfo: devices.map(({ leftRight, snoreFlag, wifiName }) => ({ leftRight, snoreFlag, wifiName })),
    }
  },
  'POST /pro/account/device/snore/update'(call) {
    const own = held(call)
    const { snInterveneLevel } = call.given
    // Without a level in the request the stored one stays. The flag is set in any case, and for
    // some models that switches off the other side.
    if (snInterveneLevel) own.device.snInterveneLevel = Number(snInterveneLevel)
    call.server.devices.setSnoring(own, Number(call.fields.snoreFlag))
  },

  'POST /pro/device/api/bind/info'(call) {
    const other = onSide(call)
    if (!other) return { userId: 0, nickname: '', avatar: '', gender: 0 }
    const { nickname, avatar, gender } = call.server.accounts.user(other.userId).user
    return { userId: other.userId, nickname, avatar, gender }
  },
  'POST /pro/device/data/share/get': (call) => ({ dataShareFlag: onSide(call)?.dataShareFlag ?? 1 }),
  'POST /pro/device/data/share/update'(call) {
    // The flag belongs to the user's own binding. The partner reads it by side, with 0 for shared,
    // and a free side answers 1.
    held(call).dataShareFlag = Number(call.fields.dataShareFlag)
  },

  // The server spells it like this.
  'POST /pro/version/h5DevcieVersion/get'({ account, fields, server }) {
    // The ids come as one text with commas. The filter runs over the user's own devices, so ids of
    // other devices drop out without a refusal.
    const asked = fields.deviceIds.split(',')
    const devices = server.devices.of(account.userId).filter(({ deviceId }) => asked.includes(deviceId))
    return offers(devices.map(({ deviceType }) => deviceType))
  },
}

/*
 * Answers the requests about lamps: alarms, night light, scent times, dark hours and other
 * settings. Handlers read the request, mostly through `numbers`, and store the result in
 * `server.lamps`, by device or by alarm. Those that change a device's settings check with `own`
 * that the user has bound it. For Wi-Fi lamps the same work is wrapped in `andTell`, which passes
 * the change on afterwards.
 */
import { modelOf } from '../models'
import type { AlarmRecord, NightLight, ScentTime } from './lampSettings'
import type { Call, Route, Routes } from './server'
import { dateAndTime } from './time'

/** Fields that belong to the request, or are stored elsewhere. */
const NO_SETTINGS = ['cookie', 'userId', 'plat', 'deviceId', 'createDate', 'updateDate', 'updateTimeStamp']

/**
 * Keeps just the values that are numbers. From hour "7", volum "", name "x" and deviceId "38" only
 * hour 7 is left. The empty text needs its own test, because `Number('')` is 0 and would be stored
 * as a real setting. The clock routes use this as well.
 */
export const numbers = ({ given }: Call) =>
  Object.fromEntries(
    Object.entries(given)
      .filter(([name, value]) => !NO_SETTINGS.includes(name) && value !== '' && !Number.isNaN(Number(value)))
      .map(([name, value]) => [name, Number(value)]),
  )

const two = (text: string) => text.padStart(2, '0')

/** The device's id. Refuses when the device isn't the user's own. */
const own = ({ account, fields, server }: Call) => server.devices.own(account.userId, fields.deviceId).device.deviceId

function addAlarm(call: Call) {
  const { account, fields, server } = call
  for (const name of ['hour', 'minute', 'weekday', 'isOpen', 'deviceType']) void fields[name]
  const seqid = server.lamps.newNumber()
  // The new `seqid` comes after the spread, so it replaces one that the request may contain.
  server.lamps.keepAlarm(account.userId, own(call), { ...numbers(call), seqid } as AlarmRecord)
  return { seqid }
}

function changeAlarm(call: Call) {
  const { account, fields, server } = call
  // The device is taken from the stored alarm and not from the request, so a change can't move an
  // alarm to another device.
  const { deviceId, record } = server.lamps.ownAlarm(account.userId, Number(fields.seqid))
  // Fields missing from the request keep their old values: an alarm at 7:30 that gets only hour 8
  // rings at 8:30.
  server.lamps.keepAlarm(account.userId, deviceId, { ...record, ...numbers(call) })
  return { seqid: record.seqid }
}

/**
 * Returns the device's id, because after the deletion the alarm can't be looked up any more and
 * the Wi-Fi route still has to tell the lamp.
 */
function dropAlarm({ account, fields, server }: Call) {
  const alarm = server.lamps.ownAlarm(account.userId, Number(fields.seqid))
  server.lamps.dropAlarm(alarm)
  return alarm.deviceId
}

/** Wi-Fi lamps and Bluetooth lamps have different paths for their alarms. */
const alarmsOf =
  (onWifi: boolean): Route['work'] =>
  ({ account, server }) =>
    server.lamps
      .alarmsOfUser(account.userId)
      .filter(({ deviceType }) => !!modelOf(Number(deviceType))?.server === onWifi)

function keepNightLight(call: Call) {
  const { clock, fields, server } = call
  const { lightRGB } = fields
  const settings = server.lamps.of(own(call))
  // A device has one night light, which keeps its number through all changes. Only the first one
  // takes a new number.
  const seqId = settings.nightLight?.seqId ?? server.lamps.newNumber()
  // Replaces the whole record, so a setting missing from the request is lost. `lightRGB` is added
  // as text, since `numbers` would convert it or drop it.
  settings.nightLight = { ...(numbers(call) as unknown as NightLight), lightRGB, seqId, updated: clock.now() }
}

function keepScentTime(call: Call, seqId: number) {
  for (const name of ['deviceType', 'startHour', 'startMin', 'lastMin', 'status']) void call.fields[name]
  const settings = call.server.lamps.of(own(call))
  // Serves both adding and changing. With a known number the old entry is taken out and the new
  // one goes to the end; with a new number nothing is taken out.
  const others = (settings.scentTimes ?? []).filter((time) => time.seqId !== seqId)
  settings.scentTimes = [...others, { ...(numbers(call) as unknown as ScentTime), seqId }]
  return { seqId }
}

/** For Wi-Fi lamps: the server sends each change on to the lamp. */
const andTell =
  (work: (call: Call) => unknown): Route['work'] =>
  (call) => {
    // The work comes first, so that the lamp is told about the new state. If the work refuses, the
    // lamp hears nothing. If telling the lamp fails, that error becomes the answer.
    const answer = work(call)
    call.server.lamps.tellLamp(call.fields.deviceId)
    return answer
  }

export const lampRoutes: Routes = {
  'GET /pro/ql461/clock/config/get': alarmsOf(true),
  'POST /pro/ql461/clock/config/add': andTell(addAlarm),
  'POST /pro/ql461/clock/config/update': andTell(changeAlarm),
  'POST /pro/ql461/clock/config/del': (call) => call.server.lamps.tellLamp(dropAlarm(call)),

  'GET /pro/scene/clock/get': alarmsOf(false),
  'GET /pro/scene/clock/config/get': alarmsOf(false),
  'POST /pro/scene/clock/add': addAlarm,
  'GET /pro/scene/clock/add': addAlarm,
  'POST /pro/scene/clock/update': changeAlarm,
  'POST /pro/scene/clock/del'(call) {
    // The braces matter: the id that `dropAlarm` returns is for the Wi-Fi route and doesn't belong
    // in this answer.
    dropAlarm(call)
  },

  'GET /pro/device/aromaOpenSetting': ({ fields, server }) =>
    (server.lamps.of(fields.deviceId).scentTimes ?? []).map((time) => ({ ...time, deviceId: fields.deviceId })),
  'POST /pro/device/aromaOpenSetting/insert': (call) => keepScentTime(call, call.server.lamps.newNumber()),
  'POST /pro/device/aromaOpenSetting/update': (call) => keepScentTime(call, Number(call.fields.seqId)),
  'POST /pro/device/aromaOpenSetting/del'({ account, fields, server }) {
    // Searches only the user's own devices for the number. The result has the stored settings and
    // the place in their list, which is why the entry can be cut out directly.
    const { settings, place } = server.lamps.ownScentTime(
      server.devices.of(account.userId).map(({ deviceId }) => deviceId),
      Number(fields.seqId),
    )
    settings.scentTimes?.splice(place, 1)
  },

  'GET /pro/scene/nightlight/get'({ fields: { deviceId }, server }) {
    // The time of the change is taken out of the answer and sent as both dates instead. Without a
    // stored night light it is undefined, and the answer is null.
    const { updated, ...nightLight } = server.lamps.of(deviceId).nightLight ?? {}
    const date = updated && dateAndTime(updated)
    return { nightLight: date ? { ...nightLight, deviceId, createDate: date, updateDate: date } : null }
  },
  'POST /pro/scene/nightlight/tcp/update': andTell(keepNightLight),
  'POST /pro/scene/nightlight/update': keepNightLight,

  'GET /pro/other/clockdormancy/get': ({ fields, server }) =>
    server.lamps.of(fields.deviceId).darkHours ?? {
      sleepFlag: 0,
      sleepStarttime: '22:00',
      sleepEndtime: '07:00',
    },
  'POST /pro/other/clockdormancy/replace': andTell((call) => {
    const { fields, given } = call
    // `isOpen` wins over `sleepFlag` when the request has it. Hours and minutes are padded to two
    // digits: "7" and "5" become "07:05".
    call.server.lamps.of(own(call)).darkHours = {
      sleepFlag: Number(given.isOpen ?? fields.sleepFlag),
      sleepStarttime: `${two(fields.startHour)}:${two(fields.startMinute)}`,
      sleepEndtime: `${two(fields.endHour)}:${two(fields.endMinute)}`,
    }
  }),

  'GET /pro/config/device/setting/info/v2'({ fields: { deviceId, deviceType }, server }) {
    const { items } = server.lamps.of(deviceId)
    // An item that was never set is null. Its name and device aren't stored with it and are added
    // here.
    const item = (settingItem: string) =>
      items[settingItem] ? { ...items[settingItem], settingItem, deviceId, deviceType: Number(deviceType) } : null
    return { centerButton: item('centerButton'), wave: item('wave'), hover: item('hover') }
  },
  'POST /pro/config/device/setting/update'(call) {
    const { seqid, settingItem, settingValue } = call.fields
    // A missing, empty or zero `seqid` means a new item, which gets a fresh number. Any other
    // number is kept.
    const number = Number(seqid) || call.server.lamps.newNumber()
    // Items are stored by name, so a second "wave" for the same device replaces the first.
    call.server.lamps.of(own(call)).items[settingItem] = { seqid: number, settingValue }
  },

  'GET /pro/pressure/data/byUserId': () => ['NORMAL', 'CONCENT', 'DEEP_RELAX'].map((type) => ({ type })),
}

/*
 * Cuts the answers of the simulated server down to the fields that an app may rely on. asPromised
 * looks up the request name in a table of special rules. A rule has the last word on its answer,
 * while answers without a rule lose their empty fields and become undefined if nothing is left.
 */
import type { Checksum, FirmwareUpgradeInfo } from '../../src/platform/server/deviceRecords'
import type { Asked } from './request'

type Fields = Record<string, unknown>

/**
 * The type of null is 'object' too, so it needs a test of its own.
 */
const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * 0, false and {} do not count as empty and stay in the answer. A single space stays too, and the
 * login rule uses this to keep the email field of a user without an address.
 */
const isEmpty = (value: unknown) => value == null || value === '' || (Array.isArray(value) && !value.length)

/** Removes all empty fields, since the real server may leave them out. */
function withoutEmpty(value: unknown): unknown {
  // Items of a list are cleaned but never removed, so its length and order stay: [null, { a: '' }]
  // becomes [null, {}].
  if (Array.isArray(value)) return value.map(withoutEmpty)
  if (!isRecord(value)) return value
  const members = Object.entries(value).map(([name, member]) => [name, withoutEmpty(member)])
  return Object.fromEntries(members.filter(([, member]) => !isEmpty(member)))
}

/**
 * Names that the record lacks are skipped, not added as undefined.
 */
const pick = (record: Fields, names: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => names.includes(name)))

/** Success without data. */
const done = () => undefined
/**
 * Turns the checksum into hexadecimal text without a prefix: 255 becomes 'ff'.
 */
const inText = (checksum: Checksum) => Number(checksum).toString(16)
/** Keeps all fields, also empty lists. */
const whole = (data: unknown) => data

/** Answers of which the real server may give fewer fields, or in which a flag may have another form. */
const promises: Partial<Record<`${string} /${string}`, (data: never, call: Asked) => unknown>> = {
  'POST /pro/account/login': ({ user, ...login }: { user: Fields }) =>
    withoutEmpty({ ...login, user: { ...user, email: user.email || ' ' } }),
  'POST /pro/account/register/registerWithCode': ({ user }: { user: Fields }) => ({
    user: pick(user, ['userId', 'email', 'mobile', 'nickname', 'gender']),
  }),
  'POST /pro/account/user/edit': (user: Fields, { given }) => pick(user, Object.keys(given)),

  'GET /pro/account/device/info': whole,
  'POST /pro/account/device/deviceBindInfo': ({ deviceInfo, bindInfo }: { deviceInfo: Fields; bindInfo: unknown }) => ({
    deviceInfo: { ...deviceInfo, useTypeFlag: true },
    bindInfo,
  }),
  'POST /pro/device/api/bind/info': (person: Fields) => (person.userId ? withoutEmpty(person) : undefined),
  'POST /pro/version/h5DevcieVersion/get': (offers: FirmwareUpgradeInfo[]) =>
    offers.map((offer) => ({ ...offer, crcDes: inText(offer.crcDes), crcBin: inText(offer.crcBin) })),
  'POST /pro/scene/update': done,

  'POST /pro/ql461/clock/config/add': done,
  /** Older alarms lack the time at which they were set. */
  'GET /pro/scene/clock/get': (alarms: Fields[]) =>
    withoutEmpty(alarms.map((alarm) => ({ ...alarm, updateTimeStamp: undefined }))),
  'GET /pro/scene/clock/add': done,
  'POST /pro/scene/clock/update': done,
  'POST /pro/device/aromaOpenSetting/update': done,
  'GET /pro/config/device/setting/info/v2': (items: Fields) =>
    Object.values(items).some(Boolean) ? withoutEmpty(items) : undefined,

  'GET /pro/data/history/h5/score': whole,
  'GET /pro/data/history/h5/cal4WeekMonth': whole,
  'GET /pro/data/history/h5/query': ({ demoHistory, ...night }: Fields) =>
    withoutEmpty({ ...night, demoHistory: demoHistory ? 'demo' : undefined }),
}

/** Reduces an answer to what the real server must give. */
export function asPromised(name: `${string} /${string}`, data: unknown, call: Asked): unknown {
  const promise = promises[name]
  // The result is not cleaned again. Otherwise `whole` could not keep its empty lists.
  if (promise) return promise(data as never, call)
  const rest = withoutEmpty(data)
  return isEmpty(rest) ? undefined : rest
}

/*
 * Fills a new world with accounts, one friendship, device bindings and past nights, and sums up a
 * user in one line of text. The accounts come first, because everything after them is stored under
 * the userId that accounts.add returns. The helpers then bind devices whose identity comes from
 * the model data, and some of them also give a device the monitor role. describePerson reads the
 * same stores when it is called, so later bindings and nights change its text.
 */
import { identityOf, type Kind } from '../models'
import { type Account, nameOf } from './accounts'
import { longHistory, manyMonitors, usualNights } from './pastNights'
import type { Server } from './server'

/** Creates the accounts of a new world. */
export function addPeople(server: Server, now: number) {
  const { accounts, friends, nights } = server
  const anna = accounts.add({
    names: ['anna@example.com'],
    password: 'moonlight1',
    user: { nickname: 'Anna', gender: 2, birthday: '1990-05-12 00:00:00', avatar: '', height: 168, weight: 60 },
  })
  const ben = accounts.add({
    names: ['ben@example.com'],
    password: 'starlight2',
    user: { nickname: 'Ben', gender: 1, birthday: '1988-11-03 00:00:00', avatar: '', height: 183, weight: 82 },
  })
  // The only account here with a region, which describePerson compares with 'CN'. The result is
  // not kept, because no friend, device or night is added for this user below.
  accounts.add({
    names: ['+86 13800001111', 'mei@example.com'],
    password: 'yueliang3',
    region: 'CN',
    country: 'CN',
    user: { nickname: '小美', gender: 2, birthday: '1994-02-08 00:00:00', avatar: '', height: 163, weight: 52 },
  })
  const chloe = accounts.add({
    names: ['chloe@example.com'],
    password: 'clairdelune4',
    country: 'FR',
    user: { nickname: 'Chloé', gender: 2, birthday: '1979-07-21 00:00:00', avatar: '', height: 171, weight: 66 },
  })
  accounts.add({
    names: ['noah@example.com'],
    password: 'firefly5',
    user: { nickname: 'Noah', gender: 1, birthday: '1991-01-30 00:00:00', avatar: '', height: 179, weight: 74 },
  })
  const nina = accounts.add({
    names: ['nina@example.com'],
    password: 'halfmoon6',
    user: { nickname: 'Nina', gender: 2, birthday: '1985-09-17 00:00:00', avatar: '', height: 166, weight: 58 },
  })
  const otto = accounts.add({
    names: ['otto@example.com'],
    password: 'longnight7',
    user: { nickname: 'Otto', gender: 1, birthday: '1969-04-02 00:00:00', avatar: '', height: 176, weight: 79 },
  })
  const omar = accounts.add({
    names: ['omar@example.com'],
    password: 'daydream7',
    user: { nickname: 'Omar', gender: 1, birthday: '1972-06-02 00:00:00', avatar: '', height: 176, weight: 88 },
  })
  const ida = accounts.add({
    names: ['ida@example.com'],
    password: 'nightlamp8',
    user: { nickname: 'Ida', gender: 2, birthday: '1983-12-13 00:00:00', avatar: '', height: 170, weight: 64 },
  })
  const lena = accounts.add({
    names: ['lena@example.com'],
    password: 'dawnlight9',
    user: { nickname: 'Lena', gender: 2, birthday: '1996-09-23 00:00:00', avatar: '', height: 172, weight: 64 },
  })
  // The acting user comes first in both calls: Chloe asks Anna, then Anna agrees to Chloe. The
  // request has to exist before the consent. Friendship is one of the ways in which mayRead lets a
  // user see the nights of another.
  friends.ask(chloe.userId, anna.userId)
  friends.agree(anna.userId, chloe.userId)
  demoHome(server, anna.userId, ben.userId)
  monitorsOnBatteries(server, nina.userId)
  motionBed(server, omar.userId)
  clocks(server, ida.userId)
  // A lamp without a speaker has other alarms.
  server.devices.bind(lena.userId, bought('QL461'))
  usualNights(nights, anna.userId, now)
  usualNights(nights, ben.userId, now)
  // Nights do not depend on bindings: Chloe and Otto get some although no device is bound to them
  // here.
  manyMonitors(nights, chloe.userId, now)
  longHistory(nights, otto.userId, now)
}

/** The first device of a kind, as a phone binds it. */
function bought(kind: Kind) {
  // The kind is the only input, so a caller cannot ask for another device of the same kind. That
  // is why each user above has kinds of their own, apart from the mattress that demoHome shares on
  // purpose.
  const { deviceId, deviceName, deviceType, version } = identityOf(kind)
  return { deviceId, deviceName, deviceType, deviceVersion: version }
}

/** A bed for two users, and more devices for the first of them. */
function demoHome({ devices, scenes }: Server, userId: number, partner: number) {
  // One object serves both sleepers, so both bindings carry the same deviceId. describePerson
  // finds the partner through this. `as const` keeps 'double' a literal type instead of a plain
  // string.
  const mattress = { ...bought('R600'), bedType: 2, deviceSingleORDouble: 'double' } as const
  devices.bind(userId, mattress)
  devices.bind(partner, { ...mattress, leftRight: 1 })
  for (const sleeper of [userId, partner]) scenes.setRole(sleeper, 'monitor', mattress)

  const own = (kind: Kind, createTime: string) => devices.bind(userId, { ...bought(kind), createTime })
  own('K650TVS3', '2025-02-08 18:30:00')
  own('QL461A', '2025-02-14 19:05:00')
  own('TD650W', '2025-03-01 11:20:00')
  own('VEY2_B', '2025-03-22 16:45:00')
}

/** Monitors without Wi-Fi, which store their nights until a phone fetches them. */
function monitorsOnBatteries({ devices, scenes }: Server, userId: number) {
  const pillow = bought('W318T')
  devices.bind(userId, { ...pillow, createTime: '2025-02-08 18:30:00' })
  devices.bind(userId, { ...bought('TULME2T'), createTime: '2025-02-09 18:30:00' })
  scenes.setRole(userId, 'monitor', pillow)
}

/** A motion bed that detects snoring. */
function motionBed({ devices, scenes }: Server, userId: number) {
  // The flag is part of the object, so the binding and the monitor role both get it.
  const bed = { ...bought('FJR350'), snoreFlag: 1, createTime: '2025-02-08 18:30:00' }
  devices.bind(userId, bed)
  scenes.setRole(userId, 'monitor', bed)
}

/** Lamps with a clock, over Bluetooth. */
function clocks({ devices }: Server, userId: number) {
  devices.bind(userId, { ...bought('TD640B'), createTime: '2025-02-08 18:30:00' })
  devices.bind(userId, { ...bought('VEY_RVB_7'), createTime: '2025-02-09 18:30:00' })
  // This one has the newest firmware already.
  devices.bind(userId, { ...bought('VEY_RVB'), deviceVersion: '1.08', createTime: '2025-02-10 18:30:00' })
}

/**
 * 0 gives "no devices", 1 gives "1 device" and 3 gives "3 devices". The plural just adds an s, so
 * it suits regular nouns only.
 */
const some = (count: number, what: string) => `${count || 'no'} ${what}${count === 1 ? '' : 's'}`

/** A short description of a user, for the panel beside the phone. */
export function describePerson({ accounts, devices, nights }: Server, { userId, region }: Account): string {
  const own = devices.of(userId)
  // Collects the bindings of all devices of this user and takes the first that belongs to somebody
  // else. For Anna this is Ben's binding of the mattress. Without a shared device it is undefined,
  // and the text leaves that part out.
  const beside = own.flatMap(({ deviceId }) => devices.bindings(deviceId)).find((held) => held.userId !== userId)
  return [
    ...(region === 'CN' ? ['lives in mainland China'] : []),
    ...(beside ? [`sleeps beside ${nameOf(accounts.user(beside.userId))}`] : []),
    some(own.length, 'device'),
    some(nights.count(userId), 'night'),
  ].join(', ')
}

import { manyMonitors, usualNights } from './pastNights'
import type { Server } from './server'

/** Who has an account in a new world. The country decides which server keeps it. */
export function moveIn(server: Server, now: number) {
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
  friends.ask(chloe.userId, anna.userId)
  friends.agree(anna.userId, chloe.userId)
  demoHome(server, anna.userId, ben.userId)
  usualNights(nights, anna.userId, now)
  usualNights(nights, ben.userId, now)
  manyMonitors(nights, chloe.userId, now)
}

const mattress = {
  deviceId: '38000001',
  deviceName: 'R600000000038',
  deviceType: 38,
  deviceVersion: '1.50',
  bedType: 2,
  deviceSingleORDouble: 'double',
} as const

/** A bed for two, and devices of the first user alone. */
function demoHome({ devices, scenes }: Server, userId: number, partner: number) {
  devices.bind(userId, mattress)
  devices.bind(partner, { ...mattress, leftRight: 1 })
  for (const sleeper of [userId, partner]) scenes.setRole(sleeper, 'monitor', mattress)

  const own = (deviceType: number, deviceId: string, deviceName: string, deviceVersion: string, createTime: string) =>
    devices.bind(userId, { deviceId, deviceName, deviceType, deviceVersion, createTime })
  own(20489, '89000001', 'KTV3000000089', '1.20', '2025-02-08 18:30:00')
  own(41, '41000001', 'QL46A00000041', '1.12', '2025-02-14 19:05:00')
  own(53, '53000001', 'TD55W00000053', '1.42', '2025-03-01 11:20:00')
  own(11, '11000001', 'QL80000000011', '2.04', '2025-03-22 16:45:00')
}

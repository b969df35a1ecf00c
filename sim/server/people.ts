import { type Account, newAccount } from './accounts'

/** Who has an account in a new world. */
export const people = (): Account[] => [
  newAccount(1001, {
    names: ['anna@example.com'],
    password: 'moonlight1',
    user: { nickname: 'Anna', gender: 2, birthday: '1990-05-12 00:00:00', avatar: '', height: 168, weight: 60 },
  }),
  newAccount(1002, {
    names: ['ben@example.com'],
    password: 'starlight2',
    user: { nickname: 'Ben', gender: 1, birthday: '1988-11-03 00:00:00', avatar: '', height: 183, weight: 82 },
  }),
  newAccount(1003, {
    names: ['+86 13800001111', 'mei@example.com'],
    password: 'yueliang3',
    region: 'CN',
    country: 'CN',
    user: { nickname: '小美', gender: 2, birthday: '1994-02-08 00:00:00', avatar: '', height: 163, weight: 52 },
  }),
  newAccount(1004, {
    names: ['chloe@example.com'],
    password: 'clairdelune4',
    country: 'FR',
    user: { nickname: 'Chloé', gender: 2, birthday: '1979-07-21 00:00:00', avatar: '', height: 171, weight: 66 },
  }),
]

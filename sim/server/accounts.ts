import { remember, type World } from '../world'
import type { Call, Region } from './server'

export interface Account {
  userId: number
  region: Region
  country: string
  /** Login names: e-mail addresses, or "+86 " and a number. */
  names: string[]
  password: string
  user: { nickname: string; gender: number; birthday?: string; avatar: string; height: number; weight: number }
  userExt: Record<string, string | number>
  remind: { flag: number; hour: number; minute: number; weekday: string }
  pushFlag: number
  pushFriendFlag: number
}

export const newAccount = (userId: number, more: Partial<Account> & Pick<Account, 'names' | 'password'>): Account => ({
  userId,
  region: 'OTHER',
  country: 'DE',
  user: { nickname: '', gender: 0, avatar: '', height: 0, weight: 0 },
  userExt: {
    sleepTime: '22:00',
    wakeupTime: '08:00',
    weightType: 1,
    heightType: 1,
    targetOfSleep: 480,
    temperatureType: 1,
    timeType: 24,
  },
  remind: { flag: 1, hour: 22, minute: 0, weekday: '127' },
  pushFlag: 1,
  pushFriendFlag: 1,
  ...more,
})

const anna = () =>
  newAccount(1001, {
    names: ['anna@example.com'],
    password: 'moonlight1',
    user: { nickname: 'Anna', gender: 2, birthday: '1990-05-12 00:00:00', avatar: '', height: 168, weight: 60 },
  })

/** Accounts of both regions, and who is logged in with which cookie. */
export class Accounts {
  private readonly memory

  constructor(world: World) {
    this.memory = remember(world.memory, 'accounts', () => ({
      list: [anna()],
      /** User by `sid`. */
      logins: {} as Record<string, number>,
    }))
  }

  get list() {
    return this.memory.list
  }

  named = (username: string, region?: Region) =>
    this.list.find(({ names, region: home }) => names.includes(username) && (!region || home === region))

  /** A new login leaves the earlier ones valid. */
  logIn(account: Account): string {
    const sid = `S${Object.keys(this.memory.logins).length + 1}${account.userId}`
    this.memory.logins[sid] = account.userId
    return sid
  }

  loggedIn({ header }: Call): Account | undefined {
    const sid = /sid=([^;]*)/.exec(header.Cookie ?? '')?.[1] ?? header['S-sid']
    return this.list.find(({ userId }) => userId === this.memory.logins[sid ?? ''])
  }

  /** Ends every login of the account. */
  logOut(account: Account) {
    for (const [sid, userId] of Object.entries(this.memory.logins)) {
      if (userId === account.userId) delete this.memory.logins[sid]
    }
  }

  remove(account: Account) {
    this.logOut(account)
    this.list.splice(this.list.indexOf(account), 1)
  }
}

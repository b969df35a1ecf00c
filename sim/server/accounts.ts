import type { Ground } from '../ground'
import { remember } from '../memory'

/** Each region has its own server. */
export type Region = 'CN' | 'OTHER'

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
  /** 1: the user gets push messages, for new reports and for friend requests. */
  pushes: { pushFlag: number; pushFriendFlag: number }
  /** The language of the latest request. */
  language?: string
}

type NewAccount = Partial<Account> & Pick<Account, 'names' | 'password'>

const newAccount = (userId: number, more: NewAccount): Account => ({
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
  pushes: { pushFlag: 1, pushFriendFlag: 1 },
  ...more,
})

const isEmail = (name: string) => name.includes('@')

/** The name in the panel beside the phone. */
export const nameOf = ({ user }: Account) => user.nickname || 'New user'

export function userRecord({ userId, names, user }: Account) {
  const email = names.find(isEmail) ?? ''
  const mobile = names.find((name) => !isEmail(name)) ?? ''
  return { userId, email, mobile, ...user }
}

/** The accounts of both regions, and their logins. */
export class Accounts {
  private readonly memory

  constructor(private readonly ground: Ground) {
    this.memory = remember(ground.memory, 'accounts', () => ({
      list: [] as Account[],
      /** User ids by `sid`. */
      logins: {} as Record<string, number>,
      /** The number of all logins so far. */
      count: 0,
    }))
  }

  get list() {
    return this.memory.list
  }

  named = (username: string, region?: Region) =>
    this.list.find(({ names, region: home }) => names.includes(username) && (!region || home === region))

  /** The account with this id. It has to exist. */
  user = (userId: number) => this.list.find((account) => account.userId === userId) as Account

  add(more: NewAccount): Account {
    const account = newAccount(Math.max(1000, ...this.list.map(({ userId }) => userId)) + 1, more)
    this.list.push(account)
    return account
  }

  /** An account has one e-mail address and one phone number: a new one replaces the old one. */
  addName({ names }: Account, name: string) {
    const same = names.findIndex((other) => isEmail(other) === isEmail(name))
    names.splice(same < 0 ? names.length : same, 1, name)
  }

  /** Earlier logins stay valid. */
  logIn(account: Account, { reply }: { reply: Record<string, string> }): string {
    const sid = `S${++this.memory.count}${account.userId}`
    this.memory.logins[sid] = account.userId
    reply['Set-Cookie'] = `sid=${sid}; remember=R${sid}; Path=/`
    return sid
  }

  loggedIn(header: Record<string, string | undefined>, region: Region): Account | undefined {
    const sid = /sid=([^;]*)/.exec(header.cookie ?? '')?.[1] ?? header['s-sid']
    const userId = this.memory.logins[sid ?? '']
    return this.list.find((account) => account.userId === userId && account.region === region)
  }

  /** The user changes the password. It isn't known whether that ends the logins, also the one that is used for it. */
  changePassword(account: Account, password: string) {
    account.password = password
    if (this.ground.dialect.terse) this.logOut(account)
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

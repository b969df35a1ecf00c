import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, soon } from '../../../tests/world'
import { loadTexts } from '../../i18n'
import type { WebRequest } from '../bridge/topics'
import { env } from '../config'
import { local } from '../storage/local'
import { api, type Reply } from './client'
import { readCookie, setSession } from './session'

const FRIENDS = '/pro/account/friend/list'
const anna = { username: 'anna@example.com', password: 'moonlight1' }

let world: World
let lines: unknown[][]
let logins = 1

/** The last request that the phone has sent for the page. */
const lastRequest = () =>
  world.phone.frames.findLast(({ message }) => message.topic === 'request/network/data')?.message.data as WebRequest

async function logIn() {
  const login = (await soon(api.login(anna))) as Reply<{ sid: string }> & { ok: true }
  const cookie = readCookie(login.setCookie)
  setSession({
    cookie: () => cookie,
    userId: () => '1001',
    login: () => logins,
    header: () => ({ 'S-countryCode': 'DE' }),
  })
  return cookie
}

beforeAll(() => loadTexts('en-us'))

beforeEach(() => {
  lines = []
  for (const level of ['log', 'warn'] as const) {
    vi.spyOn(console, level).mockImplementation((...parts) => lines.push(parts))
  }
  world = openWorld()
  local.set('userCountry', { countryCode: 'DE' })
})

afterEach(() => {
  vi.restoreAllMocks()
})

test('a request carries the login of the signed-in user', async () => {
  const { sid, remember } = await logIn()
  expect(await soon(api.friendList())).toMatchObject({ ok: true, data: { friends: [{ nickname: 'Chloé' }] } })
  expect(lastRequest()).toMatchObject({
    url: env.kelvanorHost.OTHER + FRIENDS,
    timeout: 60,
    header: {
      Cookie: `sid=${sid};remember=${remember}`,
      'S-userId': '1001',
      'S-plat': 'android',
      'S-channelId': '14200',
      'S-status': '3',
      'S-timezone': String(-60 * new Date().getTimezoneOffset()),
      'Accept-Language': 'en-us',
    },
  })
})

test('a request for a partner carries their login and goes to their host; the user stays signed in', async () => {
  await logIn()
  const ben = { cookie: 'sid=S9', userId: '1003' }
  const as = { ...ben, countryCode: 'CN' }
  await soon(api.editPersonInfo({ height: '180' }, { as }))
  expect(lastRequest()).toMatchObject({
    url: `${env.kelvanorHost.CN}/pro/account/user/edit`,
    header: { Cookie: 'sid=S9', 'S-userId': '1003' },
  })
  expect(lastRequest().param).toEqual({ height: '180' })
  const scene = { sceneId: 100, devices: [] }
  await soon(api.updateSceneInfo({ scene }, { as }))
  expect(lastRequest().param).toEqual({ ...ben, scene })
  expect((await soon(api.friendList())).ok).toBe(true)
})

test('requests of the sign-in carry no login and no time limit, and that for a login two signing headers', async () => {
  await logIn()
  expect(lastRequest()).not.toHaveProperty('timeout')
  expect(Object.keys(lastRequest().header).filter((name) => /^[BVP]-/.test(name))).toEqual(['B-VATQD', 'V-AWAPH'])
  await soon(api.userExists({ username: 'ben@example.com', type: '1' }))
  expect(lastRequest().header).toEqual({ 'S-countryCode': 'DE', Cookie: '' })
})

test('after a log-out the user’s answers are dropped, those for all users or a partner are not', async () => {
  await logIn()
  const heard: string[] = []
  const ask = (name: string, answer: Promise<unknown>) => answer.then(() => heard.push(name))
  ask('friends', api.friendList())
  ask('partner', api.friendList(undefined, { as: { cookie: 'sid=S9', userId: '1003' } }))
  ask('login', api.login(anna))
  ask('help', api.getDocuments({ channelId: 14200 }))
  logins += 1
  ask('new friends', api.friendList())
  await soon(Promise.resolve())
  expect(heard.sort()).toEqual(['help', 'login', 'new friends', 'partner'])
})

test.each<[string, string, Fault, number, string]>([
  ['the server', FRIENDS, { refuse: 2009 }, 2009, 'You asked for a code too often. Please try again later.'],
  ['a broken server', FRIENDS, { refuse: 500 }, 500, 'Failed'],
  ['a server with an empty message', FRIENDS, { answer: { status: 7, msg: '' } }, 7, 'Failed'],
  ['the log-in page of a public Wi-Fi', FRIENDS, { answer: '<html>Welcome to this café</html>' }, 200, 'Failed'],
  ['a server that never answers', FRIENDS, { silent: true }, -2, 'Request Timeout'],
  ['a phone that never answers', 'network/data', { silent: true }, -2, 'Request Timeout'],
  ['a phone without network', 'network/data', { refuse: -4 }, -4, 'No Network Connection'],
])('%s: the user gets the right message', async (_, name, fault, status, message) => {
  await logIn()
  world.faults.set(name, fault)
  expect(await soon(api.friendList(), 70_100)).toMatchObject({ ok: false, status, message })
})

test('a login name that the phone can’t sign is not sent', async () => {
  world.faults.set('data/verify/login', { refuse: -3 })
  expect(await soon(api.login(anna))).toEqual({ ok: false, status: -3, message: 'Failed' })
  expect(lastRequest()).toBeUndefined()
})

test('no line of the log holds a password, a login or a signature', async () => {
  const { sid, remember } = await logIn()
  const signature = lastRequest().header['V-AWAPH']
  await soon(api.friendList(undefined, { as: { cookie: `sid=${sid}`, userId: '1001' } }))
  const log = JSON.stringify(lines)
  expect(log).toContain(FRIENDS)
  for (const secret of [anna.password, sid, remember, signature]) expect(log).not.toContain(secret)
})

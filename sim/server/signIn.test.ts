/*
 * Plays sign-in, registration and password reset through `Client`, which acts as the phone and
 * moves the mocked time on with each request. The statuses checked here are the codes in the body
 * of the answer, not HTTP statuses, and 0 means success. Tests that need a verification code read
 * it from the letters that the world has collected.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openWorld } from '../../tests/world'
import { MS_PER_MINUTE } from '../units'
import type { World } from '../world'
import { Client } from './testClient'

const REGISTER = 'POST /pro/account/register/code'

let world: World
let client: Client

beforeEach(() => {
  world = openWorld('2025-05-01T22:00')
  client = new Client(world)
})

// The name is checked before the password, so 1002 appears only for a name that exists in the
// client's region.
test.each([
  ['anna@example.com', 'moonlight1', 0, ''],
  ['anna@example.com', 'sunshine1', 1002, '密码错误。'],
  ['nobody@example.com', 'moonlight1', 1003, '账号不存在。'],
  ['mei@example.com', 'yueliang3', 1003, '账号不存在。'],
])('logs in %s with %s: %i', async (name, password, status, msg) => {
  client.language = 'zh-cn'
  expect(await client.logIn(name, password)).toMatchObject({ status, msg })
})

test('an account is found from both regions, and can log in only in its own', async () => {
  const mainland = new Client(world, 'CN')
  const found = await mainland.ask(
    'POST /pro/account/countrycode',
    { username: 'anna@example.com', type: '1' },
    client.signature('anna@example.com'),
  )
  expect(found.data).toEqual({ countryCode: 'DE' })
  await mainland.logIn('+86 13800001111', 'yueliang3')
  // With the same cookie in both clients, only the region of the request differs.
  client.cookie = mainland.cookie
  expect(await mainland.ask('GET /pro/account/friend/list')).toMatchObject({ status: 0 })
  expect(await client.ask('GET /pro/account/friend/list')).toMatchObject({ status: 1001, msg: 'Please log in again.' })
})

test('a verification code is valid for ten minutes', async () => {
  const username = 'new@example.com'
  const { code } = await client.code(REGISTER, username)
  const form = { username, password: 'moonlight1', password2: 'moonlight1', type: '1', code }
  // Each call signs anew. An old signature would be refused with 1005 after 300 seconds, before
  // the code is even looked at.
  const register = () => client.ask('POST /pro/account/register/registerWithCode', form, client.signature(username))

  vi.advanceTimersByTime(11 * MS_PER_MINUTE)
  expect(await register()).toMatchObject({ status: 1004 })
  // `register` sends this same object, so it picks up the new code.
  form.code = (await client.code(REGISTER, username)).code
  expect(await register()).toMatchObject({ status: 0, data: { user: { email: username, height: 0 } } })
  // The name is checked before the code, so a repeated registration reports the taken name.
  expect(await register()).toMatchObject({ status: 2030 })
  expect(await client.code(REGISTER, username)).toMatchObject({ status: 2030 })
})

test('too many requests for codes are refused, and a server code is valid for one request', async () => {
  for (let times = 0; times < 5; times++) await client.code(REGISTER, 'new@example.com')
  const { status, header } = await client.code(REGISTER, 'new@example.com')
  expect(status).toBe(2009)
  expect(world.letters).toHaveLength(5)
  // The sixth request used up its server code although it was refused, so the same header fails
  // for another name too.
  expect(await client.ask(REGISTER, { username: 'other@example.com' }, header)).toMatchObject({ status: 1005 })
})

test('a new password ends all earlier logins', async () => {
  await client.logIn('anna@example.com', 'moonlight1')
  const { code } = await client.code('POST /pro/account/pwd/forget/setp1', 'anna@example.com')
  const reset = { username: 'anna@example.com', type: '1', code, password: 'sunshine1' }
  expect(await client.ask('POST /pro/account/pwd/forget/setp2', reset)).toMatchObject({ status: 0 })
  // The client still sends the cookie of the login before the reset.
  expect(await client.ask('GET /pro/account/friend/list')).toMatchObject({ status: 1001 })
  expect(await client.logIn('anna@example.com', 'sunshine1')).toMatchObject({ status: 0 })
})

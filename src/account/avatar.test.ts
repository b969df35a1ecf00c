/*
 * Checks what setting an account picture returns in three cases: a picture taken, none taken, and
 * a refused permission. Each test starts with a new world whose page holds a real server session
 * for user 1001.
 */
import { beforeEach, expect, it } from 'vitest'
import { createWorld, type World } from '../../sim/world'
import { useSession } from '../platform/server/session'
import { CAMERA, setPersonIcon } from './avatar'

let world: World

beforeEach(() => {
  localStorage.userCountry = JSON.stringify({ countryCode: 'DE' })
  world = createWorld()
  world.phone.openPage(window)
  const { accounts } = world.server
  const sid = accounts.logIn(accounts.user(1001), { reply: {} } as never)
  useSession({ cookie: () => ({ sid }), userId: () => '1001', login: () => 1, header: () => ({}) })
})

it('sends the picture that the user took', async () => {
  expect(await setPersonIcon(CAMERA)).toEqual({ filePath: expect.stringContaining('avatar') })
  expect(world.server.accounts.user(1001).user.avatar).toContain('avatar')
})

it('tells a refused permission from a picture that was not taken', async () => {
  world.phone.takesPicture = false
  expect(await setPersonIcon(CAMERA)).toBeUndefined()
  // No picture is taken here either, so only the refusal can turn the result from undefined into
  // 'refused'.
  world.phone.refusedPermissions.add('CAMERA')
  expect(await setPersonIcon(CAMERA)).toBe('refused')
})

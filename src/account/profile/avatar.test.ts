/*
 * Runs setPersonIcon against a simulated phone and server; each test starts from a new world with
 * a signed-in user, so phone settings don't carry over.
 */
import { beforeEach, expect, it } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, signIn, soon } from '../../../tests/world'
import { CAMERA, setPersonIcon } from './avatar'

let world: World

beforeEach(async () => {
  world = openWorld()
  await signIn(world)
})

it('uploads the picture that the user has taken', async () => {
  expect(await soon(setPersonIcon(CAMERA))).toMatchObject({
    ok: true,
    data: { filePath: expect.stringContaining('avatar') },
  })
  expect(world.server.accounts.user(1001).user.avatar).toContain('avatar')
})

it('distinguishes a refused permission from a cancelled picture', async () => {
  world.phone.nextPicture = ''
  expect(await soon(setPersonIcon(CAMERA))).toBeUndefined()
  // The permission is asked before the picture, so the refusal decides although nextPicture is
  // still set as above.
  world.phone.refusedPermissions.add('CAMERA')
  expect(await soon(setPersonIcon(CAMERA))).toBe('refused')
})

import { beforeEach, expect, it } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, signIn, soon } from '../../../tests/world'
import { CAMERA, setPersonIcon } from './avatar'

let world: World

beforeEach(async () => {
  world = openWorld()
  await signIn(world)
})

it('sends the picture that the user took', async () => {
  expect(await soon(setPersonIcon(CAMERA))).toMatchObject({
    ok: true,
    data: { filePath: expect.stringContaining('avatar') },
  })
  expect(world.server.accounts.user(1001).user.avatar).toContain('avatar')
})

it('tells a refused permission from a picture that was not taken', async () => {
  world.phone.nextPicture = ''
  expect(await soon(setPersonIcon(CAMERA))).toBeUndefined()
  world.phone.refusedPermissions.add('CAMERA')
  expect(await soon(setPersonIcon(CAMERA))).toBe('refused')
})

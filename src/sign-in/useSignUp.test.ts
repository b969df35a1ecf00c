/*
 * Drives the sign-up form without a screen, against a simulated server and phone. Each test gets a
 * new world, and the launch country decides whether the same mobile number is accepted.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { launch } from '../platform/launch'
import { connectSession } from '../store/session'
import { useSignUp } from './useSignUp'

const NUMBER = '13912345678'

let world: World
/**
 * Gives the composable an effect scope, since no component is there to own its effects.
 */
const scope = effectScope()
const { countryCode } = launch
afterEach(() => {
  // `launch` is shared by the whole module, so a country set by one test would leak into the next.
  launch.countryCode = countryCode
})

beforeEach(() => {
  world = openWorld()
  connectSession()
})

async function signUpWithNumber(countryCode: string) {
  launch.countryCode = countryCode
  const enter = vi.fn(async () => {})
  const { form, requestCode, submit } = scope.run(() => useSignUp(enter)) as ReturnType<typeof useSignUp>
  Object.assign(form, { user: NUMBER, password: 'nightowl9', agreed: true })
  requestCode()
  await pass(1000)
  // Without a letter the field is still filled, so a submit isn't held up by an empty code.
  form.code = world.letters.at(-1)?.code ?? '0000'
  submit()
  submit()
  await pass(3000)
  return enter
}

it('accepts a mobile number in mainland China, and registers it once after two quick taps', async () => {
  const enter = await signUpWithNumber('CN')
  expect(enter).toHaveBeenCalledOnce()
  // The number was typed without a prefix, but the account is stored with `+86 `.
  expect(world.server.accounts.named(`+86 ${NUMBER}`)).toMatchObject({ region: 'CN', password: 'nightowl9' })
})

it('refuses a mobile number in other countries without a request', async () => {
  const enter = await signUpWithNumber('DE')
  expect(enter).not.toHaveBeenCalled()
  expect(world.phone.frames).toEqual([])
})

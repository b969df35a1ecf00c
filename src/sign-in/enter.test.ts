/*
 * Submits the log-in and sign-up forms under slow or broken connections, and checks which screen
 * opens and how often. The forms run outside a component, in an effect scope of their own, and
 * navigation is mocked so that its calls can be counted. The country is stored beforehand because
 * a log-in depends on it.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import type { World } from '../../sim/world'
import { openWorld, pass } from '../../tests/world'
import { loadFamilies } from '../devices/capabilities/controlsOf'
import { storeCountry } from '../platform/server/hosts'
import { useRoot } from '../store/root'
import { connectSession } from '../store/session'
import { go, replace } from '../ui/navigation'
import { enterApp, startProfile } from './enter'
import { useLogIn } from './useLogIn'
import { useSignUp } from './useSignUp'

vi.mock('../ui/navigation')

let world: World

// Load the code now: in the tests no real time passes.
beforeAll(() => import('./userData'))
beforeAll(() => loadFamilies([{ deviceId: '38000001', deviceType: 38, deviceName: 'R600000000038' }]))
beforeEach(() => {
  vi.clearAllMocks()
  world = openWorld()
  connectSession()
  storeCountry('DE')
})

const inScreen = <T>(setup: () => T) => effectScope().run(setup) as T

/** The server takes two minutes for one answer after the log-in. */
async function submitTwice(submit: () => unknown) {
  // Holds back one answer only, so the data for the second submit arrives at once.
  world.faults.set('/pro/scene/info', { late: 120_000 }, 1)
  submit()
  // Longer than both limits in enterApp and startProfile, 30 and 15 seconds, so the form accepts
  // another submit.
  await pass(35_000)
  submit()
  await pass(5000)
}

test('the log-in form works again when its loading layer is gone', async () => {
  const { form, submit } = inScreen(() => useLogIn(enterApp))
  Object.assign(form, { user: 'ben@example.com', password: 'starlight2', agreed: true })
  await submitTwice(submit)
  expect(replace).toHaveBeenCalledOnce()
  // Now the answer for the first submit has arrived as well. It belongs to a former login and must
  // not open the tabs a second time.
  await pass(120_000)
  expect(vi.mocked(replace).mock.calls).toEqual([['/index', { fromWhere: 'login' }]])
})

async function fillSignUp(account = { user: 'new@example.com', password: 'nightowl9' }) {
  const { form, requestCode, submit } = inScreen(() => useSignUp(startProfile))
  Object.assign(form, { ...account, agreed: true })
  requestCode()
  await pass(1000)
  // Takes the code from the newest letter that the server has sent.
  form.code = world.letters.at(-1)?.code ?? '0000'
  return submit
}

test('the form for a new account works again, too, although the account exists already', async () => {
  // The first submit creates the account, so the second one meets a name that is already taken.
  await submitTwice(await fillSignUp())
  expect(go).toHaveBeenCalledOnce()
})

test('a sign-up whose answer was lost goes on with the new account', async () => {
  const submit = await fillSignUp()
  // The server creates the account, but the form never hears of it.
  world.faults.set('/pro/account/register/registerWithCode', { lost: true }, 1)
  submit()
  await pass(70_000)
  expect(go).toHaveBeenCalledWith('/userinfo', {})
})

const noah = { user: 'noah@example.com', password: 'firefly5' }

test('nobody signs up with the name of an account that exists, not even with its password', async () => {
  const submit = await fillSignUp(noah)
  submit()
  await pass(70_000)
  // The password is Noah's real one, so a log-in would have succeeded. The check is that none was
  // even tried.
  expect(world.faults.messages.has('/pro/account/login')).toBe(false)
  expect(useRoot().user.userId).toBe('')
})

test('if such a sign-up got no answer before, it opens the account, whose profile stays as it is', async () => {
  const submit = await fillSignUp(noah)
  // Without an answer the form can't know whether the account was created, which is why the next
  // submit may open an existing one.
  world.phone.change({ network: 0 })
  submit()
  await pass(70_000)
  world.phone.change({ network: 2 })
  submit()
  await pass(70_000)
  expect(useRoot().user.nickname).toBe('Noah')
  // The profile step would ask for data that Noah's account has already.
  expect(go).not.toHaveBeenCalled()
  expect(replace).toHaveBeenCalledWith('/index')
})

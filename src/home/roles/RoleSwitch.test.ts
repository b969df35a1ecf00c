import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Call } from '../../../sim/server/server'
import { createWorld, type World } from '../../../sim/world'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { loadFamilies } from '../../devices/families/controls'
import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import { useRoot } from '../../devices/store/root'
import { connectSession } from '../../devices/store/session'
import RoleSwitch from './RoleSwitch.vue'

const ANNA = 1001
const PHONE = -1
const MATTRESS = 38
const MONITOR = 20489
const CLOCK_LAMP = 53
const MUSIC_LAMP = 11

let world: World

const holders = () => getSleepAidAndMonitorDevice().map(({ deviceType }) => deviceType)

function openSwitch(as: 'monitor' | 'sleepAid', kind: number) {
  const view = mount(RoleSwitch, { props: { as, device: useRoot().getDevice(kind) as BoundDevice } })
  return view.find('[role=switch]')
}

/** Whether the switch is on afterwards. */
async function turn(as: 'monitor' | 'sleepAid', kind: number) {
  const shown = openSwitch(as, kind)
  await shown.trigger('click')
  await vi.advanceTimersByTimeAsync(1000)
  return shown.attributes('aria-checked') === 'true'
}

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  setActivePinia(createPinia())
  world = createWorld()
  world.phone.openPage(window)
  window.tallorbase = world.kit.page
  connectSession()
  const { accounts } = world.server
  useRoot().UPDATE_COUNTRYCODE({ countryCode: 'DE' })
  useRoot().UPDATE_COOKIE({ sid: accounts.logIn(accounts.user(ANNA), { reply: {} } as Call) })
  useRoot().user.userId = String(ANNA)
  await loadFamilies([{ deviceId: '38000001', deviceType: MATTRESS, deviceName: 'R600000000038' }])
  const loaded = commonCallWhenLogin()
  await vi.advanceTimersByTimeAsync(5000)
  await loaded
})

afterEach(() => {
  expect(world.errors).toEqual([])
  vi.useRealTimers()
})

test('a monitor takes the role and brings the lamp that it can switch', async () => {
  expect(await turn('monitor', MONITOR)).toBe(true)
  expect(holders()).toEqual([CLOCK_LAMP, MONITOR])
  expect(openSwitch('monitor', MONITOR).attributes()).toHaveProperty('disabled')
})

test('a refusal leaves switch and role as they were', async () => {
  world.faults.set('/pro/scene/update', { refuse: 1 })
  expect(await turn('monitor', MONITOR)).toBe(false)
  expect(holders()).toEqual([PHONE, MATTRESS])
})

test('a lamp that fits no monitor stays chosen on the screen, and the phone stands in', async () => {
  expect(await turn('sleepAid', MUSIC_LAMP)).toBe(true)
  expect(holders()).toEqual([PHONE, MATTRESS])
  expect(openSwitch('sleepAid', MUSIC_LAMP).attributes('aria-checked')).toBe('false')
})

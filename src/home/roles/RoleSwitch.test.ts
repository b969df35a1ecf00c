/*
 * Taps the switch in a simulated world and compares what it shows with the roles that
 * `getSleepAidAndMonitorDevice` then gives. Each test starts signed in to a new world with its
 * devices loaded, where the phone is the sleep aid and the mattress the monitor. `holders` lists
 * the sleep aid first, then the monitor.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { commonCallWhenLogin } from '../../devices/bound/loadDevices'
import { loadFamilies } from '../../devices/capabilities/controlsOf'
import { getSleepAidAndMonitorDevice } from '../../devices/scene/roles'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { useRoot } from '../../store/root'
import RoleSwitch from './RoleSwitch.vue'

const PHONE = -1
const MATTRESS = 38
const MONITOR = 20489
const CLOCK_LAMP = 53
const MUSIC_LAMP = 11

let world: World

function holders() {
  const { sleepAid, monitor } = getSleepAidAndMonitorDevice()
  return [sleepAid.deviceType, monitor.deviceType]
}

function openSwitch(as: 'monitor' | 'sleepAid', kind: number) {
  const view = mount(RoleSwitch, { props: { as, device: useRoot().getDevice(kind) as BoundDevice } })
  return view.find('[role=switch]')
}

/** Taps the switch, and returns whether it is on afterwards. */
async function turn(as: 'monitor' | 'sleepAid', kind: number) {
  const shown = openSwitch(as, kind)
  await shown.trigger('click')
  // The attribute is read after this wait, so that a switch which goes back after a refusal counts
  // as off.
  await pass(1000)
  return shown.attributes('aria-checked') === 'true'
}

beforeEach(async () => {
  world = openWorld()
  await signIn(world)
  await loadFamilies([{ deviceId: '38000001', deviceType: MATTRESS, deviceName: 'R600000000038' }])
  await soon(commonCallWhenLogin())
})

test('a new main monitor also gets the lamp that it can control', async () => {
  expect(await turn('monitor', MONITOR)).toBe(true)
  expect(holders()).toEqual([CLOCK_LAMP, MONITOR])
  expect(openSwitch('monitor', MONITOR).attributes()).toHaveProperty('disabled')
})

test('after a refusal the switch and the role are unchanged', async () => {
  world.faults.set('/pro/scene/update', { refuse: 1 })
  expect(await turn('monitor', MONITOR)).toBe(false)
  expect(holders()).toEqual([PHONE, MATTRESS])
})

test('a lamp that fits no monitor is still shown as chosen, and the phone has the role', async () => {
  expect(await turn('sleepAid', MUSIC_LAMP)).toBe(true)
  expect(holders()).toEqual([PHONE, MATTRESS])
  // The tapped switch stayed on, but one that is mounted anew is off, as the phone holds the role.
  expect(openSwitch('sleepAid', MUSIC_LAMP).attributes('aria-checked')).toBe('false')
})

test('a new sleep aid leaves the main monitor that another phone has chosen meanwhile', async () => {
  const monitor = useRoot().getDevice(MONITOR) as BoundDevice
  // Set on the server alone, after the devices were loaded. The tap must keep this monitor and not
  // bring back the mattress that was known before.
  world.server.scenes.setRole(1001, 'monitor', monitor)
  await turn('sleepAid', CLOCK_LAMP)
  expect(holders()).toEqual([CLOCK_LAMP, MONITOR])
})

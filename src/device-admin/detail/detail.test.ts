/*
 * Runs device pages against a simulated world and checks what the user and the store end up with.
 * The setup builds a new world, store and router for each test. A test then sets its fault, opens
 * a page, acts on it and moves the clock with `pass`. The fault has to be set before the action
 * that meets it.
 */
import { mount } from '@vue/test-utils'
import { getActivePinia, type Pinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import type { Router } from 'vue-router'
import type { Fault } from '../../../sim/faults'
import type { World } from '../../../sim/world'
import { openWorld, pass, signIn, soon } from '../../../tests/world'
import { DEVICE_TYPE_K650TVS3 } from '../../devices/kinds/codes'

const MATTRESS = 38

let world: World
let root: Awaited<ReturnType<typeof signIn>>
let router: Router

/** Anna has opened the page from the list of her devices. */
beforeEach(async () => {
  // Modules imported from here on are evaluated anew, so their state doesn't carry over between
  // tests. That is why the app's modules are imported inside functions.
  vi.resetModules()
  world = openWorld('2024-03-08T12:00:00')
  root = await signIn(world)
  await (await import('../../i18n')).loadTexts('en-us')
  await soon((await import('../../devices/bound/loadDevices')).commonCallWhenLogin())
  router = (await import('../../app/router')).createAppRouter()
  await router.push('/index/DeviceList')
  // Going back is only recorded. The tests count these calls.
  vi.spyOn(router, 'go').mockReturnValue()
  // Toasts and dialogs are looked up in the whole document, so one left by an earlier test would
  // be found here.
  document.body.innerHTML = ''
})

/**
 * The entries are functions that load a page when called, so this happens after the reset of the
 * modules.
 */
const screens = import.meta.glob<{ default: Component }>('./*.vue')

/**
 * The address comes first, so that the page finds its `deviceType` when it is set up. The page is
 * mounted directly, not by a router view, so a later navigation doesn't remove it.
 */
async function open(path: string, screen: 'DeviceDetail' | 'FirmwareUpdate' | 'SnoreAnalysis') {
  await router.push(`${path}?deviceType=${MATTRESS}`)
  const { default: Screen } = await screens[`./${screen}.vue`]()
  return mount(Screen, { attachTo: document.body, global: { plugins: [getActivePinia() as Pinia, router] } })
}

const toast = () => document.querySelector('.qv-toast')?.textContent

test.each<[string, Fault | undefined, number, string?]>([
  ['is saved', undefined, 1],
  ['goes back with a message when the server refuses', { refuse: 1 }, 0, 'No Network Connection'],
])('the switch for the snoring analysis %s', async (_, fault, snoreFlag, reported) => {
  if (fault) world.faults.set('/pro/account/device/snore/update', fault)
  const page = await open('/snoreanalysis', 'SnoreAnalysis')
  await page.get('[role=switch]').trigger('click')
  await page.get('input').setValue(true)
  await page.get('.qv-foot button').trigger('click')
  await pass(1000)
  expect(root.getDevice(MATTRESS)?.snoreFlag).toBe(snoreFlag)
  expect(toast()).toBe(reported)
  expect(router.go).toHaveBeenCalledOnce()
  page.unmount()
})

test('only a monitor under the sheet offers on its own page to become the main one', async () => {
  const { rowsOf } = await import('./rows')
  const offering = root.deviceList.filter((device) =>
    rowsOf(device).some(({ title }) => title === 'set_to_main_device'),
  )
  expect(offering.map(({ deviceType }) => deviceType)).toEqual([DEVICE_TYPE_K650TVS3])
})

// In the last case the server has already lost the device, so it leaves the list too, without a
// message.
test.each<[string, Fault, stays: boolean, reported?: string]>([
  ['refuses without a message', { answer: { status: 1 } }, true, 'Failed'],
  ['doesn’t answer', { silent: true }, true, 'Failed'],
  ['doesn’t know the device any more', { refuse: 2025 }, false],
])('when the server %s, unbinding a device shows the true result', async (_, fault, stays, reported) => {
  world.faults.set('/pro/account/device/unbind', fault)
  const page = await open('/r600detail', 'DeviceDetail')
  await page.get('.unbind').trigger('click')
  await pass(500)
  document.querySelector<HTMLElement>('[role=dialog] .is-danger')?.click()
  // A toast may come late and vanish again, so it is sampled each second for 90 seconds. The set
  // counts a message seen three times once.
  const said = new Set<string | undefined>()
  for (let second = 0; second < 90; second++) {
    await pass(1000)
    said.add(toast() || undefined)
  }
  expect(root.hasDevice(MATTRESS)).toBe(stays)
  expect([...said].filter(Boolean)).toEqual(reported ? [reported] : [])
  expect(router.go).toHaveBeenCalledTimes(stays ? 0 : 1)
  page.unmount()
})

test.each([
  ['Cancel', undefined],
  ['confirm', '/tcpupgrade'],
])('a mattress that is recording is updated only after the user has agreed: %s', async (answer, leadsTo) => {
  // The spy lets calls through and also records the one in `open`. After Cancel that is still the
  // last one: its argument is a string, whose `path` is undefined, as expected.
  const opened = vi.spyOn(router, 'push')
  world.faults.set('R600000000038.getDeviceCollectStatus', { answer: { collectStatus: 1, timestamp: 1709900000 } })
  const page = await open('/firmwareupdate', 'FirmwareUpdate')
  await page.get('.qv-foot button').trigger('click')
  await pass(6000)
  const dialog = document.querySelector('[role=dialog]')
  expect(dialog?.textContent).toContain('Firmware upgrading will interrupt the monitoring')
  const buttons = [...(dialog?.querySelectorAll('button') ?? [])]
  buttons.find(({ textContent }) => textContent?.trim() === answer)?.click()
  await pass(1000)
  const [to] = opened.mock.lastCall ?? []
  expect((to as { path?: string }).path).toBe(leadsTo)
  page.unmount()
})

test.each([
  ['loads the newest firmware from the server', undefined, 'Latest Version:V1.53'],
  ['shows no newest version without a list of devices', '/pro/account/device/info', 'Firmware:V1.50'],
  ['shows no newest version without an answer about it', '/pro/version/h5DevcieVersion/get', 'Firmware:V1.50'],
])('a firmware page that the phone has opened directly %s', async (_, refused, last) => {
  // Without upgrade info in the store, a newest version can only come from what the page requests.
  root.deviceList = root.deviceList.map((device) => ({ ...device, upgradeInfo: undefined }))
  if (refused) world.faults.set(refused, { refuse: 1 })
  const page = await open('/firmwareupdate', 'FirmwareUpdate')
  expect(page.text()).not.toContain('Latest')
  await pass(1000)
  // The newest version, if known, is the last paragraph. Otherwise the installed V1.50 is.
  expect(page.findAll('.firmware p').at(-1)?.text()).toBe(last)
  page.unmount()
})

/*
 * Opens alerts by the name of their question and checks their buttons, their content and the
 * answer that comes back. One `alert` object serves all tests, and a newly mounted `AlertTip`
 * displays it in each. The store and the simulated phone are new for each test, so devices have to
 * be added before the question that looks them up.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { createWorld, type World } from '../../../sim/world'
import {
  DEVICE_TYPE_R600,
  DEVICE_TYPE_W318T,
  DEVICE_TYPE_W319T_MATTRESS,
  DEVICE_TYPE_W540A,
} from '../../devices/kinds/codes'
import { useRoot } from '../../devices/store/root'
import { loadTexts } from '../../i18n'
import { DataManager } from '../../platform/storage/dataManager'
import AlertTip from './AlertTip.vue'
import { useAlert } from './alert'

let world: World
const alert = useAlert()

/**
 * Is null while no alert is open, despite the cast. Some tests rely on that to see that it has
 * closed.
 */
const box = () => document.querySelector('[role=dialog]') as HTMLElement
const buttons = () => [...box().querySelectorAll('footer button')] as HTMLButtonElement[]
const labels = () => buttons().map((button) => button.textContent?.trim())

async function ask(...question: Parameters<typeof alert.ask>) {
  const answer = alert.ask(...question)
  await nextTick()
  // The promise is wrapped in an object, because an async function that returned it directly would
  // wait for the user's answer, and the test could never tap a button.
  return { answer }
}

enableAutoUnmount(afterEach)
beforeAll(() => loadTexts('en-us'))

beforeEach(() => {
  setActivePinia(createPinia())
  world = createWorld()
  world.phone.openPage(window)
  // Closes what an earlier test has left open, such as a question that it never answered.
  alert.close()
  mount(AlertTip, { props: { alert } })
})

it('covers the phone while it asks, and tells what was tapped', async () => {
  const { answer } = await ask('LOG_OFF')
  expect(labels()).toEqual(['Cancel', 'confirm'])
  expect(world.phone.masked).toBe(true)
  buttons()[1].click()
  expect(await answer).toEqual({ answer: 'confirm' })
  // The answer arrives before the page is rendered again, so the dialog and the mask are checked
  // one tick later.
  await nextTick()
  expect(box()).toBeNull()
  expect(world.phone.masked).toBe(false)
})

it('shows names that people gave as plain text', async () => {
  // Would become an `img` element if it were inserted as HTML. It is tried as a value within a
  // text and as the whole content, and must be readable literally both times.
  const name = '<img src=x onerror=alert(1)>'
  await ask('EDIT_SHARE_USER', { content: 'bind_success_msg', values: { value: name } })
  expect(box().textContent).toContain(name)
  await ask('EDIT_SHARE_USER', { content: name })
  expect(box().textContent).toContain(name)
  expect(box().querySelector('img')).toBeNull()
})

it.each([
  ['a pillow that may try again', DEVICE_TYPE_W540A, ['Cancel', 'Reconnect now']],
  ['a pillow with a code of its own', DEVICE_TYPE_W319T_MATTRESS, ['Check Help', 'confirm']],
])('offers %s its own way on', async (_, deviceType, expected) => {
  await ask('CONNECT_DEVICE_FAILED', { deviceType })
  expect(labels()).toEqual(expected)
})

it('lets nobody have their snoring analysed before they agree', async () => {
  const { answer } = await ask('SET_SNORE')
  // Waits for dynamic imports, so that the switch and the checkbox are there to be tapped.
  await vi.dynamicImportSettled()
  const [, confirm] = buttons()
  // With the switch off there is nothing to agree to. Turning it on disables the button until the
  // checkbox is ticked, and the answer then carries the switch's state as `switcherVal`.
  expect(confirm.disabled).toBe(false)
  ;(box().querySelector('[role=switch]') as HTMLElement).click()
  await nextTick()
  expect(confirm.disabled).toBe(true)
  ;(box().querySelector('[type=checkbox]') as HTMLElement).click()
  await nextTick()
  confirm.click()
  expect(await answer).toEqual({ answer: 'confirm', switcherVal: true })
})

it.each([
  [0, ['Ignore', 'Updating Now'], true],
  [1, ['Updating Now'], false],
])('a firmware with forcedVer %j leaves the choices %j', async (forcedVer, expected, canWait) => {
  // The question gets only the device type, so the version and `forcedVer` have to come from the
  // device in the store.
  const upgradeInfo = { devVer: '1.53', forcedVer, descr: '<p>Quieter nights</p>' } as never
  useRoot().ADD_DEVICE({ deviceId: '1', deviceName: 'W318T', deviceType: DEVICE_TYPE_W318T, upgradeInfo } as never)
  const { answer } = await ask('DEVICE_UPGRADE', { deviceType: DEVICE_TYPE_W318T })
  expect(labels()).toEqual(expected)
  const later = box().querySelector<HTMLElement>('.later')
  expect(Boolean(later)).toBe(canWait)
  // A forced firmware has no `.later` element, so its case ends here with the question still open.
  if (!later) return
  later.click()
  expect(await answer).toEqual({ answer: 'hidden' })
})

it('leaves the question about Bluetooth to Android', async () => {
  const { answer } = await ask('BLE_DISABLED')
  // The answer comes without a tap or a dialog. What remains is the request to the phone to switch
  // Bluetooth on.
  expect(await answer).toEqual({ answer: 'cancel' })
  expect(box()).toBeNull()
  expect([...world.phone.open.values()]).toEqual(['request/ble/enable'])
})

it.each([
  [1, ['Start Navigating']],
  [2, ['Continue to Add a New Device', 'Start Navigating']],
])('a new mattress for %i leaves the choices %j', async (beds, expected) => {
  useRoot().ADD_DEVICE({ deviceId: '38', deviceName: 'R600', deviceType: DEVICE_TYPE_R600 } as never)
  // The count is stored under the device's id, so "38" has to match the device above. With 1 bed
  // only the start is offered, with 2 also another device.
  DataManager.setBedCount('38', beds)
  await ask('ADD_DEVICE_SUCCEED', { deviceType: DEVICE_TYPE_R600 })
  expect(labels()).toEqual(expected)
})

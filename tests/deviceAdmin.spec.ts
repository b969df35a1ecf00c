/*
 * Covers what users do with a device besides using it: unbinding, resetting, updating and deleting
 * it. The tests prepare the simulated devices, the server and the page's storage through
 * `phone.world`, restart the app where it has to load this anew, and then use the visible keys.
 * Results that the screen can't prove, such as the owner stored in a light or the number of
 * messages to the server, are read from the world.
 */
import type { AromaLight } from '../sim/devices/lamps/aromaLight'
import { row, says, tab, tap } from './hand'
import { expect, test } from './phone'

test.describe('a user with a mattress and a monitor', () => {
  test.use({ user: 'anna@example.com' })

  test('reads about the mattress and unbinds it, and the other monitor becomes the main one', async ({ phone }) => {
    const { screen } = phone
    await tab(phone, 'Device').tap()
    await screen.getByRole('button', { name: 'Smart Mattress' }).tap()
    await expect(row(phone, 'Device ID')).toContainText('R600000000038')
    await row(phone, 'Firmware').tap()
    await says(phone, /Latest Version:V1.53/)
    await tap(phone, 'Back')
    await tap(phone, 'Delete Device')
    await screen.getByRole('dialog').getByRole('button', { name: 'Delete Device' }).tap()
    // Seeing the other monitor proves that the list has been loaded. Only then does it mean
    // something that the mattress is missing.
    await expect(screen.getByRole('button', { name: /K650TVS.3/ })).toBeVisible()
    await expect(screen.getByRole('button', { name: 'Smart Mattress' })).toHaveCount(0)
    await tab(phone, 'Home').tap()
    await expect(screen.getByRole('heading', { name: /K650TVS.3/ })).toBeVisible()
    await phone.restart()
    await expect(screen.getByRole('heading', { name: /K650TVS.3/ })).toBeVisible()
  })
})

test.describe('a user with an aroma light', () => {
  test.use({ user: 'noah@example.com' })

  test('resets it, once it is within reach', async ({ phone }) => {
    // The owner as the light itself has stored it. 1005 is the user of this test, and 0 means that
    // the light belongs to nobody.
    const userOf = () => phone.world(({ devices }) => devices.find<AromaLight>('RV35000000024').state.userId)
    // Binds the light on both sides, on the server and in its own state. The callback uses the
    // page's `localStorage`, so it runs in the page. The `newver_` entry keeps the notice about
    // new firmware away, which would otherwise get in the way of the reset.
    await phone.world(({ devices, server }) => {
      const light = devices.find<AromaLight>('RV35000000024')
      const { deviceId, deviceName, deviceType, version: deviceVersion } = light.state
      server.devices.bind(1005, { deviceId, deviceName, deviceType, deviceVersion })
      localStorage.setItem(`newver_${deviceType}_1.08`, '1')
      light.state.userId = 1005
      light.carry(false)
    })
    await phone.restart()
    await tab(phone, 'Device').tap()
    await phone.screen.getByRole('button', { name: /Aroma/ }).tap()
    await row(phone, 'Restore Factory Settings').tap()
    await says(phone, /delete all the configuration/)
    await tap(phone, 'Restore Factory Settings')
    // Gives the search for the absent light time to fail. The last key of the dialog then closes
    // the message.
    await phone.pass(11_000)
    await phone.screen.getByRole('dialog').getByRole('button').last().tap()
    // A reset that didn't reach the light must leave its owner as it was.
    expect(await userOf()).toBe(1005)

    await phone.world(({ devices }) => devices.find<AromaLight>('RV35000000024').carry(true))
    await tap(phone, 'Restore Factory Settings')
    // `userOf` is read just once and doesn't poll, so the page has to be back before it is asked.
    await expect(row(phone, 'Device ID')).toBeVisible()
    expect(await userOf()).toBe(0)
  })
})

test.describe('a user with a clip-on monitor', () => {
  test.use({ user: 'nina@example.com' })

  test('updates the firmware of the pillow, although the phone was out of reach for a while', async ({ phone }) => {
    const { screen } = phone
    const pillow = 'W35TH00000083'
    await says(phone, 'Off pillow')
    await phone.world(({ devices }, name) => {
      // Without this entry the app offers the update after the restart, which is how the test gets
      // to it.
      localStorage.removeItem('newver_20483_1.08')
      // Lets the connection break during the update, so that the first try fails. `carry(true)`
      // then brings the pillow back for the second one.
      devices.find(name).state.losesPhone = true
    }, pillow)
    await phone.restart()
    await says(phone, 'Hears a quiet breath better.')
    await tap(phone, 'Updating Now')
    await says(phone, /Health Pillow.* Firmware Update Failed/)
    await phone.world(({ devices }, name) => devices.find(name).carry(true), pillow)
    await tap(phone, 'Retry')
    await says(phone, /Rebooting/)
    // Leaves the page while the pillow restarts. The update has to be completed all the same, and
    // 20 seconds are enough for the pillow to return with V1.08.
    await phone.pressBack()
    await says(phone, /Off pillow|Connecting/)
    await phone.pass(20_000)
    await tab(phone, 'Device').tap()
    await expect(screen.getByRole('button', { name: /Health Pillow/ })).toContainText('Firmware:V1.08')
    // The server must hear of the new version exactly once, in spite of the failed try and the
    // page that was left early. Without a message the value is undefined, which fails as well.
    const told = await phone.world(({ faults }) => faults.messages.get('/pro/account/device/version')?.times)
    expect(told).toBe(1)
  })

  test('is warned before a night is lost', async ({ phone }) => {
    const { screen } = phone
    await phone.world(({ devices }) => {
      const dayAndNight = { startHour: 8, startMinute: 0, endHour: 8, endMinute: 0 }
      const { deviceId } = devices.find('G736T00000017').state
      localStorage.setItem(`pinorLetMonitor_${deviceId}`, JSON.stringify(dayAndNight))
    })
    await tab(phone, 'Device').tap()
    await screen.getByRole('button', { name: /Clip.on/ }).tap()
    await expect(row(phone, 'Battery')).toContainText('High')
    await tap(phone, 'Delete Device')
    await says(phone, /Some data may be lost/)
    // After the cancel, the row with the device's ID has to be there still: the warning alone
    // removes nothing.
    await screen.getByRole('dialog').getByRole('button', { name: 'Cancel' }).tap()
    await expect(row(phone, 'Device ID')).toBeVisible()
  })
})

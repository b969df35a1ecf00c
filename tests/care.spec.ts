/*
 * Follows two users who want to remove a monitor. One confirms, and the other monitor has to take
 * over on the Home tab, also after a restart. The other is warned about the data of a night,
 * cancels, and keeps the device. The tests work through the visible keys; only the monitoring
 * period is written straight into the page's storage.
 */
import { row, says, tab, tap } from './hand'
import { expect, test } from './phone'

test.describe('somebody with a mattress and a monitor', () => {
  test.use({ user: 'anna@example.com' })

  test('reads about the mattress and gives it away; the other monitor takes its place', async ({ phone }) => {
    const { screen } = phone
    await tab(phone, 'Device').tap()
    await screen.getByRole('button', { name: 'Smart Mattress' }).tap()
    await expect(row(phone, 'Device ID')).toContainText('R600000000038')
    await row(phone, 'Firmware').tap()
    await says(phone, /Latest Version:V1.53/)
    await tap(phone, 'Back')
    await tap(phone, 'Delete Device')
    // The page has a key with this same name, so the search is limited to the dialog.
    await screen.getByRole('dialog').getByRole('button', { name: 'Delete Device' }).tap()
    // The remaining monitor is awaited first. In a list that is still empty, the check that the
    // mattress is gone would pass too early.
    await expect(screen.getByRole('button', { name: /K650TVS.3/ })).toBeVisible()
    await expect(screen.getByRole('button', { name: 'Smart Mattress' })).toHaveCount(0)
    await tab(phone, 'Home').tap()
    await expect(screen.getByRole('heading', { name: /K650TVS.3/ })).toBeVisible()
    // After a restart the app has nothing left in memory, so the heading shows that the change was
    // kept.
    await phone.restart()
    await expect(screen.getByRole('heading', { name: /K650TVS.3/ })).toBeVisible()
  })
})

test.describe('somebody with a clip-on monitor', () => {
  test.use({ user: 'nina@example.com' })

  test('is warned of the night that would be lost', async ({ phone }) => {
    const { screen } = phone
    await phone.world(({ devices }) => {
      // A period from 8:00 to 8:00 has no hours outside it, so the evening in which the tests
      // begin lies within it.
      const dayAndNight = { startHour: 8, startMinute: 0, endHour: 8, endMinute: 0 }
      const { deviceId } = devices.find('G736T00000017').state
      localStorage.setItem(`pinorLetMonitor_${deviceId}`, JSON.stringify(dayAndNight))
    })
    await tab(phone, 'Device').tap()
    await screen.getByRole('button', { name: /Clip.on/ }).tap()
    await expect(row(phone, 'Battery')).toContainText('High')
    await tap(phone, 'Delete Device')
    await says(phone, /Some data may be lost/)
    await screen.getByRole('dialog').getByRole('button', { name: 'Cancel' }).tap()
    await expect(row(phone, 'Device ID')).toBeVisible()
  })
})

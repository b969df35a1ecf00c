/*
 * Checks the minutes at which recording starts and stops, first with the default hours, then with
 * stored ones.
 */
import { expect, test } from 'vitest'
import { recordsNow } from './workingHours'

const at = (time: string) => recordsNow('17000001', new Date(`2024-03-08T${time}:00`))

test('a clip-on monitor records through the night, up to its last minute', () => {
  expect(['22:00', '22:01', '03:00', '07:00', '07:01', '12:00'].map(at)).toEqual([
    false,
    true,
    true,
    true,
    false,
    false,
  ])
  // Equal times give 0 minutes, which counts as 1440, so 09:30 itself passes too.
  const allDay = { startHour: 9, startMinute: 30, endHour: 9, endMinute: 30 }
  localStorage.setItem('pinorLetMonitor_17000001', JSON.stringify(allDay))
  expect(['09:29', '09:30', '09:31'].map(at)).toEqual([true, true, true])
})

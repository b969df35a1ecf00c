/*
 * Reads and saves a device's dark hours as one setting. Reading turns the server's flag and time
 * texts into `Hours`; saving sends hours and minutes as separate numbers, and `outcomeOf` judges
 * the reply.
 */
import { api, type Reply } from '../../platform/server/client'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { parseTimeText } from '../../platform/time/dateFormat'
import type { Hours } from '../capabilities/lampSettings'
import type { Outcome } from '../capabilities/outcome'
import { type Setting, setting } from '../capabilities/setting'

/**
 * `hour` is only the fallback for a text that can't be parsed: 22 then gives 22:00.
 */
const timeOf = (text: string, hour: number) => parseTimeText(text) ?? { hour, minute: 0 }

/**
 * Devices on Wi-Fi get their dark hours from the server. `outcomeOf`: what the server's answer means for the device.
 */
export const serverDarkHours = (
  { deviceId, deviceType }: BoundDevice,
  outcomeOf: (answer: Reply<unknown>) => Outcome,
): Setting<Hours> =>
  setting(
    async () => {
      const answer = await api.darkHours({ deviceId })
      if (!answer.ok) return undefined
      const { sleepFlag, sleepStarttime, sleepEndtime } = answer.data
      // Any flag other than 1 counts as off. If neither time can be parsed, the hours run
      // overnight, from 22:00 to 7:00.
      return { on: sleepFlag === 1, start: timeOf(sleepStarttime, 22), end: timeOf(sleepEndtime, 7) }
    },
    async ({ on, start, end }) =>
      outcomeOf(
        await api.saveDarkHours({
          deviceId,
          deviceType,
          isOpen: Number(on),
          startHour: start.hour,
          startMinute: start.minute,
          endHour: end.hour,
          endMinute: end.minute,
        }),
      ),
  )

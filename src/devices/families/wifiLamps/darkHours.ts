/*
 * Loads and saves the hours in which the lamp stays dark, as one setting kept on the server. A
 * failed load gives undefined, and the result of saving is judged by `storedOutcome`, which tells
 * a device that is away from a failure.
 */
import { api } from '../../../platform/server/client'
import { parseTimeText } from '../../../platform/time/dateFormat'
import type { Hours } from '../lampSettings'
import { type Setting, setting } from '../setting'
import { storedOutcome } from '../storedOutcome'
import type { WifiLamp } from './lamp'

/**
 * A time that can't be read becomes the full hour given here: 22:00 for the start, 7:00 for the
 * end.
 */
const timeOf = (text: string, hour: number) => parseTimeText(text) ?? { hour, minute: 0 }

/** The lamp gets them from the server. */
export const darkHoursOf = ({ device: { deviceId, deviceType } }: WifiLamp): Setting<Hours> =>
  setting(
    async () => {
      const answer = await api.darkHours({ deviceId })
      if (!answer.ok) return undefined
      const { sleepFlag, sleepStarttime, sleepEndtime } = answer.data
      return { on: sleepFlag === 1, start: timeOf(sleepStarttime, 22), end: timeOf(sleepEndtime, 7) }
    },
    async ({ on, start, end }) =>
      storedOutcome(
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

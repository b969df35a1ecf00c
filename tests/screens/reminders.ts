/*
 * Opens the notification settings, and then two reminder pages directly by their route. Steps that
 * depend on a setting of the phone change it first and then restart, so that the app starts with
 * it.
 */
import type { Visit } from '../../scripts/look/visit'
import { row, says, tab } from '../hand'
import type { PhoneInHand } from '../phone'

async function openMessages(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await row(phone, 'Configure').tap()
  await row(phone, 'Notification').tap()
  await says(phone, 'Sleep Reminder')
}

/**
 * Restarts straight into the route, so it doesn't matter which page the step before has left.
 */
const openByPhone = (route: string, text: string) => async (phone: PhoneInHand) => {
  await phone.restart({ route, params: {} })
  await says(phone, text)
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      messages: openMessages,
      'bedtime on a 12-hour clock': async (phone) => {
        await phone.world((world) => world.phone.change({ hours24: false }))
        await phone.restart()
        await openMessages(phone)
        await row(phone, 'Reminder time').tap()
        await says(phone, 'Done')
      },
      'messages held back': async (phone) => {
        // The step before has switched to a 12-hour clock, so hours24 is set back here.
        await phone.world((world) => world.phone.change({ hours24: true, notifications: false }))
        await phone.restart()
        await openMessages(phone)
        await says(phone, 'Open now')
      },
      'report messages alone': openByPhone('/sleepPush', 'Sleep Report App Push'),
      'bedtime alone': openByPhone('/sleepReminder', '22'),
    },
  },
] satisfies Visit[]

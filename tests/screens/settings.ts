/*
 * Goes through the settings and the pages behind them: the terms, the log and the help. Most of
 * the steps need the page that the one before has left, while a restart makes a step independent
 * of it.
 */
import type { Visit } from '../../scripts/look/visit'
import { back, says, tab } from '../hand'
import type { PhoneInHand } from '../phone'

async function openSettings(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Configure').tap()
  await says(phone, 'Version Updates')
}

export default [
  {
    user: 'anna@example.com',
    walk: {
      settings: openSettings,
      terms: async (phone) => {
        await phone.screen.getByText('License Agreement').tap()
        await says(phone, 'Sleep well')
      },
      'log open': async (phone) => {
        await back(phone)
        // Ten taps bring up a question, and the row for sending the log is there only after it is
        // confirmed.
        for (let knocks = 0; knocks < 10; knocks++) await phone.screen.getByText('Version Updates').tap()
        await phone.screen.getByRole('button', { name: 'confirm' }).tap()
        await says(phone, '上传日志')
      },
      'newer app': async (phone) => {
        await phone.world((world) => {
          world.phone.newerApp = true
        })
        // The app has to start again to notice the newer version.
        await phone.restart()
        await openSettings(phone)
      },
      questions: async (phone) => {
        await phone.restart({ route: '/HelpCenter', params: {} })
        await says(phone, 'Why is my monitor offline?')
      },
      'an answer': async (phone) => {
        await phone.screen.getByText('Why is my monitor offline?').tap()
        await says(phone, 'It needs power')
      },
    },
  },
] satisfies Visit[]

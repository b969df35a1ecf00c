import type { Visit } from '../../scripts/look/visit'
import { says, tab } from '../hand'
import type { PhoneInHand } from '../phone'

async function openSettings(phone: PhoneInHand) {
  await tab(phone, 'Me').tap()
  await phone.screen.getByText('Configure').tap()
  await says(phone, 'Version Updates')
}

async function openQuestions(phone: PhoneInHand) {
  await tab(phone, 'Me').waitFor()
  await phone.restart({ route: '/HelpCenter', params: {} })
}

export default [
  {
    user: 'anna@example.com',
    screens: {
      settings: openSettings,
      'newer app': async (phone) => {
        await phone.world((world) => {
          world.phone.newerApp = true
        })
        await openSettings(phone)
      },
      'log open': async (phone) => {
        await openSettings(phone)
        for (let knocks = 0; knocks < 10; knocks++) await phone.screen.getByText('Version Updates').tap()
        await phone.screen.getByRole('button', { name: 'confirm' }).tap()
        await says(phone, '上传日志')
      },
      terms: async (phone) => {
        await openSettings(phone)
        await phone.screen.getByText('License Agreement').tap()
        await says(phone, 'Sleep well')
      },
      questions: async (phone) => {
        await openQuestions(phone)
        await says(phone, 'Why is my monitor offline?')
      },
      'an answer': async (phone) => {
        await openQuestions(phone)
        await phone.screen.getByText('Why is my monitor offline?').tap()
        await says(phone, 'It needs power')
      },
    },
  },
] satisfies Visit[]

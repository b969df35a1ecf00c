import type { Visit } from '../../scripts/look/visit'
import { accept, demo, fillLogIn, says, signUp, submit, tap } from '../hand'
import type { PhoneInHand } from '../phone'

async function openLogIn(phone: PhoneInHand) {
  await accept(phone)
  await submit(phone)
  await says(phone, 'Forgot Password?')
}

async function openSignUp(phone: PhoneInHand) {
  await accept(phone)
  await tap(phone, 'Sign Up')
  await says(phone, '1/3')
}

async function chooseGender(phone: PhoneInHand) {
  await openSignUp(phone)
  await signUp(phone)
  await phone.screen.getByText('Female').tap()
}

async function chooseHeight(phone: PhoneInHand) {
  await chooseGender(phone)
  await tap(phone, 'Continue')
  await says(phone, '3/3')
}

export default [
  {
    screens: {
      consent: (phone) => says(phone, 'Privacy Protection Notice'),
      'start board': accept,
      'log-in': openLogIn,
      'log-in, wrong password': async (phone) => {
        await openLogIn(phone)
        await fillLogIn(phone, { ...demo, password: 'sunshine' })
        await submit(phone)
        await says(phone, 'The password is not right.')
      },
      'sign-up': openSignUp,
      'sign-up, gender': chooseGender,
      'sign-up, height and weight': chooseHeight,
      welcome: async (phone) => {
        await chooseHeight(phone)
        await tap(phone, 'Done')
        await says(phone, 'Welcome to Velorenta!')
      },
      'devices lost on the way': async (phone) => {
        await openLogIn(phone)
        await fillLogIn(phone)
        await phone.fault('/pro/account/device/info', { refuse: 500 })
        await submit(phone)
        await says(phone, 'Retry')
      },
      'new password': async (phone) => {
        await openLogIn(phone)
        await tap(phone, 'Forgot Password?')
        await says(phone, 'Reset Password')
      },
    },
  },
] satisfies Visit[]

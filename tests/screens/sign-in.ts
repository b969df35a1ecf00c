/*
 * Goes through the log-in and the sign-up. Both walks name no user, so they begin with the
 * consent, and each later step needs the page that the one before has left.
 */
import type { Visit } from '../../scripts/look/visit'
import { accept, back, demo, fillLogIn, says, signUp, submit, tap } from '../hand'

export default [
  {
    walk: {
      consent: (phone) => says(phone, 'Privacy Protection Notice'),
      'start board': accept,
      'log-in': async (phone) => {
        await submit(phone)
        await says(phone, 'Forgot Password?')
      },
      'new password': async (phone) => {
        await tap(phone, 'Forgot Password?')
        await says(phone, 'Reset Password')
      },
      'log-in, wrong password': async (phone) => {
        await back(phone)
        // Only the password differs from the demo account, so the name is a known one.
        await fillLogIn(phone, { ...demo, password: 'sunshine' })
        await submit(phone)
        await says(phone, 'The password is not right.')
      },
      'devices lost on the way': async (phone) => {
        // Fills in the form again, as it still holds the wrong password.
        await fillLogIn(phone)
        // The log-in itself succeeds. Only the request for the devices is refused.
        await phone.fault('/pro/account/device/info', { refuse: 500 })
        await submit(phone)
        await says(phone, 'Retry')
      },
    },
  },
  {
    walk: {
      'sign-up': async (phone) => {
        await accept(phone)
        await tap(phone, 'Sign Up')
        await says(phone, '1/3')
      },
      'sign-up, gender': async (phone) => {
        await signUp(phone)
        await phone.screen.getByText('Female').tap()
      },
      'sign-up, height and weight': async (phone) => {
        await tap(phone, 'Continue')
        await says(phone, '3/3')
      },
      welcome: async (phone) => {
        await tap(phone, 'Done')
        await says(phone, 'Welcome to Velorenta!')
      },
    },
  },
] satisfies Visit[]

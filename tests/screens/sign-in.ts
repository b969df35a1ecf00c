import type { Visit } from '../../scripts/look/visit'
import { accept, submit } from '../hand'

export default [
  {
    screens: {
      consent: ({ screen }) => screen.getByRole('button', { name: 'Accept' }).waitFor(),
      'start board': accept,
      'log-in': async (phone) => {
        await accept(phone)
        await submit(phone)
      },
    },
  },
] satisfies Visit[]

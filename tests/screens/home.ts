import type { Visit } from '../../scripts/look/visit'
import type { PhoneInHand } from '../phone'

const move = (phone: PhoneInHand, to: 'asleep' | 'away') =>
  phone.world(({ devices }, place) => devices.find('R600000000038').move(place), to)

export default [
  {
    user: 'anna@example.com',
    screens: {
      'alive in bed': async (phone) => {
        await move(phone, 'asleep')
        await phone.pass(10_000)
        await phone.screen.getByText('BPM').waitFor()
      },
    },
  },
] satisfies Visit[]

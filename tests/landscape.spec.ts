import { expect, test } from './phone'
import binding from './screens/binding'

/** The screens of somebody who adds a first device. */
const { screens } = binding[binding.length - 1]

test.use({ user: 'noah@example.com', viewport: { width: 568, height: 320 } })

const warnings = [
  ['side of a bed with another user', /you will replace that user/],
  ['pairing, wrong password', /Please check the password/],
] as const

for (const [screen, warning] of warnings)
  test(`on a phone in landscape the warning is seen without scrolling: ${screen}`, async ({ phone }) => {
    await screens?.[screen](phone)
    await expect(phone.screen.getByText(warning)).toBeInViewport({ ratio: 1 })
  })

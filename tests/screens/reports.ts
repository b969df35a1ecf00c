import type { Visit } from '../../scripts/look/visit'

export default [
  {
    user: 'anna@example.com',
    whole: true,
    screens: {
      'a night': async ({ screen }) => {
        await screen.getByText('Daily Report').tap()
        await screen.locator('.report-chart canvas').first().waitFor()
      },
    },
  },
] satisfies Visit[]

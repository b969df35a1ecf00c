/*
 * Reads and sets what the lamp's centre key does, as a list with at most one position in `choices`
 * when read. Both directions wait until the lamp's state is ready before they speak to it.
 */
import type { TextKey } from '../../../i18n'
import type { KeySetting } from '../../capabilities/lampSettings'
import { setting } from '../../capabilities/setting'
import type { WifiLamp } from './lamp'

/**
 * The position of an entry is the mode that the lamp stores, 1 for 'Relax Light', so the order
 * must stay.
 */
const choices: TextKey[] = ['sleepaid_light_tips', 'Relax Light', 'sleepaid_relax']

/** The setting is only stored in the lamp. */
export const centreKeyOf = ({ link, state, tellNow }: WifiLamp): KeySetting =>
  Object.assign(
    setting<number[]>(
      async () => {
        await state.ready()
        const answer = await link.ask('getCenterBtnConfig', {})
        // -1: it was never set.
        return answer.ok ? [answer.data.mode].filter((mode) => mode in choices) : undefined
      },
      async ([operationCode]) => {
        await state.ready()
        return tellNow('setCenterBtnConfig', { operationCode })
      },
    ),
    { choices },
  )

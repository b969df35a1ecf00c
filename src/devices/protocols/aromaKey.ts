import type { KeySwitches } from '../../platform/kit/clockApi'
import type { KeySetting } from '../capabilities/lampSettings'

/** The key on top of an aroma lamp can start several of these: music, light and scent. */
export const aromaKey: Pick<KeySetting, 'several' | 'names' | 'choices'> = {
  several: true,
  names: ['select_music', 'lamplight', 'sa'],
  choices: ['sa_center_set_option1', 'sa_center_set_option2', 'sa_center_set_option3'],
}

/** The choice as the lamp expects it. `chosen`: indexes of `choices`. */
export function switchesFor(chosen: number[]): KeySwitches {
  const is = (place: number) => Number(chosen.includes(place))
  return { musicSwitch: is(0), lightSwitch: is(1), fragranceSwitch: is(2) }
}

import type { Alarms } from '../../devices/families/alarms'

/** Keys of the catalogue: some devices wake their users, others have alarms. */
const words = {
  wakeUp: { tab: 'wake_up', none: 'no_awake', add: 'add_awake', edit: 'wake_up', snooze: 'snooze_tips' },
  alarm: {
    tab: 'smart_clock',
    none: 'no_alarm',
    add: 'add_clock',
    edit: 'alarm_setting',
    snooze: 'sa_snooze_detail3',
  },
}

export const wordsOf = ({ called = 'wakeUp' }: Alarms) => words[called]

import type { Alarms } from '../../devices/capabilities/alarms'

const alarm = {
  tab: 'smart_clock',
  none: 'no_alarm',
  add: 'add_clock',
  edit: 'alarm_setting',
  remove: 'delete_alarm',
  snooze: 'sa_snooze_detail3',
} as const

/** Keys of the catalogue. Some devices call it "wake up", others "alarm". */
const words = {
  wakeUp: {
    tab: 'wake_up',
    none: 'no_awake',
    add: 'add_awake',
    edit: 'wake_up',
    remove: 'delete_wake',
    snooze: 'snooze_tips',
  },
  alarm,
  clockAlarm: { ...alarm, remove: 'delete_wake' },
} as const

export const wordsOf = ({ called = 'wakeUp' }: Alarms) => words[called]

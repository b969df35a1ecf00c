import { AlarmClock, LampDesk, MoonStar, Wind } from '@lucide/vue'
import type { Component } from 'vue'
import type { Controls } from '../devices/families/controls'
import AlarmsTab from './alarms/AlarmsTab.vue'
import LightTab from './light/LightTab.vue'
import RelaxTab from './relax/RelaxTab.vue'
import SleepAidTab from './sleepAid/SleepAidTab.vue'

interface Tab {
  /** Stands in the address. */
  id: string
  text: string
  icon: Component
  screen: Component
}

const light: Tab = { id: 'tab-light', text: 'lamplight', icon: LampDesk, screen: LightTab }
const sleepAid: Tab = { id: 'tab-sleepAid', text: 'sleep_aid', icon: MoonStar, screen: SleepAidTab }
const relax: Tab = { id: 'tab-relex', text: 'relax', icon: Wind, screen: RelaxTab }
const alarms: Tab = { id: 'tab-alarm', text: 'wake_up', icon: AlarmClock, screen: AlarmsTab }

/** What its user can do with a device, one tab each. */
export const tabsOf = (controls: Controls): Tab[] => [
  ...(controls.light ? [light] : []),
  ...(controls.sleepAid ? [sleepAid] : []),
  ...(controls.relax ? [relax] : []),
  ...(controls.alarms ? [alarms] : []),
]

import { AlarmClock, BedDouble, Bluetooth, Ear, LampDesk, MoonStar, Wind } from '@lucide/vue'
import type { Component } from 'vue'
import type { Controls } from '../devices/families/controls'
import type { DeviceConfig } from '../devices/kinds/deviceConfig'
import AlarmsTab from './alarms/AlarmsTab.vue'
import { wordsOf } from './alarms/words'
import BedTab from './bed/BedTab.vue'
import SnoreTab from './bed/SnoreTab.vue'
import LightTab from './light/LightTab.vue'
import RelaxTab from './relax/RelaxTab.vue'
import PhoneMusicTab from './sleepAid/PhoneMusicTab.vue'
import SleepAidTab from './sleepAid/SleepAidTab.vue'

interface Tab {
  of: 'bed' | 'light' | 'sleepAid' | 'relax' | 'phoneMusic' | 'alarms'
  /** Stands in the address. */
  id: string
  text: string
  icon: Component
  screen: Component
}

/** In the order of the bar. */
const tabs: Tab[] = [
  { of: 'bed', id: 'ctrl', text: 'control', icon: BedDouble, screen: BedTab },
  { of: 'bed', id: 'snore', text: 'Smart_snoring', icon: Ear, screen: SnoreTab },
  { of: 'light', id: 'tab-light', text: 'lamplight', icon: LampDesk, screen: LightTab },
  { of: 'sleepAid', id: 'tab-sleepAid', text: 'sleep_aid', icon: MoonStar, screen: SleepAidTab },
  { of: 'relax', id: 'tab-relex', text: 'relax', icon: Wind, screen: RelaxTab },
  { of: 'phoneMusic', id: 'tab-speaker', text: 'bluetooth_audio', icon: Bluetooth, screen: PhoneMusicTab },
]
const alarmsTab = { of: 'alarms', id: 'tab-alarm', icon: AlarmClock, screen: AlarmsTab } as const

/** What its user can do with a device, one tab each. Alarms are there where they can be set. */
export function tabsOf(controls: Controls, { alarm }: NonNullable<DeviceConfig['settingScreens']>): Tab[] {
  const own = tabs.filter((tab) => controls[tab.of])
  return controls.alarms && alarm ? [...own, { ...alarmsTab, text: wordsOf(controls.alarms).tab }] : own
}

/*
 * Decides which tabs a device's page has, and in which order. Tabs that depend only on a control
 * stand in one list and are filtered by the device's controls; the two for timers and alarms are
 * added after them under further conditions.
 */
import { AlarmClock, BedDouble, Bluetooth, Ear, Flower, LampDesk, MoonStar, Wind } from '@lucide/vue'
import type { Component } from 'vue'
import type { Controls } from '../devices/capabilities/controls'
import type { DeviceConfig } from '../devices/kinds/deviceConfig'
import type { TextKey } from '../i18n'
import AlarmsTab from './alarms/AlarmsTab.vue'
import { wordsOf } from './alarms/words'
import AromaTimersTab from './aroma/AromaTimersTab.vue'
import BedTab from './bed/BedTab.vue'
import SnoreTab from './bed/SnoreTab.vue'
import LightTab from './light/LightTab.vue'
import RelaxTab from './relax/RelaxTab.vue'
import PhoneMusicTab from './sleepAid/PhoneMusicTab.vue'
import SleepAidTab from './sleepAid/SleepAidTab.vue'

/**
 * `of` names the control that a tab needs. Several tabs can share one, as both bed tabs do, so
 * only `id` tells them apart.
 */
interface Tab {
  of: 'bed' | 'light' | 'sleepAid' | 'relax' | 'phoneMusic' | 'aromaTimers' | 'alarms'
  /** Used in the address. */
  id: string
  text: TextKey
  icon: Component
  screen: Component
}

/** From left to right. */
const tabs: Tab[] = [
  { of: 'bed', id: 'ctrl', text: 'control', icon: BedDouble, screen: BedTab },
  { of: 'bed', id: 'snore', text: 'Smart_snoring', icon: Ear, screen: SnoreTab },
  { of: 'light', id: 'tab-light', text: 'lamplight', icon: LampDesk, screen: LightTab },
  { of: 'sleepAid', id: 'tab-sleepAid', text: 'sleep_aid', icon: MoonStar, screen: SleepAidTab },
  { of: 'relax', id: 'tab-relex', text: 'relax', icon: Wind, screen: RelaxTab },
  { of: 'phoneMusic', id: 'tab-speaker', text: 'bluetooth_audio', icon: Bluetooth, screen: PhoneMusicTab },
]
/**
 * Not in `tabs`, because the control alone doesn't decide here. `as const` keeps `of` a literal,
 * as `Tab` requires.
 */
const timersTab = {
  of: 'aromaTimers',
  id: 'tab-timing',
  text: 'aroma_time',
  icon: Flower,
  screen: AromaTimersTab,
} as const
/**
 * Has no `text` and so isn't a whole `Tab` yet: the word depends on the device's alarms.
 */
const alarmsTab = { of: 'alarms', id: 'tab-alarm', icon: AlarmClock, screen: AlarmsTab } as const

/** The tabs of a device's page. Timers have one only if the device has a screen to set them. */
export function tabsOf(controls: Controls, screens: NonNullable<DeviceConfig['settingScreens']>): Tab[] {
  // A device with both controls but only an `alarm` screen gets the alarms' tab, and none for
  // aroma timers.
  const { alarms, aromaTimers } = controls
  return [
    ...tabs.filter((tab) => controls[tab.of]),
    ...(aromaTimers && screens.aromaTimer ? [timersTab] : []),
    ...(alarms && screens.alarm ? [{ ...alarmsTab, text: wordsOf(alarms).tab }] : []),
  ]
}

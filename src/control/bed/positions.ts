import { BookOpen, HeartPulse, MoonStar, MoveVertical } from '@lucide/vue'
import type { Component } from 'vue'
import type { BedShape, Position } from '../../devices/capabilities/bed'
import type { TextKey } from '../../i18n'
import { unchecked } from '../../i18n'

/** Some texts of the bed are Chinese in every language, so the page also shows pictures. */
export const words = { positions: '一键模式', stop: '停止', begun: (position: string) => `已启动${position}模式` }

/** The `lang` of a text. Without it an English screen reader skips Chinese. */
export const languageOf = (text: string) => (/\p{Script=Han}/u.test(text) ? 'zh' : undefined)

interface Row {
  position: Position
  text: TextKey
  icon?: Component
  /** Roughly the position that the bed will have. */
  shape: BedShape
  /** Shown to the user when the movement has started. */
  notice?: TextKey
}

export const positions: Row[] = [
  { position: 'read', text: 'read', icon: BookOpen, shape: { back: 450, legs: 150 } },
  {
    position: 'sleepAid',
    text: 'sleep_aid',
    icon: MoonStar,
    shape: { back: 120, legs: 80 },
    notice: unchecked('已启动助眠模式，当您睡着后将会慢慢放平。'),
  },
  { position: 'illness', text: unchecked('慢病'), icon: HeartPulse, shape: { back: 300, legs: 250 } },
  { position: 'sitUp', text: unchecked('坐起'), shape: { back: 550, legs: 0 } },
  {
    position: 'stretch',
    text: unchecked('伸展'),
    icon: MoveVertical,
    shape: { back: 200, legs: 200 },
    notice: unchecked('已启动伸展模式，15分钟后将会自动停止。'),
  },
  { position: 'flat', text: unchecked('平躺'), shape: { back: 0, legs: 0 } },
]

/*
 * Holds the breathing exercises as plain data: timed courses, looked up by name, and colours with
 * texts for lamps that can't speak. The parts of a course stand in the order of one breath, each
 * with its length, its tip and the movement of the circle. A lookup may give undefined, so callers
 * must handle a name without a course.
 */
import type { TextKey } from '../../i18n'
/** A course repeats the parts of one breath. */
export interface BreathPart {
  seconds: number
  tip: TextKey
  /** Movement of the circle. */
  moves: 'grows' | 'stays' | 'shrinks'
}

export interface Course {
  title: TextKey
  benefit: TextKey
  parts: BreathPart[]
  guide: TextKey
  note?: TextKey
}

/**
 * Builds a breath with a pause between inhaling and exhaling: `breathe(4, 7, 8)` lasts 19 seconds.
 * A course without a pause lists its two parts itself.
 */
const breathe = (inhale: number, hold: number, exhale: number): BreathPart[] => [
  { seconds: inhale, tip: 'relax_guide_inhale1', moves: 'grows' },
  { seconds: hold, tip: 'relax_guide_hold', moves: 'stays' },
  { seconds: exhale, tip: 'relax_guide_eahale2', moves: 'shrinks' },
]

/** The keys are the server's names. */
export const courses: Record<string, Course | undefined> = {
  NORMAL: {
    title: 'relax1',
    benefit: 'equal_benefit',
    parts: [
      { seconds: 5, tip: 'relax_guide_inhale1', moves: 'grows' },
      { seconds: 5, tip: 'relax_guide_eahale1', moves: 'shrinks' },
    ],
    guide: 'relax_guide_equal',
  },
  CONCENT: {
    title: 'relax_title_448',
    benefit: '448_benefit',
    parts: breathe(4, 4, 8),
    guide: 'relax_guide_448',
    note: 'relax_guide_noheartrate',
  },
  DEEP_RELAX: {
    title: 'relax_title_478',
    benefit: '478_benefit',
    parts: breathe(4, 7, 8),
    guide: 'relax_guide_478',
    note: 'relax_guide_noheartrate',
  },
}

/** For lamps without a voice. */
export const breathingColours = [
  { title: 'relax1', text: 'relax1_text', colour: '#f98042' },
  { title: 'relax2', text: 'relax2_text', colour: '#4fea96' },
  { title: 'relax3', text: 'relax3_text', colour: 'linear-gradient(#00e1ff, #2185ff)' },
  { title: 'relax4', text: 'relax4_text', colour: 'linear-gradient(#35f7fb, #73f9ab)' },
] as const

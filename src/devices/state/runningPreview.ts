import { ref, shallowRef } from 'vue'
import { beginMoment, type Moment } from '../../platform/time/moment'
import type { Outcome } from '../capabilities/outcome'

/** Milliseconds in which a device may still be starting a preview. */
const STARTING = 3000

/** What a device does, as its report tells. */
export interface Doing {
  /** The status of its light; 0: dark. */
  light: number
  /** The number of the sound that it plays; 0: none, or one that the report doesn't tell. */
  sound: number
  /** The status of its sleep aid. */
  aid: number
  /** `tried`: it previews an alarm. Any other value changes when an alarm rings. */
  alarm?: 'tried' | number
}

/** A preview that the app has begun. */
interface BegunPreview {
  /** Epoch milliseconds. */
  since: number
  /** Whether the moment of the user's tap still lasts. */
  isInTime: Moment
  /** It is only a light. Music may play beside it. */
  isSilent: boolean
  /** What the device did once it had started. */
  first?: Doing
}

/**
 * Whether the preview is over, since the device now does something else: silence, for example, or an alarm that rings.
 */
function isOver({ isSilent }: BegunPreview, first: Doing, now: Doing) {
  // A sleep aid has begun.
  if (now.aid > first.aid) return true
  // Beside a light that is tried, music may end, but music that begins is an alarm or somebody's choice.
  if (isSilent) return now.light !== first.light || now.alarm !== first.alarm || now.sound > first.sound
  return now.sound !== first.sound || now.alarm !== first.alarm
}

/**
 * The preview that a device shows. What the device does then isn't the user's choice.
 *
 * Each report is compared with the first one of the preview:
 * - The device does something else now, for example an alarm rings. The preview is over, and no command may end that.
 * - Only something beside the preview has changed, such as the light beside a sound. The preview still has to be ended.
 *
 * In both cases somebody wants something else, so the device doesn't return to what it did before.
 */
export function runningPreview<Reported extends object>(doing: (reported: Reported) => Doing) {
  /** `undefined` once it is over. */
  const begun = shallowRef<BegunPreview>()
  /** The last report tells of one, whoever has begun it. */
  const isTold = ref(false)

  const isStarting = ({ since }: BegunPreview) => Date.now() - since < STARTING

  function compare(preview: BegunPreview, current: Doing) {
    const { first, isSilent } = preview
    // Beside a light that is tried, the next track may begin: only "music" or "no music" counts.
    const now = isSilent ? { ...current, sound: Math.min(current.sound, 1) } : current
    // The phone was locked or out of reach since the start. Now the device is dark: its user may have switched it off
    // with its key, and be asleep.
    if (!first && !preview.isInTime() && !now.light && !now.sound) running.restore = undefined
    // While it starts, the device may still report what it did before. But if it is dark and silent, the preview has
    // ended.
    if (!first || (isStarting(preview) && (now.light || now.sound))) preview.first = now
    else if (JSON.stringify(now) !== JSON.stringify(first)) {
      // Somebody wants something else, unless the app has tried to end the preview, and only the answer was lost. Then
      // the device is silent because of the app.
      if (!running.endAgain) running.restore = undefined
      if (isOver(preview, first, now)) begun.value = undefined
    }
  }

  const running = {
    /** Reactive. */
    get isOn() {
      return Boolean(begun.value) || isTold.value
    },
    /** Lets the device return to what it did before. */
    restore: undefined as (() => unknown) | undefined,
    /**
     * Set by the screen: notes what the device does, and returns the function for `restore`. Called when the first
     * command is sent, since the state isn't known before.
     */
    noteState: undefined as (() => () => unknown) | undefined,
    /** Ends a preview that was left running: the first command for that has failed, or the app was closed meanwhile. */
    endAgain: undefined as (() => Promise<Outcome>) | undefined,
    begin(isSilent = false) {
      // Right after another preview, that is still what the device did before both.
      if (!running.isOn) running.restore ??= running.noteState?.()
      begun.value = { since: Date.now(), isInTime: beginMoment(), isSilent }
      running.endAgain = undefined
    },
    /** One that the device itself reports stays on until its next report. */
    forgetOwn() {
      begun.value = undefined
    },
    /** Call this for each report. */
    read(reported: Reported) {
      const now = doing(reported)
      isTold.value = now.alarm === 'tried'
      if (begun.value) compare(begun.value, now)
      if (!running.isOn) running.endAgain = undefined
    },
    /**
     * Call this for each message of the device. If its reports don't tell whether a sound plays, any message may mean
     * that the user has ended the preview with the device's key. Then the device doesn't return to what it did before.
     */
    hear() {
      const { value: preview } = begun
      if (preview && !preview.isSilent && !preview.first?.sound && !isStarting(preview)) running.restore = undefined
    },
  }
  return running
}

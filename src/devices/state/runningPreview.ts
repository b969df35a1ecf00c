import { ref, shallowRef } from 'vue'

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
interface Begun {
  /** Epoch milliseconds. */
  at: number
  /** It is only a light. Music may play beside it. */
  isSilent: boolean
  /** What the device did once it had started. */
  first?: Doing
}

/** Whether something else has taken the place of the preview: silence, for example, or an alarm that rings. */
function isReplaced({ isSilent }: Begun, first: Doing, now: Doing) {
  if (isSilent) return now.light !== first.light || now.alarm !== first.alarm || now.sound > first.sound
  return now.sound !== first.sound || (now.alarm !== undefined && now.alarm !== first.alarm)
}

/**
 * The preview that a device shows. What the device does then isn't the user's choice.
 *
 * Each report is compared with the first one since the preview has begun:
 * - Something else has taken its place: it is over, and the app must not end that.
 * - Anything else has changed, such as the light beside a sound: the app still has to end the preview, but the device
 *   doesn't return to what it did before.
 */
export function runningPreview<Reported extends object>(doing: (reported: Reported) => Doing) {
  /** `undefined` once it is over. */
  const begun = shallowRef<Begun>()
  /** The last report tells of one, whoever has begun it. */
  const isTold = ref(false)

  const isStarting = ({ at }: Begun) => Date.now() - at < STARTING

  return {
    /** Reactive. */
    get isOn() {
      return Boolean(begun.value) || isTold.value
    },
    /** Lets the device return to what it did before. Missing if somebody wants something else since. */
    before: undefined as (() => unknown) | undefined,
    begin(isSilent = false) {
      begun.value = { at: Date.now(), isSilent }
    },
    end() {
      begun.value = undefined
      isTold.value = false
    },
    /** Call this for each report. */
    read(reported: Reported) {
      const now = doing(reported)
      isTold.value = now.alarm === 'tried'
      const { value: preview } = begun
      if (!preview) return
      // Beside a light that is tried, the next track may begin.
      if (preview.isSilent) now.sound = Math.min(now.sound, 1)
      const { first } = preview
      if (!first || (isStarting(preview) && (now.light || now.sound))) preview.first = now
      else if (JSON.stringify(now) !== JSON.stringify(first)) {
        this.before = undefined
        if (isReplaced(preview, first, now)) begun.value = undefined
      }
    },
    /** Call this for each message. It may be about a sound that the reports don't tell. */
    hear() {
      const { value: preview } = begun
      if (preview?.first && !preview.isSilent && !preview.first.sound && !isStarting(preview)) this.before = undefined
    },
  }
}

import type { AlarmSounds } from '../capabilities/alarms'
import type { Outcome } from '../capabilities/outcome'

interface Sound {
  sound: number
  volume: number
}

interface Sample extends Sound {
  /** Plays it from its start. */
  starts?: true
}

/** Merged with a waiting one, so that a new volume doesn't replace the start of a sound. */
interface Order {
  subject: 'sound'
  change: Sample
  isUrgent: boolean
  send(sample: Sample): Promise<Outcome>
}

/**
 * Lets a device play the sounds from which the user chooses one for an alarm. `codes`: its numbers for this. `first`:
 * what `stop` names if nothing was played.
 */
export function soundSamples(
  tell: (order: Order) => Promise<Outcome>,
  tellNow: (operation: number, sound: Sound) => Promise<Outcome>,
  codes: { play: number; volume: number; stop: number },
  first: Sound,
): Pick<AlarmSounds, 'play' | 'setVolume' | 'stop'> {
  let last = first

  const play = (change: Sample) =>
    tell({
      subject: 'sound',
      change,
      isUrgent: false,
      send({ sound, volume, starts }) {
        last = { sound, volume }
        return tellNow(starts ? codes.play : codes.volume, last)
      },
    })

  return {
    play: (sound, volume) => play({ sound, volume, starts: true }),
    setVolume: (sound, volume) => play({ sound, volume }),
    stop: () => tell({ subject: 'sound', change: last, isUrgent: true, send: () => tellNow(codes.stop, last) }),
  }
}

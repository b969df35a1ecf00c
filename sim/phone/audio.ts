/*
 * Passes the page's audio topics on to the phone's player. The volume is the exception: it is one
 * of the phone's switches, which the slider on the phone's card also reads and sets.
 */
import type { SomeAnswers } from './topics'

export const audio = {
  'audioPlay/play': (list, phone) => phone.player.play(list),
  'audioPlay/updateAudioPlayEnvironment': (list, phone) => {
    phone.player.list = list
  },
  'audioPlay/pause': (_, phone) => phone.player.pause(),
  'audioPlay/playNext': (_, phone) => phone.player.step(1),
  'audioPlay/playPrevious': (_, phone) => phone.player.step(-1),
  'audioPlay/setVolume': ({ volume }, phone) => phone.change({ volume }),
  'audioPlay/mode': ({ mode }, phone) => {
    // Without a list there is nothing to hold the mode, and the message changes nothing.
    if (phone.player.list) phone.player.list.mode = mode
  },
  'audioPlay/info': (_, { player }) => player.info(),
  'assist/startTiming': ({ time }, phone) => phone.player.sleepAfter(time),
  'assist/stopTiming': (_, phone) => phone.player.sleepAfter(undefined),
} satisfies SomeAnswers

import { Refused } from '../faults'
import type { Some } from './answers'

export const audio = {
  'audioPlay/play': (list, phone) => {
    if (!phone.memory.files[1].includes(`/music/${list.currentID}`)) throw new Refused(-3)
    phone.player.play(list)
  },
  'audioPlay/updateAudioPlayEnvironment': (list, phone) => {
    phone.player.list = list
  },
  'audioPlay/pause': (_, phone) => phone.player.pause(),
  'audioPlay/playNext': (_, phone) => phone.player.step(1),
  'audioPlay/playPrevious': (_, phone) => phone.player.step(-1),
  'audioPlay/setVolume': ({ volume }, phone) => phone.change({ volume }),
  'audioPlay/mode': ({ mode }, phone) => {
    if (phone.player.list) phone.player.list.mode = mode
  },
  'audioPlay/info': (_, phone) => ({ id: phone.player.id, state: phone.player.state }),
  'assist/startTiming': ({ time }, phone) => phone.player.sleepAfter(time),
  'assist/stopTiming': (_, phone) => phone.player.sleepAfter(undefined),
} satisfies Some

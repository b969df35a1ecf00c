import type { AromaLightApi } from '../../../src/platform/kit/aromaLightApi'
import type { MusicLampApi } from '../../../src/platform/kit/musicLampApi'
import type { Block } from '../../../src/platform/kit/sceneLampApi'
import { Refused } from '../../faults'

const WRONG = -1

type Api = MusicLampApi & Pick<AromaLightApi, 'musicListData' | 'timingData'>

type EncoderOf<Api> = { [Name in keyof Api]: Api[Name] extends (...given: never[]) => Block<string> ? Name : never }
type Encoder = NonNullable<EncoderOf<Api>[keyof Api]>

/**
 * The kit encodes parts of a command as blocks that only the device can read. Here a block contains the encoder's
 * arguments.
 */
const encoder =
  (name: string) =>
  (...given: unknown[]) =>
    Object.freeze({ encoder: name, given: structuredClone(given) })

const names: Record<Encoder, true> = {
  lightData: true,
  musicData: true,
  alarmContentData: true,
  alarmData: true,
  gestureContentData: true,
  sleepAssistModel: true,
  sleepSceneContentData: true,
  musicListData: true,
  timingData: true,
}

export const encoders = Object.fromEntries(Object.keys(names).map((name) => [name, encoder(name)])) as unknown as Pick<
  Api,
  Encoder
>

/** Reads a block. A device refuses one that was made by another encoder. */
export function contentOf<Name extends Encoder>(block: Block<Name>, name: Name): Parameters<Api[Name]> {
  const { encoder, given } = block as unknown as { encoder: string; given: Parameters<Api[Name]> }
  if (encoder !== name) throw new Refused(WRONG)
  return given
}

/** Refuses a record in which one of these fields is missing: a real lamp would read wrong bytes. */
export function need(record: object, fields: string) {
  if (fields.split(' ').some((field) => record[field as never] === undefined)) throw new Refused(WRONG)
}

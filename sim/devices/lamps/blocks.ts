import type { AromaLightApi } from '../../../src/platform/kit/aromaLightApi'
import type { MusicLampApi } from '../../../src/platform/kit/musicLampApi'
import type { Block } from '../../../src/platform/kit/sceneLampApi'
import { Refused } from '../../faults'

const WRONG = -1

type Api = MusicLampApi & Pick<AromaLightApi, 'musicListData' | 'timingData'>

type EncoderOf<Api> = { [Name in keyof Api]: Api[Name] extends (...given: never[]) => Block<string> ? Name : never }
type Encoder = NonNullable<EncoderOf<Api>[keyof Api]>

/** Only devices read a block: it holds what its encoder was given then. */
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

/** What the encoder was given. A device refuses what another one has made. */
export function contentOf<Name extends Encoder>(block: Block<Name>, name: Name): Parameters<Api[Name]> {
  const { encoder, given } = block as unknown as { encoder: string; given: Parameters<Api[Name]> }
  if (encoder !== name) throw new Refused(WRONG)
  return given
}

/** A lamp refuses what lacks one of these: it would read nonsense in its place. */
export function need(record: object, fields: string) {
  if (fields.split(' ').some((field) => record[field as never] === undefined)) throw new Refused(WRONG)
}

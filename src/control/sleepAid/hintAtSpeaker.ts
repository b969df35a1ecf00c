import type { BoundDevice } from '../../devices/kinds/boundDevice'
import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { local, session } from '../../platform/storage/local'
import { ask } from '../../ui/alerts/ask'

const KEY = 'speaker_hint'

/** Some lamps also play what the phone does. Their user reads it once a launch, until they know. */
export async function hintAtSpeaker({ deviceType }: BoundDevice) {
  const { speakerPairing } = getDeviceConfig(deviceType)
  if (!speakerPairing?.hinted || session.get(KEY) || local.get(KEY)) return
  const answer = await ask({
    title: 'tips',
    content: speakerPairing.content,
    values: { value: getProductName(deviceType) },
    cancel: 'not_show_again',
    stacked: true,
  })
  session.set(KEY, '1')
  if (answer === 'cancel') local.set(KEY, '1')
}

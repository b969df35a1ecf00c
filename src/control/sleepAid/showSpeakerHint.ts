import { getProductName } from '../../devices/kinds/display'
import { getDeviceConfig } from '../../devices/kinds/registry'
import type { BoundDevice } from '../../platform/server/deviceRecords'
import { local, session } from '../../platform/storage/local'
import { ask } from '../../ui/alerts/ask'

const KEY = 'speaker_hint'

/** Tells the user that the lamp is also a Bluetooth speaker. Once a launch, until the user declines further hints. */
export async function showSpeakerHint({ deviceType }: BoundDevice) {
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

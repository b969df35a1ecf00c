/*
 * Builds a question from the speakerPairing data of the lamp in store.firstBind438B and leads to
 * the Bluetooth settings if the user agrees.
 */
import { h } from 'vue'
import { getProductName } from '../../devices/kinds/display'
import { pairSpeaker } from '../../devices/kinds/pictures'
import { getDeviceConfig } from '../../devices/kinds/registry'
import { t } from '../../i18n'
import { useRoot } from '../../store/root'
import { ask } from '../../ui/alerts/ask'
import { openBleSetting } from '../../ui/alerts/phoneQuestions'

const PairingPicture = () => h('img', { src: pairSpeaker, alt: '', style: 'width: 3.6rem; align-self: center' })

/** After a lamp was added, explains once that the phone can play music on it, and its Bluetooth name. */
export async function offerSpeaker() {
  const store = useRoot()
  const lamp = store.firstBind438B
  const pairing = lamp && store.hasDevice(lamp) && getDeviceConfig(lamp).speakerPairing
  // Nothing is asked without a new lamp, after its removal, or for a kind without pairing data.
  if (!pairing) return
  const { content, bluetoothName, needsPin } = pairing
  const product = getProductName(lamp)
  const answer = await ask({
    picture: PairingPicture,
    content: needsPin ? [content, 'bt_pin7395'] : content,
    values: { value: product, value1: product, value2: bluetoothName && t(bluetoothName) },
    textLeft: true,
    confirm: 'Go_to_Connect_Ble',
    cancel: 'do_not_connect',
    stacked: true,
  })
  // Either answer clears the mark, and this is what keeps the question from coming again. The
  // early return above leaves it set.
  store.firstBind438B = undefined
  if (answer === 'confirm') openBleSetting()
}

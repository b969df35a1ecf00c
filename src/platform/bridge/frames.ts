import { fromBase64, toBase64 } from '../base64'
import { isIOS, launch } from '../launch'
import { anything, id, number, type Read, record, text } from '../read'

/** One frame in either direction. `oper` is not read on frames that come in. */
export interface BridgeEnvelope {
  oper: 'subscribe' | 'unsubscribe' | 'publish'
  payload: BridgeMessage
}

const message = record(
  { topic: id },
  {
    msgID: text,
    data: anything,
    /** On answers only; an answer without one means success. */
    status: number,
  },
)
export type BridgeMessage = Read<typeof message>

declare global {
  interface Window {
    /** Put on the page by the Android app. */
    android?: { dataReceived(frame: string): void }
    /** Put on the page by the iOS app. */
    webkit?: { messageHandlers: { dataReceived: { postMessage(frame: string): void } } }
  }
}

export const encode = (envelope: BridgeEnvelope) => toBase64(JSON.stringify(envelope))

function parse(frame: string): unknown {
  try {
    return JSON.parse(fromBase64(frame))
  } catch {
    return undefined
  }
}

const incoming = record({ payload: message })

/** The phone may pass an object in place of Base64 text. An unreadable frame gives `undefined`. */
export const decode = (frame: unknown): BridgeMessage | undefined =>
  incoming(typeof frame === 'string' ? parse(frame) : frame)?.payload

/** Some iOS apps read frames from the addresses that the page loads. */
function sendAsAddress(frame: string) {
  const carrier = document.createElement('iframe')
  carrier.style.cssText = 'display: none; width: 0px; height: 0px; border: 0'
  carrier.src = `IOS:dataReceived?${frame}`
  document.body.append(carrier)
  carrier.remove()
}

/** In a desktop browser this does nothing. */
export function sendToNative(oper: BridgeEnvelope['oper'], payload: BridgeMessage) {
  const frame = encode({ oper, payload })
  if (isIOS && Number(launch.useURLIntercept) === 1) sendAsAddress(frame)
  else if (isIOS) window.webkit?.messageHandlers.dataReceived.postMessage(frame)
  else if (launch.system === 'Android') window.android?.dataReceived(frame)
}

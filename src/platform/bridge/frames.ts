import { toBase64 } from '../base64'
import { isIOS, launch } from '../launch'

/** One frame in either direction. `oper` is not read on frames that come in. */
export interface BridgeEnvelope {
  oper: 'subscribe' | 'unsubscribe' | 'publish'
  payload: BridgeMessage
}

export interface BridgeMessage {
  topic: string
  msgID?: string | number
  data?: unknown
  /** On answers only; an answer without one means success. */
  status?: number
}

declare global {
  interface Window {
    /** Put on the page by the Android app. */
    android?: { dataReceived(frame: string): void }
    /** Put on the page by the iOS app. */
    webkit?: { messageHandlers: { dataReceived: { postMessage(frame: string): void } } }
  }
}

export const encode = (envelope: BridgeEnvelope) => toBase64(JSON.stringify(envelope))

/** The phone may hand over the ready object in place of its text. */
export function decode(frame: string | BridgeEnvelope): BridgeEnvelope {
  if (typeof frame !== 'string') return frame
  const bytes = Uint8Array.from(atob(frame), (letter) => letter.charCodeAt(0))
  return JSON.parse(new TextDecoder().decode(bytes))
}

/** Some iOS apps can only read what the page tries to load. */
function sendAsAddress(frame: string) {
  const carrier = document.createElement('iframe')
  carrier.style.cssText = 'display: none; width: 0px; height: 0px; border: 0'
  carrier.src = `IOS:dataReceived?${frame}`
  document.body.append(carrier)
  carrier.remove()
}

/** In a desktop browser there is nobody to hear the frame. */
export function sendToNative(oper: BridgeEnvelope['oper'], payload: BridgeMessage) {
  const frame = encode({ oper, payload })
  if (isIOS && Number(launch.useURLIntercept) === 1) sendAsAddress(frame)
  else if (isIOS) window.webkit?.messageHandlers.dataReceived.postMessage(frame)
  else if (launch.system === 'Android') window.android?.dataReceived(frame)
}

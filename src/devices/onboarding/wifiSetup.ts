import type { BoundDevice } from '../../platform/server/deviceRecords'
import type { Attempt } from '../attempt'

export interface HomeNetwork {
  ssid: string
  /** The bytes of the name, if the phone can tell them. */
  ssidRaw?: number[]
  password: string
}

/**
 * Why a device isn't online. `away`: it was out of reach. `notJoined`: it has not joined the Wi-Fi. `offline`: it may
 * have joined, but the device server doesn't know it. `phoneAway`: the phone has not returned from the device's own
 * network.
 */
export type WifiFailure = 'away' | 'notJoined' | 'offline' | 'phoneAway'

export const giveUp = (attempt: Attempt, reason: WifiFailure) => attempt.giveUp(reason)

/** Whether this is the device that the user wants to set up. Only then may it get the Wi-Fi password. */
export type IsMeant = (device: BoundDevice) => boolean

/** Connects a device to the Wi-Fi, in the same steps for all kinds. */
export interface WifiSetup {
  /** Milliseconds for the whole set-up. */
  readonly timeout: number
  /** Sends the Wi-Fi settings and the address of the device server. Returns the device with its own data. */
  configure(attempt: Attempt, home: HomeNetwork, isMeant?: IsMeant): Promise<BoundDevice>
  waitUntilJoined(attempt: Attempt, device: BoundDevice): Promise<void>
}

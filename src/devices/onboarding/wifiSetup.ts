import type { Attempt } from '../attempt'
import type { BoundDevice } from '../kinds/boundDevice'

export interface HomeNetwork {
  ssid: string
  /** The same name as the network itself spells it, where the phone can tell. */
  ssidRaw?: number[]
  password: string
}

/**
 * Why a device has not reached its network. `away`: nobody could talk to it. `notJoined`: it didn't get into the Wi-Fi.
 * `offline`: it did, and the device server has not heard of it.
 * `phoneAway`: the phone has not come back from the device's own network.
 */
export type WifiFailure = 'away' | 'notJoined' | 'offline' | 'phoneAway'

/** Whether a device may learn the home's password. */
export type IsMeant = (device: BoundDevice) => boolean

/** A way into the home's Wi-Fi. The page that shows it knows no kind. */
export interface WifiSetup {
  /** Milliseconds within which the device has come home, or won't. */
  readonly patience: number
  /** Hands over the device server's address and the network. Answers the device as it names itself. */
  tell(attempt: Attempt, home: HomeNetwork, isMeant?: IsMeant): Promise<BoundDevice>
  /** Until the device server says that it has arrived. */
  arrive(attempt: Attempt, device: BoundDevice): Promise<void>
}

export type Listener = (reported: unknown) => void

/**
 * The phone's own Wi-Fi: `tallorNetNative`. The getters return their answer, or pass it to `listener` before they
 * return.
 */
export interface PhoneWifi {
  /** One of `kNetworkStatus`. */
  getNetworkState(listener: Listener): unknown
  /** Answers nothing without Wi-Fi. */
  getWiFiConnectionInfo(listener: Listener): unknown
  /** Calls back once. */
  startWiFiScan(found: (networks: unknown) => void): void
}

export type Hear = (told: unknown) => void

/**
 * The phone's own Wi-Fi: `tallorNetNative`. The getters return their answer, or pass it to `hear` before they return.
 */
export interface PhoneWifi {
  /** One of `kNetworkStatus`. */
  getNetworkState(hear: Hear): unknown
  /** Answers nothing without Wi-Fi. */
  getWiFiConnectionInfo(hear: Hear): unknown
  /** Calls back once. */
  startWiFiScan(found: (networks: unknown) => void): void
}

const build = import.meta.env

/**
 * The PIN for pairing a phone with the speaker of a clock. The texts for users name the default. It isn't part of
 * `env`, because `env` is logged.
 */
export const speakerPin = build.VITE_SPEAKER_PIN ?? '7395'

/** The settings of the build. An environment variable of the build can change each host. */
export const env = {
  APP_VERSION: 10020,
  APP_STATUS: 3,
  channelId: 14200,
  kelvanorHost: {
    CN: build.VITE_API_CN ?? 'https://cn.api.velorenta.example',
    OTHER: build.VITE_API_OTHER ?? 'https://api.velorenta.example',
  },
  TCP_SERVER: {
    CN: { IP: build.VITE_TCP_CN ?? 'cn.tcp.velorenta.example', PORT: 9011 },
    OTHER: { IP: build.VITE_TCP_OTHER ?? 'tcp.velorenta.example', PORT: 9010 },
  },
  /** The maker's web domains, which may host the page. */
  webDomains: [build.VITE_WEB_CN ?? 'velorenta-cn.example', build.VITE_WEB_OTHER ?? 'velorenta.example'],
  applogHost: build.VITE_LOG_HOST ?? 'https://log.velorenta.example',
}

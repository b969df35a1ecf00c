const build = import.meta.env

/**
 * What a phone is asked for that pairs with the speaker of a clock; the texts for users name the usual one. It stands apart
 * from what the log tells of the build.
 */
export const speakerPin = build.VITE_SPEAKER_PIN ?? '7395'

/** The build's settings, read nowhere else. Each host can be set by an environment variable of the build. */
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
  /** The app may be a page of one of them. */
  webDomains: [build.VITE_WEB_CN ?? 'velorenta-cn.example', build.VITE_WEB_OTHER ?? 'velorenta.example'],
  applogHost: build.VITE_LOG_HOST ?? 'https://log.velorenta.example',
}

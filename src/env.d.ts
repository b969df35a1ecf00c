/**
 * Vite's build-time variables; each is optional, so code that reads one must handle `undefined`.
 */
interface ImportMetaEnv {
  readonly VITE_API_CN?: string
  readonly VITE_API_OTHER?: string
  readonly VITE_TCP_CN?: string
  readonly VITE_TCP_OTHER?: string
  readonly VITE_LOG_HOST?: string
  readonly VITE_WEB_CN?: string
  readonly VITE_WEB_OTHER?: string
  readonly VITE_SPEAKER_PIN?: string
}

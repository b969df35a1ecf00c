/** The report views ask the server from the page and send the login as the page's own cookie. */

const PAST = 'Thu, 01 Jan 1970 00:00:00 GMT'

/** Under each domain that the cookie was ever written for: the page's own and the one above it. */
const domains = () => {
  const host = location.hostname
  return ['', `;domain=${host}`, `;domain=${host.split('.').slice(1).join('.')}`]
}

export function writePageCookie(sid: string) {
  // biome-ignore lint/suspicious/noDocumentCookie: the web views of older phones have no cookie store
  document.cookie = `sid=${sid};domain=${location.hostname};path=/`
}

export function expirePageCookie() {
  for (const domain of domains()) {
    // biome-ignore lint/suspicious/noDocumentCookie: as above
    document.cookie = `sid=${domain};path=/;expires=${PAST}`
  }
}

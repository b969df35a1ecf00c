import { env } from '../config'

/** For the reports the page itself sends requests to the server, with the login in its own cookie. */

const PAST = 'Thu, 01 Jan 1970 00:00:00 GMT'

/** The maker's pages share the cookie. */
function sharedDomain() {
  const domain = env.webDomains.find((domain) => location.hostname.endsWith(`.${domain}`))
  return domain ? `.${domain}` : location.hostname
}

/** The cookie may have been written for the page's own domain, and for those above it. */
const domainFields = () => {
  const host = location.hostname
  return ['', ...[host, host.split('.').slice(1).join('.'), sharedDomain()].map((domain) => `;domain=${domain}`)]
}

export function writePageCookie(sid: string) {
  const safely = location.protocol === 'https:' ? ';secure' : ''
  // biome-ignore lint/suspicious/noDocumentCookie: the web views of older phones have no cookie store
  document.cookie = `sid=${sid};domain=${sharedDomain()};path=/${safely}`
}

export function expirePageCookie() {
  for (const field of domainFields()) {
    // biome-ignore lint/suspicious/noDocumentCookie: as above
    document.cookie = `sid=${field};path=/;expires=${PAST}`
  }
}

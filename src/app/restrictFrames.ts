import { framePolicy } from '../platform/server/hosts'

let isRestricted = false

/** The browser then refuses all other hosts in the frames of this page, also when a framed page leads to them. */
export function restrictFrames() {
  if (isRestricted) return
  isRestricted = true
  const policy = document.createElement('meta')
  policy.httpEquiv = 'Content-Security-Policy'
  policy.content = framePolicy()
  document.head.append(policy)
}

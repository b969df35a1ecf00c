import { current } from './session'

/** Refusals with another reason than the login, by the server's codes. */
const OTHER_REASONS = [16, 1013, 2009, 2015, 2025, 2030]

/**
 * Any other refusal may mean that the server has ended the login. An error of the server (5xx) doesn't, nor does a
 * success without its data (200).
 */
export function mayBeOver(answer: object) {
  const status = 'status' in answer ? Number(answer.status) : 0
  return status > 0 && status !== 200 && Math.floor(status / 100) !== 5 && !OTHER_REASONS.includes(status)
}

let renew = async () => false
let running: { key: string; isRenewed: Promise<boolean> } | undefined

/**
 * The app passes this in at the start. It resolves with true if the login was over and the user has a new one, and with
 * false if another reason must have led to the refusal.
 */
export function setRenewal(given: typeof renew) {
  renew = given
  running = undefined
}

/** Requests with the same login that fail at the same time wait for the same new one. */
function renewOnce(key: string) {
  if (running?.key === key) return running.isRenewed
  const isRenewed = renew().finally(() => {
    if (running?.isRenewed === isRenewed) running = undefined
  })
  running = { key, isRenewed }
  return isRenewed
}

/**
 * Sends a request of the signed-in user. If the server has ended the login meanwhile, the request is repeated once,
 * with a new login. The user doesn't notice that. After a log-out nothing is repeated: it would reach the next user's
 * data.
 */
export async function withValidLogin<Answer extends object>(ask: () => Promise<Answer>): Promise<Answer> {
  const { session } = current
  const login = session.login()
  const isSameUser = () => session.login() === login
  const { sid } = session.cookie()
  const answer = await ask()
  if (!sid || !isSameUser() || !mayBeOver(answer)) return answer
  const isRenewed = session.cookie().sid !== sid || (await renewOnce(`${login} ${sid}`))
  return isRenewed && isSameUser() ? ask() : answer
}

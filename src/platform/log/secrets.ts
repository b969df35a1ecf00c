/** Names of values that no log may hold, wherever they stand in a record. */
const SECRETS = [
  /^(password2?|newPassword2?|code|servercode|pKey|hashCode)$/i,
  /^(sid|remember|cookie|set-cookie|cookieStr|S-sid|[SBVP][-_](MNJZI|QJXIQ|CTXOQ|VATQD|AWAPH|NBEDL))$/i,
  // Personal data. A nickname may be an e-mail address.
  /^(username|email|mobile|nickname|remarkName)$/i,
  // Nights.
  /^(historyList|analysis|sleepCurveArray)$/,
]

/** The phone puts the passwords of this request into its address. */
const SECRET_ADDRESS = /\/pwd\/reset/

const hide = (name: string, value: unknown) =>
  (value && SECRETS.some((names) => names.test(name))) || (name === 'url' && SECRET_ADDRESS.test(String(value)))
    ? '***'
    : value

/** The record as text, without its secrets. */
export const safeText = (record: unknown): string => String(JSON.stringify(record, hide))

/** The kind of an error, and where it was thrown. Its message isn't logged: it may quote a password or a night. */
export function originOf(error: unknown): string {
  if (!(error instanceof Error)) return 'rejected'
  const place = /[^/\s(@]+:\d+:\d+/.exec((error.stack ?? '').replace(error.message, ''))
  return place ? `${error.name} at ${place[0]}` : error.name
}

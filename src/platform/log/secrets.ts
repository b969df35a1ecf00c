/** Names of values that no log may hold, wherever they stand in a record. */
const SECRET =
  /^(password2?|newPassword2?|sid|remember|cookie|set-cookie|cookieStr|servercode|S-sid|pKey|hashCode|[SBVP][-_](MNJZI|QJXIQ|CTXOQ|VATQD|AWAPH|NBEDL))$/i

/** The phone sends the passwords of this request in its address. */
const SECRET_ADDRESS = /\/pwd\/reset/

const hide = (name: string, value: unknown) =>
  (SECRET.test(name) && value) || (name === 'url' && SECRET_ADDRESS.test(String(value))) ? '***' : value

/** The record as text, without its secrets. */
export const safeText = (record: unknown): string => String(JSON.stringify(record, hide))

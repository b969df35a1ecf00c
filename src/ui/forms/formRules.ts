import { storedCountry } from '../../platform/server/hosts'

const SHORTEST_PASSWORD = 6
export const CODE_LENGTH = 4

/** Stricter than for the choice of the server: here only CN, or no country, is mainland China. */
export const isMainland = () => ['', 'CN'].includes(storedCountry() ?? '')

/** Each rule returns the key of a message for missing input, or `undefined`. */
export const lackingAccount = (typed: string) =>
  typed ? undefined : isMainland() ? 'enter_right_number_email' : 'input_email'

export const lackingCode = (typed: string) => (typed.length < CODE_LENGTH ? 'validate_code_cannot_null' : undefined)

export const lackingPassword = (typed: string) =>
  typed.length < SHORTEST_PASSWORD ? 'psw_cannot_less_six_letter' : undefined

export const lackingConsent = (agreed: boolean) => (agreed ? undefined : 'readlicense_warn')

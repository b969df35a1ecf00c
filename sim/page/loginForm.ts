/** The fields for name and password, found as a password manager finds them. */
const fields = (app: Document | undefined) =>
  ['username', 'current-password'].flatMap(
    (kind) => app?.querySelector<HTMLInputElement>(`[autocomplete=${kind}]`) ?? [],
  )

export const asksWho = (app: Document | undefined) => fields(app).length === 2

/** Also ticks the consent, so that the user only has to press the button. */
export function fillIn(app: Document | undefined, ...texts: [name: string, password: string]) {
  for (const [place, field] of fields(app).entries()) {
    field.value = texts[place]
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  app?.querySelector<HTMLInputElement>('[type=checkbox]:not(:checked)')?.click()
}

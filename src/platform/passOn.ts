/**
 * Passes on an answer only if something still holds then: the screen is open, the user is logged in, the attempt hasn't
 * ended. Otherwise the promise never settles, so the caller doesn't go on after its `await`, and needs no check there.
 */
export async function passOn<T>(question: Promise<T>, holds: () => boolean): Promise<T> {
  const answer = await question
  return holds() ? answer : new Promise<never>(() => {})
}

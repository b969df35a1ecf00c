/**
 * The app tells much on the console. Sent on by the test runner, a late line could reach it after its file was done,
 * which counts as an error. A test that wants to hear the console listens itself.
 */
for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => {}

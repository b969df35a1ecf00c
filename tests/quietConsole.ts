/**
 * Switches off the console. The app writes much there, and the test runner reports an error when a line arrives after
 * the end of a test file. A test that needs the console replaces these functions itself.
 */
for (const level of ['log', 'info', 'warn', 'error'] as const) console[level] = () => {}

import look from './look.config'

// Where nothing else is wished: every text as long as its longest translation.
process.env.LANGUAGE ??= 'longest'

/** Finds texts that don't fit on the screens of a small phone. */
export default { ...look, projects: look.projects?.filter(({ name }) => name === '320') }

import look from './look.config'

// By default every text is as long as its longest translation.
process.env.LANGUAGE ??= 'longest'

/** Finds texts that don't fit on the screens of a small phone. */
export default { ...look, projects: look.projects?.filter(({ name }) => name === '320') }

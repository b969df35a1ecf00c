import look from './look.config'

// By default every text is as long as its longest translation.
process.env.LANGUAGE ??= 'longest'

/** Finds texts that don't fit on the screens of a small phone. Without animations that takes a tenth less time. */
export default {
  ...look,
  use: { ...look.use, contextOptions: { reducedMotion: 'reduce' as const } },
  projects: look.projects?.filter(({ name }) => name === '320'),
}

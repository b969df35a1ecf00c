/** What has opened over the page without leading there those who hear the screen or use keys. */
export const unheardDialogs = () =>
  [...document.querySelectorAll('[role=dialog]')].filter(
    (dialog) =>
      !dialog.closest('[inert]') &&
      !(
        dialog.matches('[aria-label], [aria-labelledby]') &&
        dialog.contains(document.activeElement) &&
        document.querySelector('#app[inert]')
      ),
  )

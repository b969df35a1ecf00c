import avatar from './files/avatar.svg?no-inline'

/** The server's hosts exist only in the simulated world, but a browser loads pictures by itself. */
const here = (path: string) => new URL(path, globalThis.location.href).href

const files = { avatar }

/** Where the page finds a picture of the server: with the simulator's own files. */
export const addressOf = (file: keyof typeof files) => here(files[file])

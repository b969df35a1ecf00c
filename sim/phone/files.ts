import { Refused } from '../faults'
import type { Some } from './answers'

/** Root 1 is the app's own store, root 2 the installed package. */
export const files = {
  'file/exist': ({ data }, phone) => ({
    data: data.map(({ filePath }) => ({ exist: Number(phone.memory.files[1].includes(filePath)) })),
  }),
  'file/download': ({ id, destinationPath }, phone) => {
    if (!phone.switches.network) throw new Refused(-4)
    for (const progress of [0, 50, 100]) phone.notify('file/download/progress', { id, progress })
    phone.memory.files[1].push(destinationPath)
  },
  'file/move': ({ sourceFilePath, destinationFilePath }, phone) => {
    const source = phone.memory.files[2]
    if (!source.includes(sourceFilePath)) throw new Refused(-3)
    source.splice(source.indexOf(sourceFilePath), 1)
    phone.memory.files[1].push(destinationFilePath)
  },
} satisfies Some

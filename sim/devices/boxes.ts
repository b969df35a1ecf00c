/*
 * Builds a card whose choice and button share one variable: the choice sets the kind, and the
 * button unpacks a device of it.
 */
import { type Kind, type Model, models } from '../models'
import type { Thing } from '../things'
import type { Devices } from './devices'

/** Adds a new device with its factory settings to the room. */
export function boxesCard(devices: Devices): Thing {
  // Models without a `twin` give an empty array, which `flatMap` drops.
  const kinds = Object.entries<Model>(models).flatMap(([value, { twin, name }]) => (twin ? { value, name } : []))
  // Must be a key of `models`, since the cast to `Kind` checks nothing.
  let chosen = 'R600'
  return {
    name: 'New device',
    state: () => 'Not set up yet',
    controls: [
      {
        kind: 'choice',
        name: 'Kind',
        options: kinds,
        value: () => chosen,
        set: (kind) => {
          chosen = kind
        },
      },
      { kind: 'button', name: 'Unpack it', press: () => void devices.unpack(chosen as Kind) },
    ],
  }
}

/*
 * Describes the phone's own controls as data: each has a function that reads the phone's present
 * state, and one that changes it. Switches go through `phone.change`, while simple properties such
 * as the next picture are set directly. Choices work with strings, so numeric states are converted
 * on the way in and out.
 */
import type { Control, Thing } from '../things'
import { HOME, type Phone, type Switches } from './phone'

/**
 * Serves only switches that are on or off. Network, location and volume have several values and
 * get their own controls below.
 */
const on = (phone: Phone, name: string, which: keyof Switches): Control => ({
  kind: 'switch',
  name,
  value: () => Boolean(phone.switches[which]),
  set: (on) => phone.change({ [which]: on }),
})

/**
 * An array keeps this order. As keys of an object, 2, 1 and 0 would be listed from 0 upwards.
 */
const networks = [
  { value: '2', name: 'Wi-Fi' },
  { value: '1', name: 'mobile' },
  { value: '0', name: 'none' },
]

const locations = [
  { value: '3', name: 'on' },
  { value: '2', name: 'not for this app' },
  { value: '0', name: 'off' },
]

const pictures = [
  { value: 'avatar', name: 'a portrait' },
  { value: 'cat', name: 'a cat' },
  { value: 'sea', name: 'the sea' },
  { value: '', name: 'none' },
]

/** What a person can do with the phone itself, outside the app. */
export const phoneCard = (phone: Phone): Thing => ({
  name: 'Phone',
  controls: [
    on(phone, 'Bluetooth', 'bluetooth'),
    {
      kind: 'choice',
      name: 'Network',
      options: networks,
      value: () => String(phone.switches.network),
      // The number matters: 0 is falsy and counts as no network when the page fetches something,
      // but the string "0" would be truthy.
      set: (network) => phone.change({ network: Number(network) as Switches['network'] }),
    },
    {
      kind: 'choice',
      name: 'Wi-Fi',
      // A getter, so that each read lists the networks anew. Devices without a network of their
      // own add nothing, since `flatMap` drops the empty array.
      get options() {
        const own = phone.world.devices.all.flatMap(({ ownNetwork }) => ownNetwork ?? [])
        const home = phone.world.devices.networks.map(({ ssid, password }) => ({
          value: ssid,
          name: `${ssid} (password: ${password})`,
        }))
        return [...home, ...own.map(({ ssid }) => ({ value: ssid, name: ssid }))]
      },
      value: () => phone.memory.wifi,
      set: (ssid) => phone.join(ssid),
    },
    {
      kind: 'switch',
      name: 'Returns from a device to the home Wi-Fi',
      // The phone stores the opposite of what the switch shows, so both reading and setting turn
      // the value round.
      value: () => !phone.staysAway,
      set: (on) => {
        phone.staysAway = !on
      },
    },
    {
      kind: 'choice',
      name: 'Location',
      options: locations,
      value: () => String(phone.switches.location),
      set: (location) => phone.change({ location: Number(location) }),
    },
    {
      kind: 'choice',
      name: 'Camera and gallery give',
      options: pictures,
      value: () => phone.nextPicture,
      set: (picture) => {
        phone.nextPicture = picture as Phone['nextPicture']
      },
    },
    {
      kind: 'switch',
      name: 'Camera allowed',
      value: () => !phone.refusedPermissions.has('CAMERA'),
      // The set holds refusals, so allowing the camera deletes the entry and forbidding adds it.
      // Doing either twice is harmless.
      set: (on) => void phone.refusedPermissions[on ? 'delete' : 'add']('CAMERA'),
    },
    {
      kind: 'switch',
      name: 'Newer app in store',
      value: () => phone.newerApp,
      set: (on) => {
        phone.newerApp = on
      },
    },
    on(phone, 'Phone call', 'call'),
    on(phone, 'Notifications', 'notifications'),
    on(phone, '24-hour clock', 'hours24'),
    {
      kind: 'slider',
      name: 'Volume',
      min: 0,
      max: 100,
      unit: '%',
      value: () => phone.switches.volume,
      set: (volume) => phone.change({ volume }),
    },
    { kind: 'button', name: 'Back key', press: () => phone.pressBack() },
    { kind: 'button', name: 'Home key', press: () => phone.leave(HOME) },
    { kind: 'button', name: 'Lock', press: () => phone.lock() },
    { kind: 'button', name: 'Lock, and lose messages', press: () => phone.lock(true) },
  ],
})

/*
 * Checks the order, merging and dropping of commands with a fake device that records what it is
 * sent and holds back its answers. While an answer is held back its entry keeps running, so a test
 * can queue others behind it and then release them one by one.
 */
import { expect, test } from 'vitest'
import { type Command, CommandQueue } from './commandQueue'

type Light = { on?: boolean; brightness?: number; colour?: string }

/** A device that answers when the test says so, oldest command first. */
function device() {
  const queue = new CommandQueue()
  const heard: object[] = []
  const answers: (() => void)[] = []
  const listener = (what: object) => {
    heard.push(what)
    return new Promise<'done'>((resolve) => answers.push(() => resolve('done')))
  }
  const tell = (subject: string, change: Light, more: Partial<Command<Light, 'done'>> = {}) =>
    queue.tell({ subject, change, send: listener, ...more })
  async function answer() {
    answers.shift()?.()
    await Promise.resolve()
    // The timeout lets the queue's pending promise steps finish, so the next entry has been sent
    // when this returns.
    await new Promise((resolve) => setTimeout(resolve))
  }
  return { queue, heard, listener, tell, answer }
}

test('one command runs at a time, and waiting ones about the same subject are merged', async () => {
  const { heard, tell, answer } = device()
  const outcomes = [
    tell('light', { brightness: 10 }),
    tell('light', { brightness: 20 }),
    tell('music', { on: true }),
    tell('light', { colour: 'red' }),
  ]
  // The first command is already running, so nothing merges into it. The red joins the waiting 20
  // and keeps that one's place ahead of the music.
  expect(heard).toEqual([{ brightness: 10 }])
  await answer()
  expect(heard.slice(1)).toEqual([{ brightness: 20, colour: 'red' }])
  await answer()
  expect(heard.slice(2)).toEqual([{ on: true }])
  await answer()
  expect(await Promise.all(outcomes)).toEqual(['done', 'done', 'done', 'done'])
})

test('a command that switches off is sent first, merged with waiting ones about the same subject', async () => {
  const { heard, tell, answer } = device()
  const steps: boolean[] = []
  // Bypasses the listener, so it doesn't appear in `heard`. It returns 'done', but it is
  // interrupted before the queue passes that on, so its caller gets 'dropped'.
  const inSteps: Command<Light, 'done'>['send'] = async (_, isWanted) => {
    steps.push(isWanted())
    return 'done'
  }
  const shining = tell('light', { on: true }, { send: inSteps })
  const [music, dimmed] = [tell('music', { on: true }), tell('light', { brightness: 20 })]
  const off = tell('light', { on: false }, { isUrgent: true })
  expect(heard).toEqual([{ on: false, brightness: 20 }])
  await answer()
  expect([steps, await shining, await dimmed, await off]).toEqual([[true], 'dropped', 'done', 'done'])
  await answer()
  expect([heard.length, await music]).toEqual([2, 'done'])
})

test('a command drops those that it replaces, and a running one learns that it was replaced', async () => {
  const { heard, tell, answer } = device()
  let isWanted = () => true
  const send: Command<Light, 'done'>['send'] = async (_, ask) => {
    isWanted = ask
    return 'done'
  }
  const begun = tell('sleepAid', {}, { send })
  const waiting = tell('sleepAid', { brightness: 30 })
  const light = tell('light', { on: true }, { ends: ['sleepAid'] })
  // The running command learns it at once, but the light is sent only after that one has finished.
  expect(isWanted()).toBe(false)
  expect([await begun, await waiting]).toEqual(['dropped', 'dropped'])
  await answer()
  expect([heard, await light]).toEqual([[{ on: true }], 'done'])
})

test('requests wait for commands, but commands don’t wait for requests', async () => {
  const { queue, heard, listener, tell, answer } = device()
  tell('light', { brightness: 10 })
  const question = queue.afterCommands(() => listener({ what: 'mode' }))
  tell('music', { on: true })
  await answer()
  await answer()
  expect(heard.map((what) => Object.keys(what)[0])).toEqual(['brightness', 'on', 'what'])
  // The question is still unanswered here. It has no subject, so it doesn't count as a running
  // command and the light goes out at once. The next answer is the question's, since it is the
  // oldest.
  tell('light', { brightness: 30 })
  expect(heard.slice(3)).toEqual([{ brightness: 30 }])
  await answer()
  expect(await question).toBe('done')
})

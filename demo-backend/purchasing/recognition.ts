import { findDraft } from '../ledger/purchases'
import { answerOpenPath, answerPath, Refusal } from '../server'
import type { World } from '../world'
import { keepRows } from './photoRows'
import { sampleNote } from './sampleNote'

// A stand-in for the service that reads delivery notes. It never looks at the photos: it waits, then gives a sample.

/** How long each answer takes. `slow` outlasts the app's time-out. */
const DURATIONS = { read: 1500, failed: 1500, slow: 75_000 }
type Answer = keyof typeof DURATIONS

const answers = new WeakMap<World, Answer>()

/** Tells the recognition how to answer from now on: `{ "answer": "failed" }`. */
answerOpenPath('POST', '/demo/recognition', ({ body, world }) => {
  if (!Object.hasOwn(DURATIONS, body.answer)) {
    throw new Refusal(`The recognition can answer: ${Object.keys(DURATIONS).join(', ')}.`)
  }
  answers.set(world, body.answer)
})

answerPath('POST', '/ai_goods/stock_in', 'staff', async ({ body, data, caller, world }) => {
  const purchase = findDraft(data, caller, body.PaperNO)
  if (!purchase.IsPhotoPurchase) throw new Refusal('This purchase has no photos.')
  const answer = answers.get(world) ?? 'read'
  purchase.AIStatus = 1
  await new Promise((resolve) => setTimeout(resolve, DURATIONS[answer]).unref())
  if (answer === 'failed') {
    purchase.AIStatus = 2
    throw new Refusal('The photos could not be read.')
  }
  keepRows(purchase, sampleNote(data, purchase.ChargeDay))
  purchase.AIStatus = 0
})

import { audit } from '../audit'
import { REPEAT_MODES, setRepeatMode } from '../repeats'
import { answerOpenPath, answerPath, Refusal } from '../server'
import { resetWorld } from '../world'

// For developers and tests, never for the app. Each answers for the world of the browser that asks.

answerOpenPath('GET', '/demo/codes', ({ world }) => world.codes)

/** What does not add up in the books of whoever is signed in. */
answerPath('GET', '/demo/audit', 'staff', ({ data }) => audit(data))

/** How many orders, repayments, refund requests and stock documents the merchant has. */
answerPath(
  'GET',
  '/demo/papers',
  'staff',
  ({ data }) => [data.orders, data.repayments, data.refunds, data.stockDocuments].flat().length,
)

answerOpenPath('POST', '/demo/reset', ({ headers }) => resetWorld(headers.cookie))

/** Sets how a `SubmitNO` that arrives again is treated: `{ "mode": "ignore" }`. */
answerOpenPath('POST', '/demo/repeats', ({ body, world }) => {
  if (!REPEAT_MODES.includes(body.mode)) throw new Refusal(`The modes are: ${REPEAT_MODES.join(', ')}.`)
  setRepeatMode(world, body.mode)
})

answerOpenPath('POST', '/demo/expire', ({ world }) => world.signIns.clear())

import { audit } from '../audit'
import { answerOpenPath, answerPath } from '../server'
import { resetWorld } from '../world'

// For developers and tests, never for the app. Each answers for the world of the browser that asks.

answerOpenPath('GET', '/demo/codes', ({ world }) => world.codes)

/** What does not add up in the books of whoever is signed in. */
answerPath('GET', '/demo/audit', ({ data }) => audit(data))

answerOpenPath('POST', '/demo/reset', ({ headers }) => resetWorld(headers.cookie))

answerOpenPath('POST', '/demo/expire', ({ world }) => world.signIns.clear())

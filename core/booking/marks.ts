import { readSession } from '../backend/session'
import { storeNow } from '../backend/storeClock'
import { readJson, removePreference, writePreference } from '../shell/preferences'
import { logFailure } from '../ui/failures'
import type { Code } from '../values/codes'

// A mark is stored before a booking is sent, and removed once the user knows how it ended. A mark that is still there
// when a till opens means that its page was closed, or the app ended, in between.

const KEY = 'unconfirmed_bookings'

/** By `SubmitNO`, or by the order's number for a charge to a customer's code. */
type Marks = Record<string, { merchantNO?: Code; time: string }>

const readMarks = () => readJson<Marks>(KEY) ?? {}

/** Full storage must not stop a sale, so a failure is only logged. */
async function writeMarks(marks: Marks) {
  if (Object.keys(marks).length) await writePreference(KEY, JSON.stringify(marks)).catch(logFailure)
  else removePreference(KEY)
}

export function addMark(SubmitNO: string, time = storeNow()) {
  const mark = { merchantNO: readSession()?.merchantNO, time: time.format('YYYY-MM-DD HH:mm') }
  return writeMarks({ ...readMarks(), [SubmitNO]: mark })
}

/** For how long a page that is being reloaded may still run, in milliseconds. */
const LAST_MOMENTS = 3000
let leftAt = -Infinity
globalThis.addEventListener?.('beforeunload', () => (leftAt = performance.now()))

/**
 * Waits while the page is being reloaded: nobody can read what it still shows. If it ends meanwhile, the marks stay. A link
 * to another app looks the same at first, but leaves the page open.
 */
export async function removeMarks(...numbers: string[]) {
  const remaining = leftAt + LAST_MOMENTS - performance.now()
  if (remaining > 0) await new Promise((resolve) => setTimeout(resolve, remaining))
  await writeMarks(Object.fromEntries(Object.entries(readMarks()).filter(([SubmitNO]) => !numbers.includes(SubmitNO))))
}

/** Returns the marks of the merchant who is signed in. */
export const listMarks = () =>
  Object.entries(readMarks())
    .filter(([, { merchantNO }]) => merchantNO === readSession()?.merchantNO)
    .map(([SubmitNO, { time }]) => ({ SubmitNO, time }))

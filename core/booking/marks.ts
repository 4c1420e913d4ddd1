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

export const removeMarks = (...numbers: string[]) =>
  writeMarks(Object.fromEntries(Object.entries(readMarks()).filter(([SubmitNO]) => !numbers.includes(SubmitNO))))

/** Returns the marks of the merchant who is signed in. */
export const listMarks = () =>
  Object.entries(readMarks())
    .filter(([, { merchantNO }]) => merchantNO === readSession()?.merchantNO)
    .map(([SubmitNO, { time }]) => ({ SubmitNO, time }))

import { httpClient, RequestFailure } from '../backend/http'
import { storeNow } from '../backend/storeClock'
import { translate } from '../language/language'
import { alert } from '../ui/dialogs'
import { ShownFailure } from '../ui/failures'
import { holdBack } from '../ui/holdBack'
import { $toast } from '../ui/toast'
import { uuid } from '../values/records'
import { contentOf, type Booking } from './booking'
import { confirmChange } from './confirmChange'
import { addMark, listMarks, removeMarks } from './marks'

/** No answer came, so the booking may or may not be recorded. The user has confirmed a warning. */
export class OutcomeUnknown extends RequestFailure {}

/** The booking was changed after an unknown outcome, and an earlier version is, or may be, what is recorded. */
export class RecordedAlready extends ShownFailure {}

/** The `data` with which the backend refuses a changed booking whose number it has recorded. */
export interface Recorded {
  RecordedAlready: true
  PaperNO?: string
  QRCodeOpen?: boolean
}

/** The tries of one booking. They share a number, which the backend records at most once. */
interface Tries {
  SubmitNO: string
  /** When the first try was made. */
  time: ReturnType<typeof storeNow>
  /** The versions that got no answer, by their content. */
  unanswered: Map<string, Booking | undefined>
}

const isRecorded = (data: unknown): data is Recorded => Object(data).RecordedAlready === true

function warn(title: string, ...sentences: Array<string | undefined>) {
  return alert({ title, msg: sentences.filter(Boolean).join('\n'), buttons: [translate('booking.understood')] })
}

const numberText = (number?: string) => number && translate('booking.number', { number })

async function send<Reply>({ request }: Booking, SubmitNO: string, busyText: string) {
  const values = request.data ? { data: { ...request.data, SubmitNO } } : { params: { ...request.params, SubmitNO } }
  const releaseBack = holdBack()
  const clearToast = $toast.loading(busyText, { blocksTaps: true })
  try {
    await addMark(SubmitNO)
    return await httpClient<Reply, { isRepeat?: boolean }>({ ...request, ...values, method: 'POST', quiet: true })
  } finally {
    clearToast()
    releaseBack()
  }
}

/** Sends the bookings of one page, numbers them, and tells the user whenever it is not clear what was recorded. */
export function createBookkeeper() {
  const open = new Map<string, Tries>()
  /** The number of a held order whose sale got no answer. The next booking uses it. */
  let inherited: string | undefined

  function triesOf({ subject }: Booking): Tries {
    const time = storeNow()
    if (inherited)
      open.set(subject, { SubmitNO: inherited, time, unanswered: new Map([['sent by another page', undefined]]) })
    inherited = undefined
    return open.get(subject) ?? { SubmitNO: uuid(), time, unanswered: new Map() }
  }

  /** Tells the user how the try ended, and returns the error to throw. */
  async function explain(failure: RequestFailure, booking: Booking, tries: Tries) {
    if (failure.outcome === 'unknown') {
      tries.unanswered.set(contentOf(booking), booking)
      open.set(booking.subject, tries)
      await warn(translate('booking.unknownTitle'), translate('booking.unknown'))
      await removeMarks(tries.SubmitNO)
      return new OutcomeUnknown(failure.message)
    }
    if (isRecorded(failure.data)) {
      const { PaperNO, QRCodeOpen } = failure.data
      open.delete(booking.subject)
      const qrText = QRCodeOpen === undefined ? '' : translate(QRCodeOpen ? 'booking.qrOpen' : 'booking.qrNotOpen')
      await warn(translate('booking.recordedTitle'), translate('booking.recorded'), numberText(PaperNO), qrText)
      await removeMarks(tries.SubmitNO)
      return new RecordedAlready(failure.message)
    }
    // An expired sign-in closes the page, and the number is lost with it: the next till has to warn again.
    if (!(failure.tokenTimeout && tries.unanswered.size)) await removeMarks(tries.SubmitNO)
    if (!failure.tokenTimeout) $toast.text(failure.message, { duration: 5000 })
    return failure
  }

  /** Resolves only if exactly this booking is recorded. Otherwise it tells the user and rejects. */
  async function book<Reply>(wanted: Booking<Reply>, busyText = translate('common.saving')) {
    const tries = triesOf(wanted)
    const content = contentOf(wanted)
    const hasOtherVersion = [...tries.unanswered.keys()].some((other) => other !== content)
    if (hasOtherVersion) await confirmChange()
    // A retry repeats the first try to the letter, so that the backend can compare the two.
    const booking = tries.unanswered.get(content) ?? wanted

    const { data, isRepeat } = await send<Reply>(booking, tries.SubmitNO, busyText).catch(async (failure: unknown) => {
      if (failure instanceof RequestFailure) throw await explain(failure, booking, tries)
      await removeMarks(tries.SubmitNO) // nothing was sent
      throw failure
    })
    open.delete(booking.subject)

    // A backend that does not send `isRepeat` does not compare versions: its success may be that of the earlier one.
    const isUnsure = hasOtherVersion && isRepeat === undefined
    if (isUnsure) {
      await warn(translate('booking.recordedTitle'), translate('booking.unsure'), numberText(Object(data).OrderPaperNO))
    }
    await removeMarks(tries.SubmitNO)
    if (isUnsure) throw new RecordedAlready('An earlier version may be recorded.')

    if (booking.showToast) $toast.success(translate('globalCore010.frame.operationSuccess'))
    if (isRepeat && tries.unanswered.size) $toast.text(translate('booking.repeated'), { duration: 5000 })
    return data
  }

  /** Ends the number of one booking, or of all: what is sent next is something new. */
  function forget(booking?: Booking) {
    inherited = undefined
    if (booking) open.delete(booking.subject)
    else open.clear()
  }

  /** For a page that starts again by itself: its numbers are lost, so the user has to be warned again. */
  async function markUnanswered() {
    for (const { SubmitNO, time } of open.values()) await addMark(SubmitNO, time)
  }

  return {
    book,
    forget,
    markUnanswered,
    /** Returns the number of a sale whose outcome is unknown, for the held order that takes its cart to another page. */
    handOver: () => inherited ?? [...open.values()].at(-1)?.SubmitNO,
    takeOver: (SubmitNO: string | undefined) => void (inherited = SubmitNO),
  }
}

export type Bookkeeper = ReturnType<typeof createBookkeeper>

/** For a booking that is recorded, but whose next step failed. */
export const warnOfUnfinished = () => warn(translate('booking.savedTitle'), translate('booking.unfinished'))

let isWarning = false

/** Warns, once, of the bookings whose page was gone before the user had learnt their outcome. */
export async function warnOfUnconfirmed() {
  const marks = listMarks()
  if (!marks.length || isWarning) return
  isWarning = true
  try {
    const sentences = marks.map(({ time }) => translate('booking.unknownEarlier', { time }))
    await warn(translate('booking.unknownTitle'), ...new Set(sentences))
    await removeMarks(...marks.map(({ SubmitNO }) => SubmitNO))
  } finally {
    isWarning = false
  }
}

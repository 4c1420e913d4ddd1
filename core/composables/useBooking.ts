import { inject, provide, watch, type InjectionKey } from 'vue'
import { isRefused, type RequestFailure } from '../backend/http'
import type { Booking } from '../booking/booking'
import {
  createBookkeeper,
  OutcomeUnknown,
  RecordedAlready,
  warnOfUnconfirmed,
  warnOfUnfinished,
  type Bookkeeper,
} from '../booking/bookkeeper'
import { translate } from '../language/language'
import { $reloadPage } from '../navigation/reloadPage'
import { sendEvent } from '../shell/shell'
import { logFailure, reportFailure, ShownFailure } from '../ui/failures'
import { $toast } from '../ui/toast'
import { closeWindow } from '../ui/windows'
import { useSubmit, type SubmitSteps } from './useSubmit'

export interface BookingSteps<Values extends unknown[], Reply> extends Omit<
  SubmitSteps<Values, Reply>,
  'post' | 'busyText'
> {
  busyText?: () => string
  /** Returns what is to be booked, made with `booking()`. */
  post: (...values: Values) => Booking<Reply> | Promise<Booking<Reply>>
  /** Every page with a cart or a list of lines gives this. What is put into an emptied cart is a new booking. */
  isEmpty?: () => boolean
  /**
   * Runs after the warning of an unknown outcome, to load what the post may have changed. It keeps what was typed,
   * unless it finds the post recorded: then it returns `true`.
   */
  reload?: () => unknown
  /** Runs after a refusal, for a page whose record may have been changed on another phone. */
  refused?: (refusal: RequestFailure) => unknown
  /**
   * Runs instead of `done` when an earlier version is recorded, and after a `done` that crashed. It must end the entry; by
   * default the window closes.
   */
  abandon?: () => unknown
}

const HANDOVER: InjectionKey<Pick<Bookkeeper, 'handOver' | 'takeOver'>> = Symbol('handover')

/** For the component that holds and resumes orders: a sale of unknown outcome keeps its number while it is held. */
export const useBookingHandover = () => inject(HANDOVER, undefined)

/** The user is told to check the records, so the open pages that show them must not be out of date. */
function reloadRecords() {
  const { orderList, orderDetail, makeOrderList, memberCardList, mineArrearOrderIndex } = $reloadPage
  for (const reload of [orderList, orderDetail, makeOrderList, memberCardList, mineArrearOrderIndex]) void reload()
  sendEvent('booked')
}

/**
 * `useSubmit` for posts that move money, balances or stock. Such a post is booked (`done` runs), refused (the page stays
 * as it is) or of unknown outcome (the user is warned, and a retry carries the same `SubmitNO`). Nothing is ever sent
 * again without a tap.
 */
export function useBooking<Values extends unknown[], Reply>(steps: BookingSteps<Values, Reply>) {
  const { post, done, busyText, isEmpty, reload, refused, abandon = () => closeWindow(), ...submitSteps } = steps
  const bookkeeper = createBookkeeper()
  provide(HANDOVER, bookkeeper)

  warnOfUnconfirmed().catch(reportFailure)
  // Not `sync`: while one item takes the place of the only other one, the cart is not empty for the user.
  if (isEmpty) watch(isEmpty, (empty) => empty && bookkeeper.forget())

  /** For a post that does not start at the submit button, such as a payment by scanned code. Rejects unless booked. */
  async function book<Result>(booking: Booking<Result>) {
    try {
      const result = await bookkeeper.book(booking, busyText?.())
      sendEvent('booked')
      return result
    } catch (failure) {
      if (isRefused(failure)) await refused?.(failure)
      if (failure instanceof RecordedAlready || failure instanceof OutcomeUnknown) reloadRecords()
      if (failure instanceof RecordedAlready) await abandon()
      if (failure instanceof OutcomeUnknown && (await reload?.()) === true) {
        bookkeeper.forget(booking)
        $toast.text(translate('booking.foundSaved'), { duration: 5000 })
      }
      throw failure
    }
  }

  const { submit, submitting } = useSubmit<Values, Reply>({
    ...submitSteps,
    busyText: false, // the bookkeeper shows it
    post: async (...values) => book(await post(...values)),
    async done(reply, ...values) {
      try {
        await done?.(reply, ...values)
      } catch (failure) {
        if (failure instanceof ShownFailure) throw failure // such as a receipt that did not print
        // It is booked. "Operation failed" over a form that is still filled in would invite a second booking.
        logFailure(failure)
        reloadRecords()
        await warnOfUnfinished()
        await abandon()
      }
    },
  })

  /** Starts the page again, as when it was opened. */
  async function restart() {
    await bookkeeper.markUnanswered()
    location.reload()
  }

  return { submit, submitting, book, restart }
}

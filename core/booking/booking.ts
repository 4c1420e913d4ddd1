import type { HttpRequest } from '../backend/http'
import { storeNow } from '../backend/storeClock'

/**
 * A post that moves money, balances or stock. Making one sends nothing: only `useBooking` sends it, and gives it its
 * `SubmitNO`. `Reply` is the `data` of the answer.
 */
export interface Booking<Reply = unknown> {
  request: Pick<HttpRequest, 'url' | 'data' | 'params'>
  /** Bookings with the same subject are tries of the same thing. */
  subject: string
  /** The minute in which it was made, by the store's clock. */
  minute: string
  showToast: boolean
  /** Never set; it only carries the type. */
  reply?: Reply
}

const MINUTE = 'YYYY-MM-DD HH:mm'

interface BookingOptions {
  /** Which record it is about, on a page that can send the same operation for several, such as the rows of a list. */
  about?: string | number
  /** Whether success shows the usual toast, as with `$frame.postBusiness`. */
  showToast?: boolean
}

/** A booking at a path of its own. The values are copied, so that later edits in the page can't change it. */
export function bookingAt<Reply = unknown>(
  request: Booking['request'],
  { about = '', showToast = false }: BookingOptions = {},
): Booking<Reply> {
  const minute = storeNow().format(MINUTE)
  return { request: JSON.parse(JSON.stringify(request)), subject: `${request.url} ${about}`, minute, showToast }
}

/** A named operation of the backend: `booking<{ OrderPaperNO: string }>('App_V2OSOrderAdd', form)`. */
export const booking = <Reply = unknown>(name: string, data: object, options?: BookingOptions) =>
  bookingAt<Reply>({ url: `/fastApi/apiPost/${name}`, data }, { showToast: true, ...options })

/** Most orders have the time at which they are sent. That alone does not make a retry another order; a chosen time does. */
const STAMPED = ['OrderDate', 'CreateDate']

/** Returns the same text for two bookings exactly if they book the same. */
export const contentOf = ({ request, minute }: Booking) =>
  JSON.stringify(request, (key, value: unknown) => {
    if (!STAMPED.includes(key) || typeof value !== 'string') return value
    const chosen = value.slice(0, MINUTE.length)
    return chosen === minute ? undefined : chosen
  })

import type { HttpRequest } from '../backend/http'

/**
 * A post that moves money, balances or stock. Making one sends nothing: only `useBooking` sends it, and gives it its
 * `SubmitNO`. `Reply` is the `data` of the answer.
 */
export interface Booking<Reply = unknown> {
  request: Pick<HttpRequest, 'url' | 'data' | 'params'>
  /** Bookings with the same subject are tries of the same thing. */
  subject: string
  showToast: boolean
  /** Never set; it only carries the type. */
  reply?: Reply
}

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
  return { request: JSON.parse(JSON.stringify(request)), subject: `${request.url} ${about}`, showToast }
}

/** A named operation of the backend: `booking<{ OrderPaperNO: string }>('App_V2OSOrderAdd', form)`. */
export const booking = <Reply = unknown>(name: string, data: object, options?: BookingOptions) =>
  bookingAt<Reply>({ url: `/fastApi/apiPost/${name}`, data }, { showToast: true, ...options })

/** An order's time ends in the second at which it is sent. That alone does not make it another order. */
const STAMPED = ['OrderDate', 'CreateDate']

/** Returns the same text for two bookings exactly if they book the same. */
export const contentOf = ({ request }: Booking) =>
  JSON.stringify(request, (key, value: unknown) =>
    STAMPED.includes(key) && typeof value === 'string' ? value.slice(0, 'YYYY-MM-DD HH:mm'.length) : value,
  )

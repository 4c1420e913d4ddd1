import { priceText } from '@/controls/numbers/priceText'
import type { Amount } from '@/core/values/money'

/** A number that people look at every day. */
export interface Figure {
  label: string
  /** Money, shown with two decimals; 0.00 while there is none. */
  amount?: Amount
  /** Anything else: a plain number, or several as "3 / 5". */
  count?: number | string
  /** Draws the figure in the warning colour, such as money that is still owed. */
  warning?: boolean
  /** Opens the report behind the figure. */
  open?: () => void
  /** Tells screen readers where a tap leads. */
  hint?: string
}

/** Why there are no figures: they are still loading, or failed to load. */
export type Lacking = 'waiting' | 'failed' | undefined

/** Shown for a figure that failed to load, since a 0 would look like a real value. */
export const UNKNOWN = '–'

export const figureText = ({ amount, count }: Figure) => (count === undefined ? priceText(amount) : String(count))

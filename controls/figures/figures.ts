import { priceText } from '@/controls/numbers/priceText'
import type { Amount } from '@/core/values/money'

/** A number that people look at every day. */
export interface Figure {
  label: string
  /** Money, shown with two decimals; 0.00 while there is none. */
  amount?: Amount
  /** Anything else: a plain number, or several as "3 / 5". */
  count?: number | string
  /** Opens the report behind the figure. */
  open?: () => void
}

/** Why there are no figures: they are under way, or could not be had. */
export type Lacking = 'waiting' | 'failed' | undefined

/** Stands in the place of a figure that could not be had: a 0 would be taken for true. */
export const UNKNOWN = '–'

export const figureText = ({ amount, count }: Figure) => (count === undefined ? priceText(amount) : String(count))

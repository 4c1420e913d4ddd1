import type { Trade } from '../model'
import type { Random } from '../random'

/** What the seeds of one merchant start from. */
export interface SeedContext {
  random: Random
  trade: Trade
  /** Chinese in mainland China, English abroad. */
  text: (chinese: string, english: string) => string
  /** Now, in the main store's time. */
  now: string
  /** The business day that is running in the main store. */
  today: string
}

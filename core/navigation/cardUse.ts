import { isCode, type Code } from '../values/codes'

/** What a member's row says about the cards and packages that can still be used. */
export interface UsableCardKeys {
  CardsUsableTotal?: Code
  /** The latest package: the number of its sale and its card id, joined by "_". */
  LastTimesID?: string
  /** The latest stored-value card: its card id and tier, joined by "_". */
  LastDebitCardID?: string
}

export type CardUsePage =
  'order_card_consume_select_index' | 'order_times_consume_index' | 'order_debitcard_consume_index'

/**
 * Where "redeem card" leads: straight to the member's only usable card, otherwise to the card chooser.
 * `card` goes into the page's parameters. Returns `undefined` if the row counts one card but names none.
 */
export function cardUseOf({
  CardsUsableTotal,
  LastTimesID,
  LastDebitCardID,
}: UsableCardKeys): { page: CardUsePage; card?: { PaperNO?: string; CardID?: string; CardIdx?: string } } | undefined {
  if (!isCode(CardsUsableTotal, 1)) return { page: 'order_card_consume_select_index' }
  if (LastTimesID) {
    const [PaperNO, CardID] = LastTimesID.split('_')
    return { page: 'order_times_consume_index', card: { PaperNO, CardID } }
  }
  if (LastDebitCardID) {
    const [CardID, CardIdx] = LastDebitCardID.split('_')
    return { page: 'order_debitcard_consume_index', card: { CardID, CardIdx } }
  }
}

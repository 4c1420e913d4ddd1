import { ask, type Examples, type Page } from '../support'

/** An order line for the first card or package of the catalogue. */
const lineFrom = (catalogue: string) => async (page: Page) => {
  const [{ CardID, CardDesc }] = await ask(page, catalogue, { Tag: 0 })
  return { CardID, CardIdx: 1, desc: CardDesc, price: 1000, giveAmount: 100 }
}

export default {
  order_debitcard_add_content_modify: { params: lineFrom('APP_V2MDebitCard') },
  order_times_add_content_modify: { params: lineFrom('APP_V2MTimes') },
} satisfies Examples

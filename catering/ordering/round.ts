/*
 * Builds the post of a round from the cart, and recognises that round on the table's order if the
 * answer was lost. `roundForm` makes parallel columns, in which one index stands for one line.
 * `findRound` puts lines together from them again and compares these with the order through
 * `dishesIn`. A change to the id, `SKU`, `SKUKV` or quantity that is posted therefore also affects
 * whether a round is found.
 */
import { columns } from '@/checkout/order/orderPayload'
import { itemIDOf } from '@/checkout/order/orderValue'
import { booking } from '@/core/booking/booking'
import { isCode, type Code } from '@/core/values/codes'
import { readAmount } from '@/core/values/money'
import { baseAmount, type Cart } from '../cart/cart'
import { chosenOf } from '../cart/combo'
import { lineKey, type TableLine } from '../tableOrder/tableOrders'

const CONTENT_TYPE = { dish: 1, combo: 3, required: 1000, chosen: 1001 }

/** Returns the post of one round. A combo's dishes describe one combo, and are tied to their line by its key. */
export function roundForm({ data, Memo }: Cart, { TableNO, PaperNO }: { TableNO: Code; PaperNO: Code }) {
  const lines = Object.entries(data).map(([key, line]) => ({ key, ...line }))
  // Lines without a combo add nothing to this list.
  const required = lines.flatMap(({ key, combo }) => combo?.must.map((entry) => ({ key, ...entry })) ?? [])
  const chosen = lines.flatMap(({ key, combo }) => (combo ? chosenOf(combo).map((entry) => ({ key, ...entry })) : []))
  return {
    TableNO,
    PaperNO,
    Memo,
    ...columns(lines, {
      RelContentID: ({ key }) => itemIDOf(key),
      RelContentType: ({ combo }) => (combo ? CONTENT_TYPE.combo : CONTENT_TYPE.dish),
      // This is for the whole line and includes the options, while `Price` is for one piece
      // without them: a burger on rye has 18 here, a price of 17 and a `SaleSKUPrice` of 1.
      Amount: (line) => baseAmount(line).toNumber(),
      Number: ({ qty }) => qty,
      Price: ({ price }) => price,
      SaleSKUPrice: ({ saleSKUPrice }) => saleSKUPrice,
      // The text of chosen options goes before that of the variant, which is posted only if there
      // is none.
      SKU: ({ saleSKU, sku }) => saleSKU || sku,
      // Two lunches with different dishes share the id 9. The key keeps them apart, and the rows
      // of their dishes repeat it to name their line.
      SKUKV: ({ combo, key, saleSKUKV }) => (combo ? key : saleSKUKV),
    }),
    ...columns(required, {
      ComboMustMainRelContentID: ({ key }) => itemIDOf(key),
      ComboMustMainRelSKUKV: ({ key }) => key,
      ComboMustRelContentType: () => CONTENT_TYPE.required,
      ComboMustGoodsID: ({ goodsId }) => goodsId,
      ComboMustGoodsQty: ({ qty }) => qty,
      ComboMustGoodsTotal: ({ totalAmount }) => totalAmount,
      ComboMustGoodsSKUKV: ({ kv }) => kv,
      ComboMustGoodsSKU: ({ text }) => text,
    }),
    ...columns(chosen, {
      ComboChooseMainRelSKUKV: ({ key }) => key,
      ComboChooseRelContentType: () => CONTENT_TYPE.chosen,
      ComboChooseGoodsID: ({ goodsId }) => goodsId,
      ComboChooseGoodsQty: ({ qty }) => qty,
      ComboChooseGoodsTotal: ({ totalAmount }) => totalAmount,
      ComboChooseGoodsSKUKV: ({ kv }) => kv,
      ComboChooseGoodsSKU: ({ text }) => text,
      ComboChooseGroupDesc: ({ groupDesc }) => groupDesc,
    }),
    ComboMustOrderIdx: [],
    ComboChooseOrderIdx: [],
  }
}

export type RoundForm = ReturnType<typeof roundForm>

/** The reply's `Idx` is the number of the round. */
export const roundBooking = (form: RoundForm) =>
  booking<{ Idx: Code }>('APP_TableAddGoods_v2', form, { about: form.PaperNO, showToast: false })

/**
 * Makes one text of the dishes, equal for equal rounds. `Idx` is blanked because a round that is
 * being sent has no number yet, `readAmount` makes 3 and "3.00" the same, and sorting removes the
 * order of the lines.
 */
const dishesIn = (lines: Array<Pick<TableLine, 'RelContentID' | 'SKU' | 'SKUKV' | 'Number'>>) =>
  lines
    .map((line) => `${lineKey({ ...line, Idx: '' })} ${readAmount(line.Number)}`)
    .sort()
    .join()

/** After a lost answer, returns the number of the round if it is among those that came onto the order since `before`. */
export function findRound({ RelContentID, SKU, SKUKV, Number }: RoundForm, before: TableLine[], now: TableLine[]) {
  const sent = dishesIn(
    RelContentID.map((id, i) => ({ RelContentID: id, SKU: SKU[i], SKUKV: SKUKV[i], Number: Number[i] })),
  )
  // Leaves out rounds that were there before, or an equal one from a colleague would pass for this
  // one.
  const newLines = now.filter(({ Idx }) => !before.some((line) => isCode(line.Idx, Idx)))
  // Compares whole rounds, so one dish more or less rules a round out. Of two equal new rounds,
  // the one whose line comes first is returned.
  return newLines.find(({ Idx }) => dishesIn(newLines.filter((line) => isCode(line.Idx, Idx))) === sent)?.Idx
}

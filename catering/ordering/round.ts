import { columns } from '@/checkout/order/orderPayload'
import { itemIDOf } from '@/checkout/order/orderValue'
import { booking } from '@/core/booking/booking'
import type { Code } from '@/core/values/codes'
import { baseAmount, type Cart } from '../cart/cart'
import { chosenOf } from '../cart/combo'

const CONTENT_TYPE = { dish: 1, combo: 3, required: 1000, chosen: 1001 }

/** Returns the post of one round. A combo's dishes describe one combo, and are tied to their line by its key. */
export function roundForm({ data, Memo }: Cart, { TableNO, PaperNO }: { TableNO: Code; PaperNO: Code }) {
  const lines = Object.entries(data).map(([key, line]) => ({ key, ...line }))
  const required = lines.flatMap(({ key, combo }) => combo?.must.map((entry) => ({ key, ...entry })) ?? [])
  const chosen = lines.flatMap(({ key, combo }) => (combo ? chosenOf(combo).map((entry) => ({ key, ...entry })) : []))
  return {
    TableNO,
    PaperNO,
    Memo,
    ...columns(lines, {
      RelContentID: ({ key }) => itemIDOf(key),
      RelContentType: ({ combo }) => (combo ? CONTENT_TYPE.combo : CONTENT_TYPE.dish),
      Amount: (line) => baseAmount(line).toNumber(),
      Number: ({ qty }) => qty,
      Price: ({ price }) => price,
      SaleSKUPrice: ({ saleSKUPrice }) => saleSKUPrice,
      SKU: ({ saleSKU, sku }) => saleSKU || sku,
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

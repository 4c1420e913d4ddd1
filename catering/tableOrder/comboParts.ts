import type { Amount } from '@/core/values/money'
import { parseJsonField } from '@/core/values/records'
import type { TableLine } from './tableOrders'

export interface ComboDish {
  goodsDesc: string
  qty: Amount
  /** On top of the combo's price. */
  totalAmount: Amount
  /** The chosen options. */
  text: string
}

/** Backends name the fields of a combo's dishes in several ways. */
type SentDish = Partial<
  Record<'goodsDesc' | 'GoodsDesc' | 'RelContentDesc' | 'text' | 'SKU' | 'sku' | 'groupDesc' | 'GroupDesc', string> &
    Record<'qty' | 'Qty' | 'Number' | 'totalAmount' | 'TotalAmount' | 'amount', Amount>
>

function listOf(field: unknown): SentDish[] {
  const list = parseJsonField(field)
  return Array.isArray(list) ? list.filter(Boolean) : []
}

const dishOf = (sent: SentDish): ComboDish => ({
  goodsDesc: sent.goodsDesc || sent.GoodsDesc || sent.RelContentDesc || '',
  qty: sent.qty || sent.Qty || sent.Number || 1,
  totalAmount: sent.totalAmount || sent.TotalAmount || sent.amount || 0,
  text: sent.text || sent.SKU || sent.sku || '',
})

/** Returns a combo's required dishes and its chosen ones by group, or `undefined` if the line is no combo. */
export function normalizeComboGoods(
  line: Pick<TableLine, 'ComboMustGoodsJSON' | 'ComboChooseGoodsJSON'>,
  unnamedGroup: string,
) {
  const must = listOf(line.ComboMustGoodsJSON).map(dishOf)
  const groups = new Map<string, ComboDish[]>()
  for (const sent of listOf(line.ComboChooseGoodsJSON)) {
    const name = sent.groupDesc || sent.GroupDesc || unnamedGroup
    groups.set(name, [...(groups.get(name) ?? []), dishOf(sent)])
  }
  const choose = [...groups].map(([groupDesc, data]) => ({ groupDesc, data }))
  return must.length || choose.length ? { must, choose } : undefined
}

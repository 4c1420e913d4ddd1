import type { RoundForm } from '@/catering/ordering/round'
import { cents } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { portionsIn, promisedAtTables } from '../ledger/sales'
import { checkStock } from '../ledger/stock'
import { addRound, amountOf } from '../ledger/tables'
import { undoBy } from '../ledger/undo'
import type { Dish, MerchantData } from '../model'
import { comboPartsOf, PART_FIELDS } from '../sales/comboParts'
import { itemOf, requireOnSale, wholeQuantityOf } from '../sales/posted'
import { answerPost, Refusal } from '../server'
import { findOpenOrder, withdrawBill } from './openOrders'

const LINE_FIELDS = [
  'RelContentID',
  'RelContentType',
  'Amount',
  'Number',
  'Price',
  'SaleSKUPrice',
  'SKU',
  'SKUKV',
] as const
const COMBO = 3

function dishesIn(data: MerchantData, form: RoundForm) {
  const partFields = [...PART_FIELDS, 'MainRelSKUKV'] as const
  const parts = [...rowsOf(form, partFields, 'ComboMust'), ...rowsOf(form, [...partFields, 'GroupDesc'], 'ComboChoose')]
  return rowsOf(form, LINE_FIELDS).map((row): Dish => {
    const { RelContentID, RelContentName } = itemOf(data, 'Goods', row.RelContentID)
    const [Price, SaleSKUPrice] = [numberOf(row.Price), numberOf(row.SaleSKUPrice)]
    const isCombo = isSame(row.RelContentType, COMBO)
    const ownParts = parts.filter(({ MainRelSKUKV }) => isCombo && isSame(MainRelSKUKV, row.SKUKV))
    const combo = comboPartsOf(data, ownParts)
    const dish: Dish = {
      RelContentID,
      RelContentName,
      SKU: String(row.SKU ?? ''),
      SKUKV: String(row.SKUKV ?? ''),
      OrigPrice: Price,
      SaleSKUPrice_orig: SaleSKUPrice,
      Price,
      SaleSKUPrice,
      Number: wholeQuantityOf(row.Number),
      PrintQty: 0,
      ...(combo.length && { combo }),
    }
    if (Price < 0 || SaleSKUPrice < 0 || amountOf(dish) !== cents(numberOf(row.Amount))) {
      throw new Refusal(`The amount of ${RelContentName} does not add up.`)
    }
    requireOnSale(data, [dish, ...combo])
    return dish
  })
}

answerPost<RoundForm>('APP_TableAddGoods_v2', 'staff', (form, data, caller) => {
  const tableOrder = findOpenOrder(data, caller, form.PaperNO, form.TableNO)
  const dishes = dishesIn(data, form)
  if (!dishes.length) throw new Refusal('The order is empty.')
  const by = undoBy(caller)
  const { StoreID } = tableOrder
  const day = by.CreateDate.slice(0, 10)
  checkStock(data, StoreID, day, dishes.flatMap(portionsIn), () => promisedAtTables(data, StoreID))
  withdrawBill(data, caller, tableOrder)
  return { Idx: addRound(tableOrder, dishes, by, form.Memo).Idx }
})

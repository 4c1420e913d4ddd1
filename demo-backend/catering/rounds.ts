/*
 * Adds a round of dishes to an open table order. Each line of the form is rebuilt with the
 * catalogue's name and usual price, and its amount is worked out again and compared with the one
 * sent. The waiting bill is withdrawn and the round added only after the checks on dishes and
 * stock, so a round refused by them leaves both as they were.
 */
import type { RoundForm } from '@/catering/ordering/round'
import { cents, multiply, sum } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import { portionsIn, promisedAtTables } from '../ledger/sales'
import { checkStock } from '../ledger/stock'
import { addRound, amountOf } from '../ledger/tables'
import { undoBy } from '../ledger/undo'
import type { ComboPart, Dish, MerchantData } from '../model'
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

/** What options cost by the catalogue. `SKUKV` has "group=option" for each, with "x2" behind it where they are counted. */
function surchargeOf(
  { goods, saleOptions }: MerchantData,
  { RelContentID, SKUKV }: Pick<Dish, 'RelContentID' | 'SKUKV'>,
) {
  const main = goods.find(({ GoodsID }) => GoodsID === RelContentID)?.MainGoodsID
  // Options can belong to the variant itself or to its main dish, so both IDs count.
  const own = saleOptions.filter(({ GoodsID }) => GoodsID === RelContentID || GoodsID === main)
  const priceOf = (name: string) => own.find(({ SaleSkuName }) => SaleSkuName === name)?.SaleSkuPrice
  const prices = SKUKV.split(';').map((choice) => {
    // "ice=cubex2" splits into "ice=cube" and "2", so a price of 3 gives 6. The whole text is
    // looked up first, which keeps an option whose own name ends like a count from being split.
    const [name = '', count] = choice.split(/x(\d+)$/)
    return priceOf(choice) ?? multiply(priceOf(name), count)
  })
  return sum(...prices)
}

/** What the dishes of a combo add to its price by the catalogue. */
const extrasOf = (data: MerchantData, combo: string, parts: ComboPart[]) =>
  sum(
    ...parts.map((part) => {
      // The same dish can be in several groups at different prices, hence the match on GroupDesc.
      // Required dishes have no GroupNO and add just their options. With AddPrice 5, options for 2
      // and a Number of 2, a part adds 14.
      const item = data.comboItems.find(
        ({ ComboGoodsID, GoodsID, GroupNO, GroupDesc }) =>
          ComboGoodsID === combo && GoodsID === part.RelContentID && GroupNO && GroupDesc === part.GroupDesc,
      )
      return multiply(sum(item?.AddPrice, surchargeOf(data, part)), part.Number)
    }),
  )

function dishesIn(data: MerchantData, form: RoundForm) {
  const partFields = [...PART_FIELDS, 'MainRelSKUKV'] as const
  // The parts of all combos in the form arrive in two flat lists and are shared out below.
  const parts = [...rowsOf(form, partFields, 'ComboMust'), ...rowsOf(form, [...partFields, 'GroupDesc'], 'ComboChoose')]
  return rowsOf(form, LINE_FIELDS).map((row): Dish => {
    const { RelContentID, RelContentName, Price: usual } = itemOf(data, 'Goods', row.RelContentID)
    const [Price, SaleSKUPrice] = [numberOf(row.Price), numberOf(row.SaleSKUPrice)]
    const isCombo = isSame(row.RelContentType, COMBO)
    // A combo finds its parts by its SKUKV, so combo lines within one form need different values.
    const ownParts = parts.filter(({ MainRelSKUKV }) => isCombo && isSame(MainRelSKUKV, row.SKUKV))
    const combo = comboPartsOf(data, ownParts)
    const SKUKV = String(row.SKUKV ?? '')
    // With a usual price of 30 and extras of 5, an order at 33 keeps 35 as OrigPrice and shows 2
    // off. An order at 40 raises OrigPrice to 40 and shows nothing off.
    const dish: Dish = {
      RelContentID,
      RelContentName,
      SKU: String(row.SKU ?? ''),
      SKUKV,
      // What is ordered below the catalogue's price shows as a discount.
      OrigPrice: Math.max(Price, sum(usual, extrasOf(data, RelContentID, combo))),
      SaleSKUPrice_orig: Math.max(SaleSKUPrice, surchargeOf(data, { RelContentID, SKUKV })),
      Price,
      SaleSKUPrice,
      Number: wholeQuantityOf(row.Number),
      PrintQty: 0,
      ...(combo.length && { combo }),
    }
    // The sent amount has to equal what the finished dish comes to, so a form whose price,
    // surcharge, quantity and amount disagree is refused.
    if (Price < 0 || SaleSKUPrice < 0 || amountOf(dish) !== cents(numberOf(row.Amount))) {
      throw new Refusal(`The amount of ${RelContentName} does not add up.`)
    }
    // The parts of a combo are checked along with it.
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
  // Dishes already ordered at the store's tables count against the stock: of 5 pieces with 3
  // promised, a round can take 2.
  checkStock(data, StoreID, day, dishes.flatMap(portionsIn), () => promisedAtTables(data, StoreID))
  // The waiting bill was made out for the old total, so it goes before the round is added.
  withdrawBill(data, caller, tableOrder)
  return { Idx: addRound(tableOrder, dishes, by, form.Memo).Idx }
})

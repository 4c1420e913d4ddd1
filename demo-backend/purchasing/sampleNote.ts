/*
 * Makes up the rows of a delivery note from the merchant's own goods, so that they match the
 * catalogue. Goods with a shelf life also get a batch number and dates derived from the given day.
 */
import { percent } from '../amounts'
import { SALE, type MerchantData } from '../model'
import { addDays } from '../storeTime'
import { wordsOf } from '../words'
import { noteRow } from './photoRows'

/** A delivery note with two products that are in stock, the first of them twice, and one that the catalogue lacks. */
export function sampleNote(data: MerchantData, day: string) {
  const words = wordsOf(data)
  const known = data.goods
    .filter(({ GoodsID, SaleTag }) => SaleTag === SALE.on && data.batches.some((batch) => batch.GoodsID === GoodsID))
    .slice(0, 2)
    .map(({ GoodsID, GoodsDesc, GoodsNO, Barcode, Price, ShelfLifeDays }) => ({
      goodsID: GoodsID,
      goodsName: GoodsDesc,
      goodsNO: GoodsNO,
      barcode: Barcode,
      qty: 12,
      price: percent(Price || 12, 50),
      ...(ShelfLifeDays > 0 && {
        batchNO: `B${day.slice(2).replaceAll('-', '')}`,
        produceDate: day,
        expireDate: addDays(day, ShelfLifeDays),
      }),
    }))
  // Same product, batch and price as the first row, but 6 pieces instead of 12, which gives the
  // note two lines for one batch.
  const again = known.slice(0, 1).map((row) => ({ ...row, qty: 6 }))
  const unknown = { goodsName: words('牛皮纸手提袋', 'Kraft carrier bag'), goodsNO: 'KB-20', qty: 50, price: 0.4 }
  return [...known, unknown, ...again].map((row, index) => noteRow({ ...row, lineNO: index + 1 }))
}

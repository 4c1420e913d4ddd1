import { plainCode } from '@/core/values/codes'

/** A code also finds goods by name. If some have it as their barcode or goods number, only those are meant. */
export function candidatesFor<Goods extends { Barcode?: string | null; GoodsNO?: string | null }>(
  code: string,
  records: Goods[],
) {
  const exact = records.filter(({ Barcode, GoodsNO }) =>
    [Barcode, GoodsNO].some((own) => plainCode(own) === plainCode(code)),
  )
  return exact.length ? exact : records
}

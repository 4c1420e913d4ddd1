/*
 * Sells a package whose services and goods are picked at the till. The handler gathers the picked
 * rows, checks their prices, and books them as one line on a shared product, with the rows as its
 * contents. The same rows also become creditedLines, one for each item: sell gets them beside the
 * package line, and their servers are merged into the servers of that line.
 */
import type { QuickPackageForm } from '@/sales/quick/quickPackage'
import { cents, sum } from '../amounts'
import { numberOf, rowsOf } from '../forms'
import type { Server } from '../ledger/credits'
import { LINE, SALE, type Content, type MerchantData, type PackageProduct } from '../model'
import { answerPost, Refusal } from '../server'
import { wordsOf } from '../words'
import { itemOf, quantityOf, SALE_FIELDS, sell, serversOf, wholeCents, type Kind } from './posted'
import { isAtPrice, requirePrice } from './salePrices'

const QUICK_PACKAGE = 'QUICKPACKAGE'

/** The product of all packages that are put together on the spot. Like the quick card, it is not in the catalogue. */
function quickPackage(data: MerchantData): PackageProduct {
  // The first custom package adds the product and later ones find it, so they all share one
  // CardID.
  const known = data.packageProducts.find(({ CardID }) => CardID === QUICK_PACKAGE)
  if (known) return known
  const product: PackageProduct = {
    CardID: QUICK_PACKAGE,
    CardDesc: wordsOf(data)('自选次卡', 'Custom package'),
    CateNO: '',
    SalePrice: 0,
    OrigPrice: 0,
    SaleCommission: 0,
    SaleCommissionType: 3,
    CalcATV: 1,
    FirstConsumeDate: 0,
    SalePriceWorkCommissionType: 0,
    SaleTag: SALE.deleted,
    services: [],
    goods: [],
  }
  data.packageProducts.push(product)
  return product
}

/** A use is worth what was paid for it. The service's own rate tells how much of that is earned, or what instead. */
function useRule({ services }: MerchantData, ContentID: string, price: number) {
  const service = services.find(({ ProjectID }) => ProjectID === ContentID)
  if (!service) return {}
  const { WorkCommission, WorkCommissionType } = service
  // An odd type means a fixed amount, which is kept as it is. An even type is a percentage, so the
  // paid price of one use is stored as its base: 3 uses for 300 give 100.
  const LEWorkCommission = WorkCommissionType % 2 ? WorkCommission : price
  const later = { GEEnabled: 0, GENumber: 0, GEWorkCommission: 0, GEWorkCommissionType: WorkCommissionType } as const
  return { LENumber: 0, LEWorkCommission, LEWorkCommissionType: WorkCommissionType, ...later }
}

function contentOf(
  data: MerchantData,
  kind: Kind,
  { ID, Qty, Total }: { ID?: string; Qty?: number; Total?: number },
): Content {
  const { RelContentID: ContentID } = itemOf(data, kind, ID)
  // This local Number is the quantity and hides the global function of that name down to the end
  // of contentOf.
  const Number = quantityOf(Qty)
  return {
    ContentID,
    ContentType: kind === 'Service' ? 2 : 1,
    GroupNO: '',
    Number,
    NumberEnabled: 0,
    EndDays: 0,
    EndDaysType: 1,
    EndDaysEnabled: 1,
    ExtWorkCommission: 0,
    ...(kind === 'Service' && useRule(data, ContentID, cents(numberOf(Total) / Number))),
  }
}

/** Everybody once for each type: the items were credited one by one, the package is one line. */
function together(servers: Server[]) {
  const all = new Map<string, Server>()
  for (const { EmployeeID, SaleCommission, SaleCommissionType } of servers) {
    // The type is part of the key because amounts of different types must not be added up. Two
    // items that credit the same employee with 0 and 2 of type 3 become one entry of 2.
    const key = `${EmployeeID} ${SaleCommissionType}`
    const earned = sum(all.get(key)?.SaleCommission, SaleCommission)
    all.set(key, { EmployeeID, SaleCommission: earned, ...(SaleCommissionType && { SaleCommissionType }) })
  }
  return [...all.values()]
}

answerPost<QuickPackageForm>('APP_V2MemberAddPackageGoods', 'MemberConsume', (form, data, caller) => {
  const { CardID, CardDesc } = quickPackage(data)
  const items = (['Service', 'Goods'] as const).flatMap((kind) =>
    rowsOf(form, ['ID', 'Qty', 'Total', 'Memo', 'OrderIdx'], kind).map((row) => ({ kind, row })),
  )
  const credits = {
    Service: rowsOf(form, SALE_FIELDS, 'ServiceEmployee'),
    Goods: rowsOf(form, SALE_FIELDS, 'GoodsEmployee'),
  }
  // This has to come before the price check: every holds for an empty list, so an empty package
  // would pass there.
  if (!items.length) throw new Refusal('A package needs at least one service or product.')
  // The item prices are compared only for an employee who lacks the right to change them.
  requirePrice(caller, () =>
    items.every(({ kind, row }) =>
      isAtPrice(itemOf(data, kind, row.ID).Price, { Number: numberOf(row.Qty), SalePrice: numberOf(row.Total) }),
    ),
  )
  // OrderIdx links a row to the employees who sold it, so each item keeps its own servers here.
  const creditedLines = items.map(({ kind, row }) => ({
    ...itemOf(data, kind, row.ID),
    Type: kind === 'Service' ? LINE.service : LINE.goods,
    Number: numberOf(row.Qty),
    SalePrice: cents(numberOf(row.Total)),
    servers: serversOf(data, credits, kind, row.OrderIdx),
  }))
  const line = {
    Type: LINE.package,
    RelContentID: CardID,
    RelContentName: CardDesc,
    CardID,
    SalePrice: sum(...wholeCents(items.map(({ row }) => row.Total))),
    Memo: items
      .map(({ row }) => row.Memo)
      .filter(Boolean)
      .join(', '),
    contents: items.map(({ kind, row }) => contentOf(data, kind, row)),
    servers: together(creditedLines.flatMap(({ servers }) => servers)),
  }
  return { OrderPaperNO: sell(data, caller, form, [line], { creditedLines }).PaperNO, TimesID: CardID }
})

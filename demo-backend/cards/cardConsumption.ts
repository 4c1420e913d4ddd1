import Decimal from 'decimal.js'
import { cents, multiply, subtract } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { Server } from '../ledger/credits'
import type { NewLine } from '../ledger/draft'
import { equalShare } from '../ledger/shares'
import { LINE, type MerchantData } from '../model'
import { itemOf, postedServers, quantityOf, sell, wholeQuantityOf } from '../sales/posted'
import { offeredPrices, requirePrice } from '../sales/salePrices'
import { answerPost, Refusal, type Caller, type Parameters } from '../server'
import { findCards, termsFor } from './cardCatalogue'

const FIELDS = ['ID', 'Qty', 'Total', 'Consume', 'Extracharge', 'Memo', 'OrderIdx', 'PaperNO', 'GroupNO']

/** The prefix of each kind of line in the post, with its type in the order. */
const KINDS = [
  { prefix: 'Service', Type: LINE.cardService },
  { prefix: 'Goods', Type: LINE.cardGoods },
  { prefix: 'Times', Type: LINE.cardPackage },
  { prefix: 'GiveService', Type: LINE.giftService },
  { prefix: 'GiveGoods', Type: LINE.giftGoods },
] as const
type Prefix = (typeof KINDS)[number]['prefix']

function soldItem(data: MerchantData, prefix: Prefix, id: unknown) {
  if (prefix !== 'Times') return itemOf(data, prefix.endsWith('Service') ? 'Service' : 'Goods', id)
  const product = data.packageProducts.find(({ CardID }) => isSame(CardID, id))
  if (!product) throw new Refusal('This was never in the catalogue.')
  return { RelContentID: product.CardID, RelContentName: product.CardDesc, Price: product.SalePrice }
}

function creditedOn(data: MerchantData, form: Parameters, prefix: Prefix, OrderIdx: unknown): Server[] {
  if (prefix !== 'Times') return postedServers(data, form, `${prefix}Employee`, OrderIdx)
  // Each employee's row names the commission of the whole package, under a prefix without the `s`.
  const { TimeEmployeeSaleCommission, TimeEmployeeSaleCommissionType } = form
  const renamed = {
    ...form,
    TimesEmployeeSaleCommission: TimeEmployeeSaleCommission,
    TimesEmployeeSaleCommissionType: TimeEmployeeSaleCommissionType,
  }
  const servers = postedServers(data, renamed, 'TimesEmployee', OrderIdx)
  return servers.map((server) => ({
    ...server,
    SaleCommission: equalShare(server.SaleCommission ?? 0, servers.length),
  }))
}

/**
 * Whether the tills charge as much for a line, whichever of the member's cards pays, and however much of it. Any price
 * above the least passes, since a card may have covered just a part.
 */
function isOffered(data: MerchantData, form: Parameters, prefix: 'Service' | 'Goods' | 'Times', row: Parameters) {
  const { RelContentID: id, Price } = soldItem(data, prefix, row.ID)
  const { CateNO } = {
    Service: data.services.find(({ ProjectID }) => ProjectID === id),
    Goods: data.goods.find(({ GoodsID }) => GoodsID === id),
    Times: data.packageProducts.find(({ CardID }) => CardID === id),
  }[prefix]!
  const kind = ({ Service: 'service', Goods: 'goods', Times: 'times' } as const)[prefix]
  const terms = findCards(data, { MemberID: form.MemberID, CardID: form.CardID }).map((card) =>
    termsFor(data, card, { kind, id, CateNO, SalePrice: Price }),
  )
  const fixed = terms.filter(({ DiscountType }) => DiscountType === 2).map((term) => term.Price)
  const factors = terms.filter(({ DiscountType }) => DiscountType === 1).map(({ Discount }) => Discount / 100)
  const factor = Math.min(1, ...factors)
  const offered = prefix === 'Times' ? [Price] : offeredPrices(data, form, prefix, row)
  // This post doesn't name the voucher that set a price, so it may be any that is not part of an order yet.
  const vouchers = prefix === 'Service' ? data.vouchers.filter(({ RelPaperNO }) => !RelPaperNO) : []
  const prices = [...offered, ...fixed, ...vouchers.map(({ PayAmount }) => PayAmount)]
  const [total, surcharge] = [numberOf(row.Total), numberOf(row.Extracharge)]
  if (prices.includes(0) && total <= Math.max(0, surcharge)) return true
  // The price of each piece was rounded to cents, and the total once more.
  const least = Math.min(...prices.filter((price) => price > 0)) * factor - 0.005
  return total >= least * numberOf(row.Qty) + Math.min(surcharge, surcharge * factor) - 0.01
}

function lineOf(
  data: MerchantData,
  caller: Caller,
  form: Parameters,
  { prefix, Type }: (typeof KINDS)[number],
  row: Parameters,
) {
  const { Price, ...item } = soldItem(data, prefix, row.ID)
  if (prefix === 'Service' || prefix === 'Goods' || prefix === 'Times') {
    requirePrice(caller, () => isOffered(data, form, prefix, row))
  }
  const Number = prefix === 'Goods' ? quantityOf(row.Qty) : wholeQuantityOf(row.Qty)
  const OrigPrice = multiply(Price, Number)
  const SalePrice = cents(numberOf(row.Total))
  const Extracharge = numberOf(row.Extracharge)
  const isGift = prefix.startsWith('Give')
  const pets = rowsOf(form, ['NO', 'OrderIdx'], `${prefix}Pet`).filter((pet) => isSame(pet.OrderIdx, row.OrderIdx))
  const charged = new Decimal(subtract(SalePrice, Extracharge))
  return {
    ...item,
    Type,
    Idx: numberOf(row.OrderIdx),
    Number,
    OrigPrice,
    SalePrice,
    Extracharge,
    Discount: OrigPrice && !isGift ? charged.div(OrigPrice).times(100).round().toNumber() : 100,
    CardAmount: cents(numberOf(row.Consume)),
    CardPaperNO: String(row.PaperNO ?? ''),
    GroupNO: String(row.GroupNO ?? ''),
    Memo: row.Memo ?? '',
    ...(pets.length && { PetNO: pets.map(({ NO }) => String(NO)) }),
    servers: creditedOn(data, form, prefix, row.OrderIdx),
  } satisfies NewLine
}

/** A post that is spread over several tiers says what each of them pays. */
const cardSharesOf = (data: MerchantData, form: Parameters) =>
  form.DebitCardConsume_CardIdx &&
  rowsOf(form, ['CardIdx', 'Amount'], 'DebitCardConsume_').map(({ CardIdx, Amount }) => ({
    card: findCards(data, { ...form, CardIdx })[0],
    amount: cents(numberOf(Amount)),
  }))

answerPost('App_V2DebitCardConsume', 'MemberConsume', (form, data, caller) => {
  const [{ CardID, CardIdx }] = findCards(data, { ...form, CardIdx: form.CardIdx ?? '' })
  const lines = KINDS.flatMap((kind) =>
    rowsOf(form, FIELDS, kind.prefix).map((row) => ({ ...lineOf(data, caller, form, kind, row), CardID, CardIdx })),
  ).sort((one, other) => one.Idx - other.Idx)
  const { PaperNO } = sell(data, caller, form, lines, {
    SignaturePicUrl: form.SignaturePicUrl ?? '',
    cardShares: cardSharesOf(data, form),
  })
  return { OrderPaperNO: PaperNO }
})

import Decimal from 'decimal.js'
import { cents, multiply, subtract } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { Server } from '../ledger/credits'
import type { NewLine } from '../ledger/draft'
import { equalShare } from '../ledger/shares'
import { LINE, type MerchantData } from '../model'
import { itemOf, postedServers, quantityOf, sell, wholeQuantityOf } from '../sales/posted'
import { answerPost, Refusal, type Parameters } from '../server'
import { findCards } from './cardCatalogue'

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

function lineOf(data: MerchantData, form: Parameters, { prefix, Type }: (typeof KINDS)[number], row: Parameters) {
  const { Price, ...item } = soldItem(data, prefix, row.ID)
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
    rowsOf(form, FIELDS, kind.prefix).map((row) => ({ ...lineOf(data, form, kind, row), CardID, CardIdx })),
  ).sort((one, other) => one.Idx - other.Idx)
  const { PaperNO } = sell(data, caller, form, lines, {
    SignaturePicUrl: form.SignaturePicUrl ?? '',
    cardShares: cardSharesOf(data, form),
  })
  return { OrderPaperNO: PaperNO }
})

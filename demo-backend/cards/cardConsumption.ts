import type { cardForm, tiersForm } from '@/cards/consumption/consumptionForm'
import Decimal from 'decimal.js'
import { cents, multiply, subtract } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { LINE, type LineType, type MerchantData } from '../model'
import {
  itemOf,
  postedServers,
  quantityOf,
  SALE_FIELDS,
  sell,
  shareSale,
  wholeQuantityOf,
  WORK_FIELDS,
  type PostedCredit,
} from '../sales/posted'
import { isUnspent } from '../orders/vouchers'
import { agreedPrices, offeredPrices, requirePrice } from '../sales/salePrices'
import { answerPost, Refusal, type Caller } from '../server'
import { findCards, termsFor } from './cardCatalogue'

/** A post that is spread over several tiers leaves a few columns out, and says what each tier pays. */
type ConsumptionForm = ReturnType<typeof cardForm> & Partial<ReturnType<typeof tiersForm>>

const ITEM_FIELDS = ['ID', 'Qty', 'Memo', 'OrderIdx'] as const
const PRICE_FIELDS = ['Total', 'Consume', 'Extracharge'] as const
const GRANT_FIELDS = ['PaperNO', 'GroupNO'] as const

type Prefix = 'Service' | 'Goods' | 'Times' | 'GiveService' | 'GiveGoods'
type LineField = (typeof ITEM_FIELDS | typeof PRICE_FIELDS | typeof GRANT_FIELDS)[number]

interface PostedKind {
  prefix: Prefix
  Type: LineType
  rows: { [Field in LineField]?: unknown }[]
  credits: PostedCredit[]
}

/** The lines of a post by kind. Only gifts name the sale that granted them, and goods among them have no price. */
const kindsIn = (form: ConsumptionForm): PostedKind[] => [
  {
    prefix: 'Service',
    Type: LINE.cardService,
    rows: rowsOf(form, [...ITEM_FIELDS, ...PRICE_FIELDS], 'Service'),
    credits: rowsOf(form, WORK_FIELDS, 'ServiceEmployee'),
  },
  {
    prefix: 'Goods',
    Type: LINE.cardGoods,
    rows: rowsOf(form, [...ITEM_FIELDS, ...PRICE_FIELDS], 'Goods'),
    credits: rowsOf(form, SALE_FIELDS, 'GoodsEmployee'),
  },
  {
    prefix: 'Times',
    Type: LINE.cardPackage,
    rows: rowsOf(form, [...ITEM_FIELDS, ...PRICE_FIELDS], 'Times'),
    // The commission has a prefix without the `s`.
    credits: rowsOf(form, ['ID', 'OrderIdx'], 'TimesEmployee').map((row, index) => ({
      ...row,
      SaleCommission: form.TimeEmployeeSaleCommission?.[index],
      SaleCommissionType: form.TimeEmployeeSaleCommissionType?.[index],
    })),
  },
  {
    prefix: 'GiveService',
    Type: LINE.giftService,
    rows: rowsOf(form, [...ITEM_FIELDS, ...PRICE_FIELDS, ...GRANT_FIELDS], 'GiveService'),
    credits: rowsOf(
      form,
      ['ID', 'OrderIdx', 'WorkCommission', 'WorkCommissionType', 'ExtWorkCommission'],
      'GiveServiceEmployee',
    ),
  },
  {
    prefix: 'GiveGoods',
    Type: LINE.giftGoods,
    rows: rowsOf(form, [...ITEM_FIELDS, ...GRANT_FIELDS], 'GiveGoods'),
    credits: rowsOf(form, ['ID', 'OrderIdx'], 'GiveGoodsEmployee'),
  },
]

function soldItem(data: MerchantData, prefix: Prefix, id: unknown) {
  if (prefix !== 'Times') return itemOf(data, prefix.endsWith('Service') ? 'Service' : 'Goods', id)
  const product = data.packageProducts.find(({ CardID }) => isSame(CardID, id))
  if (!product) throw new Refusal('This was never in the catalogue.')
  return { RelContentID: product.CardID, RelContentName: product.CardDesc, Price: product.SalePrice }
}

/**
 * Whether the tills charge as much for a line, whichever of the member's cards pays, and however much of it. Any price
 * above the least passes, since a card may have covered just a part.
 */
function isOffered(
  data: MerchantData,
  caller: Caller,
  form: ConsumptionForm,
  prefix: 'Service' | 'Goods' | 'Times',
  row: PostedKind['rows'][number],
) {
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
  const offered =
    prefix === 'Times' ? [Price, ...agreedPrices(data, form, id)] : offeredPrices(data, caller, form, prefix, row)
  // This post doesn't name the voucher that set a price, so it may be any that is not part of an order yet.
  const vouchers = prefix === 'Service' ? data.vouchers.filter((voucher) => isUnspent(data, voucher)) : []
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
  form: ConsumptionForm,
  { prefix, Type, credits }: PostedKind,
  row: PostedKind['rows'][number],
) {
  const { Price, ...item } = soldItem(data, prefix, row.ID)
  if (prefix === 'Service' || prefix === 'Goods' || prefix === 'Times') {
    requirePrice(caller, () => isOffered(data, caller, form, prefix, row))
  }
  const Number = prefix === 'Goods' ? quantityOf(row.Qty) : wholeQuantityOf(row.Qty)
  const OrigPrice = multiply(Price, Number)
  const SalePrice = cents(numberOf(row.Total))
  const Extracharge = numberOf(row.Extracharge)
  const isGift = prefix.startsWith('Give')
  const pets = [
    ...rowsOf(form, ['NO', 'OrderIdx'], 'ServicePet'),
    ...rowsOf(form, ['NO', 'OrderIdx'], 'GiveServicePet'),
  ].filter((pet) => isSame(pet.OrderIdx, row.OrderIdx))
  const servers = postedServers(data, credits, row.OrderIdx)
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
    Memo: String(row.Memo ?? ''),
    ...(pets.length && { PetNO: pets.map(({ NO }) => String(NO)) }),
    // Each employee's row names the commission of the whole package.
    servers: prefix === 'Times' ? shareSale(servers) : servers,
  } satisfies NewLine
}

/** A post that is spread over several tiers says what each of them pays. */
const cardSharesOf = (data: MerchantData, form: ConsumptionForm) =>
  form.DebitCardConsume_CardIdx &&
  rowsOf(form, ['CardIdx', 'Amount'], 'DebitCardConsume_').map(({ CardIdx, Amount }) => ({
    card: findCards(data, { ...form, CardIdx })[0],
    amount: cents(numberOf(Amount)),
  }))

answerPost<ConsumptionForm>('App_V2DebitCardConsume', 'MemberConsume', (form, data, caller) => {
  const [{ CardID, CardIdx }] = findCards(data, { ...form, CardIdx: form.CardIdx ?? '' })
  const lines = kindsIn(form)
    .flatMap((kind) => kind.rows.map((row) => ({ ...lineOf(data, caller, form, kind, row), CardID, CardIdx })))
    .sort((one, other) => one.Idx - other.Idx)
  const { PaperNO } = sell(data, caller, form, lines, {
    SignaturePicUrl: form.SignaturePicUrl ?? '',
    cardShares: cardSharesOf(data, form),
  })
  return { OrderPaperNO: PaperNO }
})

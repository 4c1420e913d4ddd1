/*
 * Describes, for each page that books something, how to bring it to its last step and how to take
 * that step. The helpers read members, goods and orders from the demo backend with `ask`, create
 * what a page needs with `post`, and open the page by its name with those values as parameters. A
 * `fill` stops one step short of booking, and `button` or `send` is that step. They all work with
 * the session of the page, so the account of the row has to be signed in first.
 */
import { accounts } from '@/demo-backend/accounts'
import {
  answer,
  ask,
  askRecord,
  control,
  currentSession,
  expect,
  front,
  open,
  pickMember,
  post,
  tap,
  type Page,
  scanWithGun,
} from '../support'
import { openWorkOrder } from '../addons/workOrders'
import { sellPackage } from '../cards/packages'
import { tile } from '../catering/menu'
import { orderAt, seatGuests, tablesWith } from '../catering/tables'

/** A page that books something. `faults.spec.ts` tries each one: a new till only needs a row in `TILLS`. */
export interface Till {
  /** The last part of the path that it posts to. */
  posts: string
  /** The demo account; the owner of the shop abroad by default. */
  account?: string
  /** Opens the page and fills it in, up to the last tap. */
  fill: (page: Page) => Promise<unknown>
  /** The button that submits, unless the till has `send`. */
  button?: string
  /** Submits without a button, such as by a scan. */
  send?: (page: Page) => Promise<unknown>
  /** Whether "Confirm" has to be answered after it. */
  asks?: boolean
  /** Makes the entry a different one. */
  change?: (page: Page) => Promise<unknown>
  /** After an unknown outcome the page reloads, and so shows by itself what was booked. */
  reloads?: boolean
  /** How many are booked, where the post makes no order, repayment, refund request or stock document. */
  count?: (page: Page) => Promise<number>
}

const salon = accounts.beauty.owner

/**
 * Returns a function of the page, so that a row can use it directly as its `change`.
 */
const type = (label: string, text: string) => (page: Page) => front(page).getByLabel(label, { exact: true }).fill(text)

async function firstMember(page: Page) {
  const [member] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  return member
}

/**
 * Adds one piece of the first item and goes one step on. Callers that need the payment step tap
 * "Next" once more.
 */
async function openForMember(page: Page, name: string) {
  const { MemberID, UserName } = await firstMember(page)
  await open(page, name, { MemberID, UserName })
  await front(page).getByRole('button', { name: '+' }).first().click()
  await tap(page, 'Next')
}

/**
 * Moves 1 from cash to another means of payment: 100 in cash becomes 99 and 1. The total stays the
 * same, so the entry differs just in how it is paid.
 */
async function payOneByCard(page: Page) {
  const cash = front(page).getByLabel('Cash')
  await cash.fill(String(Number(await cash.inputValue()) - 1))
  await type('刷卡机', '1')(page)
}

/**
 * Goods without a barcode can't be scanned, so they are left out here. An index such as `which`
 * counts within this filtered list.
 */
const listGoods = async (page: Page) => (await ask(page, 'APP_V2MGoods', { Tag: 0 })).filter(({ Barcode }) => Barcode)

async function scanGoods(page: Page, which = 0) {
  await scanWithGun(page, (await listGoods(page))[which].Barcode)
  // Waits for the line at the same index as the article, so `which` has to equal the number of
  // lines already in the cart: 0 for an empty one, 1 when one line is there.
  await expect(front(page).getByRole('listitem').nth(which)).toBeVisible()
}

/** Scans one piece with the scan gun, and goes to the checkout. */
export async function scanAndCheckOut(page: Page, which = 0) {
  await scanGoods(page, which)
  await tap(page, 'Checkout')
}

/** Books a cash sale of 20 behind the app's back. */
async function sell(page: Page) {
  const [{ GoodsID }] = await listGoods(page)
  // Each array has one entry per line of the order. One piece at 20 matches the 20 paid in cash
  // below, so the sale leaves no debt.
  const line = { GoodsID: [GoodsID], GoodsQty: [1], GoodsTotal: [20], GoodsOrigPrice: [20], GoodsOrderIdx: [1] }
  const { storeID: StoreID } = await currentSession(page)
  const { OrderPaperNO } = await post(page, 'APP_TradeGoodsOrderAdd_v2', { StoreID, ...line, XianJin: 20 })
  // Named as the refund page and its post expect them, so callers can spread the result into their
  // parameters.
  return { StoreID, PaperNO: OrderPaperNO }
}

const listVisits = async (page: Page) => ask(page, 'App_OrderStd_v3', { StoreID: (await currentSession(page)).storeID })

/**
 * `GoodsJSON` is still text here, so the number is searched for in the raw string. If no visit
 * contains it, `visit` is undefined and the next line throws.
 */
async function openVisitOf(page: Page, PaperNO: string) {
  const visit = (await listVisits(page)).find(({ GoodsJSON }) => GoodsJSON.includes(PaperNO))
  const { ChargeDay, MemberID, NonMember } = visit
  await open(page, 'order_detail_index', { ChargeDay, MemberID, NonMember })
}

/**
 * Puts the lines of all visits into one list and takes the one with the highest debt: of 0, 50 and
 * 20 it returns the line with 50. It doesn't check that anything is owed at all.
 */
async function mostOwedLine(page: Page) {
  const lines = (await listVisits(page)).flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON))
  return lines.sort((one, other) => other.Arrears - one.Arrears)[0]
}

/**
 * An order can have several lines, so the page needs the index of the line as well as the number
 * of the order.
 */
export async function openArrears(page: Page) {
  const { PaperNO, Idx } = await mostOwedLine(page)
  await open(page, 'order_arrears_pay_index', { PaperNO, Idx })
}

/** Opens the details of the order that owes most, and returns its card. */
export async function openOwingOrder(page: Page) {
  const { PaperNO } = await mostOwedLine(page)
  await openVisitOf(page, PaperNO)
  return front(page).getByRole('article', { name: PaperNO })
}

/**
 * Stops at the list of chosen items, one step before the payment.
 */
export const reviewPackage = (page: Page) => openForMember(page, 'order_quickTimesAdd_index')

/** Ticks the first card or package for a member, and goes to the payment. */
const payForFirstProduct = (name: string) => async (page: Page) => {
  const { MemberID, UserName } = await firstMember(page)
  await open(page, name, { MemberID, UserName })
  await front(page).getByRole('checkbox').first().click()
  await tap(page, 'Next')
  await tap(page, 'Next')
}

/** Opens a page that pays from a card, picks a service that its balance doesn't cover, and goes to the payment. */
async function payWithCard(page: Page, name: string, pick: 'button' | 'checkbox') {
  const { MemberID, UserName } = await firstMember(page)
  const { storeID: StoreID } = await currentSession(page)
  // Loads just 5 onto a new card, so that the chosen service costs more than its balance and
  // something is left to pay.
  const topUp = { StoreID, MemberID, Amount: 5, xianjin: 5, ProjectDiscount: 83 }
  // The ID joins the card and its index with an underscore: "A12_3" gives `CardID` "A12" and
  // `CardIdx` "3".
  const [CardID, CardIdx] = (await post(page, 'App_V2QuickDebitCardAdd', topUp)).LastDebitCardID.split('_')
  await open(page, name, { MemberID, UserName, CardID, CardIdx })
  // One of the pages adds services with a "+" button, the other has them ticked.
  await front(page)
    .getByRole(pick, pick === 'button' ? { name: '+' } : {})
    .first()
    .click()
  await tap(page, 'Next')
  await tap(page, 'Next')
}

/**
 * `satisfies` checks each row against `Till` but keeps the names of the rows, so a misspelt
 * `TILLS.something` is an error when types are checked.
 */
export const TILLS = {
  'barcode sale': {
    posts: 'APP_TradeGoodsOrderAdd_v2',
    async fill(page) {
      await open(page, 'order_quick_goods_add_index')
      // Waits for the empty cart before scanning, so that the page is there to receive the scan
      // and the sale starts without leftover lines.
      await expect(front(page).getByText('No products yet')).toBeVisible()
      await scanAndCheckOut(page)
    },
    button: 'Confirm payment',
    asks: true,
  },
  'code payment': {
    posts: 'APP_TradeGoodsOrderAdd_v2',
    account: salon,
    async fill(page) {
      await open(page, 'order_quick_goods_add_index')
      await expect(front(page).getByText('No products yet')).toBeVisible()
      await scanGoods(page)
    },
    async send(page) {
      // Waits until "Checkout" could be tapped, without tapping it. The code is scanned while the
      // cart is still open, and that scan submits the sale.
      await front(page).getByRole('button', { name: 'Checkout' }).click({ trial: true })
      await scanWithGun(page, '134567890123456789')
    },
  },
  voucher: {
    posts: 'verify',
    account: salon,
    async fill(page) {
      await open(page, 'order_douyin_meituan_index')
      await expect(front(page).getByRole('tab', { name: 'Meituan' })).toBeVisible()
    },
    // Takes the first button at the right of the bar and picks the platform, and the scan then
    // submits without a further question.
    async send(page) {
      await control(page, (controls) => controls.tapBar('right', 0))
      await answer(page, 'Meituan')
      await control(page, (controls) => controls.scan('300400500600'))
    },
    count: async (page) => (await ask(page, 'APP_VerifyCertStd', { Type: -1 })).length,
  },
  'pay page for a cart': {
    posts: 'APP_TradeGoodsOrderAdd_v2',
    account: salon,
    // Hands the cart to the payment page as a parameter, without going through the page where it
    // is filled. With one piece, the total is the price itself.
    async fill(page) {
      const [{ GoodsID, Price }] = await listGoods(page)
      const line = { cartKey: `goods_${GoodsID}`, SalePrice: Price, qty: 1, discount: { type: 1, value: 100 } }
      await open(page, 'order_quick_goods_add_pay_index', { orderData: { cartList: [line], totalAmount: Price } })
    },
    button: 'Confirm payment',
    asks: true,
  },
  'member sale': {
    posts: 'App_V2OSOrderAdd',
    account: salon,
    async fill(page) {
      await openForMember(page, 'order_outsider_add_index')
      await tap(page, 'Next')
    },
    button: 'Submit',
    asks: true,
    change: payOneByCard,
  },
  'card redemption': {
    posts: 'App_V2DebitCardConsume',
    account: salon,
    fill: (page) => payWithCard(page, 'order_debitcard_consume_index', 'button'),
    button: 'Submit',
    asks: true,
    change: payOneByCard,
  },
  'redemption of several cards': {
    posts: 'App_V2DebitCardConsume',
    account: accounts.salon.owner,
    fill: (page) => payWithCard(page, 'order_debitcard_consume_v2_index', 'checkbox'),
    button: 'Submit',
  },
  'quick checkout': {
    posts: 'APP_V3QuickOrderAdd',
    async fill(page) {
      await open(page, 'order_quickOrder_index')
      await type('Payment amount', '30')(page)
    },
    button: 'Submit',
    asks: true,
    change: type('Payment amount', '40'),
  },
  'quick top-up': {
    posts: 'App_V2QuickDebitCardAdd',
    async fill(page) {
      await open(page, 'order_quickDebitCardAdd_index')
      // This page is opened without a member, so one has to be picked on it.
      await front(page).getByText('Member name').click()
      await pickMember(page, await firstMember(page))
      await type('Top-up amount', '500')(page)
    },
    button: 'Save',
    asks: true,
  },
  'quick package': {
    posts: 'APP_V2MemberAddPackageGoods',
    account: salon,
    async fill(page) {
      await reviewPackage(page)
      await tap(page, 'Next')
    },
    button: 'Submit',
  },
  'card sale': {
    posts: 'App_V2DebitCardOrderAdd',
    account: salon,
    fill: payForFirstProduct('order_debitcard_add_index'),
    button: 'Submit',
    change: payOneByCard,
  },
  'package sale': {
    posts: 'App_V2TimesOrderAdd',
    account: salon,
    fill: payForFirstProduct('order_times_add_index'),
    button: 'Submit',
    change: payOneByCard,
  },
  'package use': {
    posts: 'App_V2TimesConsume',
    account: accounts.salon.owner,
    async fill(page) {
      // The package is sold first, so that there is something to use up. The result of the sale
      // serves as the parameters of the page.
      await open(page, 'order_times_consume_index', await sellPackage(page, 'Six hydrating facials'))
      await front(page).getByRole('checkbox').click()
      await tap(page, 'Next')
    },
    button: 'Submit',
    asks: true,
    reloads: true,
  },
  'counter order': {
    posts: 'APP_TradeGoodsOrderAdd_v2',
    account: accounts.bistro.owner,
    async fill(page) {
      await tile(await open(page, 'order_catering_kuaican_index'), 'Fries').click()
      await tap(page, 'Next')
      await tap(page, 'Checkout')
    },
    button: 'Submit',
    asks: true,
  },
  'round of dishes': {
    posts: 'APP_TableAddGoods_v2',
    account: accounts.bistro.owner,
    async fill(page) {
      await tile(await open(page, 'order_catering_table_add', await seatGuests(page)), 'Fries').click()
      // This opens a step whose submitting button has the same name, so "Place order" is tapped
      // here and once more by the test.
      await tap(page, 'Place order')
    },
    button: 'Place order',
    asks: true,
    reloads: true,
    // Adds up the pieces on the tables. Tables with 2 and 1 give 3, and one more dish makes it 4,
    // so a round of one dish counts as 1.
    async count(page) {
      const orders = await Promise.all((await tablesWith(page, '1')).map((table) => orderAt(page, table)))
      return orders.reduce((pieces, order) => pieces + Number(order.Number), 0)
    },
  },
  'table settlement': {
    posts: 'APP_TableAddOrder',
    account: accounts.bistro.owner,
    async fill(page) {
      await open(page, 'order_catering_table_detail', await seatGuests(page))
      await tap(page, 'Settle bill')
    },
    button: 'Confirm payment',
    asks: true,
    // A tip changes the amount without touching the dishes on the table.
    async change(page) {
      await tap(page, 'Add tip')
      await tap(page, '10.00%')
    },
  },
  arrears: {
    posts: 'App_V2ArrearsPay',
    account: salon,
    // The 30 is paid wholly in cash. With the QR field at 0, no part of the repayment is left
    // waiting for the customer's phone.
    async fill(page) {
      await openArrears(page)
      await type('Payment amount', '30')(page)
      await tap(page, 'Next')
      await type('Cash', '30')(page)
      await type('QR payment', '0')(page)
    },
    button: 'Submit',
    reloads: true,
  },
  'refund request': {
    posts: 'APP_OrderRefundSubmit',
    async fill(page) {
      // Refunds part of a sale made just before: 5 of 20. That sale falls before the first count
      // of `prepare`, so it isn't counted as a result.
      await open(page, 'order_refund_index', { ...(await sell(page)), ReturnMode: 0 })
      await type('Current refund amount', '5')(page)
    },
    button: 'Confirm refund',
    asks: true,
    reloads: true,
  },
  void: {
    posts: 'App_V2MemberOrderReturn',
    fill: async (page) => openVisitOf(page, (await sell(page)).PaperNO),
    button: 'Void order',
    asks: true,
    reloads: true,
  },
  'void of an order that awaits payment': {
    posts: 'App_V2MemberOrderReturn',
    account: salon,
    async fill(page) {
      await open(page, 'worker_role1_order_pay_index')
      await front(page).getByRole('button').first().click()
    },
    // The page can list several orders, so the button is looked for on a card that still offers to
    // collect a payment.
    send: (page) =>
      front(page)
        .getByRole('article')
        .filter({ hasText: 'Collect payment' })
        .getByRole('button', { name: 'Void order' })
        .first()
        .click(),
    asks: true,
    reloads: true,
    // Voiding lowers the number of orders that await payment, so the sign is turned round: from 5
    // to 4 the count goes from -5 to -4, which is one more.
    count: async (page) => -(await askRecord(page, 'App_V2WorkRole1')).PayOrderCount,
  },
  'refund review': {
    posts: 'PC_V2OrderReturnCheck',
    async fill(page) {
      // The request is posted directly, so that the review has an entry to approve.
      await post(page, 'APP_OrderRefundSubmit', { ...(await sell(page)), ReturnMode: 0, XianJin: 5 })
      await open(page, 'order_return_review_index')
    },
    button: 'Approve',
    asks: true,
    reloads: true,
    count: async (page) => (await ask(page, 'PC_TradReturnStd', { Tag: 2, BegDate: '2000', EndDate: '3000' })).length,
  },
  'new work order': {
    posts: 'APP_CarOrderModify',
    account: accounts.carCare.owner,
    async fill(page) {
      // Takes a plate number that the backend knows, since the car is picked by that text below.
      const [{ PlateNum }] = await ask(page, 'App_CarListAll')
      await open(page, 'qmei_construction_modify', { UpdateFlag: 'I' })
      await front(page).getByLabel('Plate Number').click()
      await front(page).getByRole('button', { name: PlateNum }).click()
      await tap(page, 'Select Item')
      await front(page).getByText('标准洗车').click()
      await tap(page, 'Done')
    },
    button: 'Save',
    asks: true,
    count: async (page) => (await askRecord(page, 'App_CarOrderList', { Tag: 0 })).Tag0Count,
  },
  'work order': {
    posts: 'APP_CarOrderSett',
    account: accounts.carCare.owner,
    async fill(page) {
      await openWorkOrder(page)
      await front(page).getByLabel('Qty').first().fill('3')
      await tap(page, 'Generate Settlement')
    },
    button: 'Submit',
    asks: true,
    async change(page) {
      const cash = front(page).getByLabel('Cash')
      // Subtracting can leave a tail of digits: 1.1 - 1 gives 0.10000000000000009, which
      // `toFixed(2)` turns into "0.10". The 1 taken off is paid by QR, so the total stays the
      // same.
      await cash.fill((Number(await cash.inputValue()) - 1).toFixed(2))
      await type('QR payment', '1')(page)
    },
  },
} satisfies Record<string, Till>

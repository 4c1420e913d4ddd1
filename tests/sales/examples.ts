/*
 * Lists, for the sales pages, the states in which each can be shown: the parameters to open it
 * with, the account to use and the taps that follow. Keys of orders and members are not written
 * down but asked from the backend when an example runs, so `params` is often a function of the
 * page. `visits` supplies those for orders and `cardOwner` those for members.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, cardOwner, currentSession, tellAcquirer, type Example, type Examples, type Page } from '../support'

const shop = accounts.shop.owner

const visits = async (page: Page) => ask(page, 'App_OrderStd_v3', { StoreID: (await currentSession(page)).storeID })

/** The key of the store's latest sold line that fits. */
const lineWhere = (fits: (line: { Tag: number; Arrears: number }) => boolean) => async (page: Page) => {
  // If no line fits, `find` gives undefined and taking it apart throws, so the demo data must hold
  // a line of each kind asked for here.
  const { PaperNO, Idx } = (await visits(page)).flatMap(({ GoodsJSON }) => JSON.parse(GoodsJSON)).find(fits)
  return { PaperNO, Idx }
}
const paid = { params: lineWhere(({ Tag }) => Tag === 0) }
const unpaid = {
  async params(page: Page) {
    // Otherwise the first page that asks for the payment settles the order for all later examples.
    await tellAcquirer(page, 'waiting')
    // `lineWhere` only builds the lookup; the second call, with the page, runs it.
    return lineWhere(({ Tag }) => Tag === 20)(page)
  },
}
/**
 * A line with `Arrears` of 0 is settled and does not fit.
 */
const owed = { params: lineWhere(({ Arrears }) => Arrears > 0) }

async function member(page: Page) {
  const { MemberID, UserName } = (await cardOwner(page)).member
  return { MemberID, UserName }
}

async function visit(page: Page) {
  // Takes the first visit of the list and fails if the store has none.
  const [{ ChargeDay, MemberID, NonMember }] = await visits(page)
  return { ChargeDay, MemberID, NonMember }
}

/** Picks the first service and taps these buttons, each by its English name. */
const pickThen =
  (...buttons: string[]): Example['act'] =>
  async (screen) => {
    // The taps run one after another, as each button may appear only after the one before. "+"
    // comes first because an empty cart can be neither parked nor reviewed. `pickThen('Next',
    // 'Unit price')` taps "+", "Next" and "Unit price".
    for (const name of ['+', ...buttons]) await screen.getByRole('button', { name }).first().click()
  }

/**
 * The keys are window names. An empty object opens the page without parameters, and a list gives
 * one page several examples, told apart by `name`.
 */
export default {
  order_arrears_log_index: owed,
  order_arrears_pay_index: owed,
  order_arrears_pay_qrcode_pay: unpaid,
  order_card_consume_select_index: { params: member },
  order_debitcard_add_qrcode_pay: unpaid,
  order_detail_index: { params: visit },
  order_douyin_meituan_index: {},
  order_makeOrder_index: {},
  order_member_consume_select_index: {},
  order_modify_commission2_index: paid,
  order_modify_commission_index: paid,
  order_outsider_add_index: [
    { name: 'walk-in' },
    { name: 'member', params: member },
    { name: 'park', params: member, act: pickThen('Park order') },
    { name: 'review', params: member, act: pickThen('Next') },
    { name: 'price', params: member, act: pickThen('Next', 'Unit price') },
    { name: 'staff', params: member, act: pickThen('Next', 'Staff member') },
    { name: 'staff picker', params: member, act: pickThen('Next', 'Staff member', 'Add another staff member') },
    { name: 'payment', params: member, act: pickThen('Next', 'Next') },
  ],
  order_outsider_add_qrcode_pay: unpaid,
  order_qrcode_pay_index: unpaid,
  order_qrcode_pay_reverseScan: unpaid,
  order_quickDebitCardAdd_index: {},
  order_quickOrder_index: [
    {},
    {
      name: 'tip',
      account: shop,
      async act(screen) {
        // Exactly one collapsed button may be on the screen, since a click on a locator with
        // several matches fails.
        await screen.getByRole('button', { expanded: false }).click()
        await screen.getByRole('textbox').last().click()
      },
    },
    {
      name: 'quick tips',
      account: shop,
      async act(screen) {
        for (const name of ['Add tip', 'Manage']) await screen.getByRole('button', { name }).click()
      },
    },
  ],
  order_quickTimesAdd_index: { params: member },
  order_quick_goods_add_index: { account: shop },
  order_quick_goods_add_pay_index: { account: shop, params: { orderData: { totalAmount: 24.5, totalCount: 2 } } },
  order_refund_index: paid,
  order_return_review_index: {},
  pay_index: unpaid,
} satisfies Examples

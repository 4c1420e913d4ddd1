/*
 * Checks the member page against sales recorded straight into the books, reading it back through
 * the same requests as the app. The tests follow a top-up on credit until it is repaid, a card
 * that lives on through its gifts, the paging of visits, and the hiding of a phone number. Books
 * and client share one world, so a change made to the books shows in the next reply.
 */
import { expect, it } from 'vitest'
import { arrangeVisits, paidFigures } from '@/members/history/visits'
import { accounts } from '../accounts'
import { sum } from '../amounts'
import { repayArrears } from '../ledger/arrears'
import { recordSale } from '../ledger/sales'
import { LINE, ORDER } from '../model'
import { storeTime } from '../storeTime'
import { TestClient } from '../testClient'
import { worldOf } from '../world'
import { giftsOf } from './wallet'

/**
 * Finds the books through the client's own world, so each test changes just the data its client
 * sees. `detail` and `visits` ask anew on each call, which lets a test compare replies before and
 * after a change.
 */
async function signIn(account: string) {
  const client = new TestClient()
  const { data: session } = await client.signIn(account)
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(session.MerchantNO)!
  const detail = async (MemberID: string) => (await client.object('APP_V2MemberDetail', { MemberID })).data
  const visits = async (MemberID: string, start = 0, length = 10) =>
    arrangeVisits((await client.object('App_MemberOrderList_v3', { MemberID, start, length })).data)
  return { client, session, books, detail, visits }
}

it('shows a top-up on credit and its use in the figures and in the history', async () => {
  const { client, session, books, detail, visits } = await signIn(accounts.salon.owner)
  const { StoreID, UserID: EmployeeID } = session
  const { MemberID } = (await client.post('App_V2MemberAdd', { UserName: 'Ada', StoreID })).data
  const by = { MemberID, StoreID, EmployeeID, CreateDate: storeTime(books.stores[0]!) }
  const { CardID, CardDesc } = books.cardProducts[0]!
  const { ProjectID, ProjectDesc } = books.services[0]!
  const line = { CardID, CardIdx: 1, servers: [{ EmployeeID }] }
  // Of the 500 put on the card 120 stays owed, which is why the sale below is paid with 380.
  const topUp = { Type: LINE.topUp, RelContentID: CardID, RelContentName: CardDesc, SalePrice: 500, Arrears: 120 }
  const service = { Type: LINE.cardService, RelContentID: ProjectID, RelContentName: ProjectDesc, SalePrice: 80 }
  recordSale(books, { ...by, payments: { XianJin: 380 }, lines: [{ ...line, ...topUp }] })
  recordSale(books, { ...by, payments: { DebitCard: 80 }, lines: [{ ...line, ...service, CardAmount: 80 }] })

  // The card holds 500 - 80 = 420 although 120 is still owed, while the money figures count just
  // the 380 received. Paying 80 by card adds to consumption but not to `Total_PayAmount`.
  expect(await detail(MemberID)).toMatchObject({
    ...{ DebitCard_Balance: 420, Total_PayAmount: 380, Day_Number: 1, $6: [{ CardID, Idx: 1, Amount: 420 }] },
    ...{ First_DebitCard_Amount: 500, LastDay_Card_Amount: 380, LastDay_Consume_Amount: 80 },
    ...{ my_all_Card_Amount: 500, my_all_Consume_Number: 1, Project_Max_Desc: ProjectDesc, Day_Max_Amount: 80 },
  })
  // Both sales fall on one business day, so they must come back as a single visit.
  const [visit, ...others] = await visits(MemberID)
  expect(others).toEqual([])
  expect(visit!.lines).toMatchObject([{ Arrears: 120, CardDesc: '' }, { CardDesc }])
  expect(paidFigures(visit!).map(({ amount }) => amount)).toEqual([80, 380])

  // A repayment by phone counts only when the money is there.
  books.merchant.LaKaLaMerchantNO ||= '1'
  // The top-up is the last order but one, because the service was sold after it.
  const repayment = repayArrears(books, books.orders.at(-2)!, 1, { XianJin: 20, QRCode: 100 }, by)
  const settled = async () => {
    const [latest] = await visits(MemberID)
    // The second paid figure is the money received, the first being what was used from the card.
    return { received: paidFigures(latest!)[1]!.amount, owed: latest!.lines[0]!.Arrears }
  }
  // Just the 20 in cash counts so far: 380 + 20 = 400 received and 120 - 20 = 100 owed.
  expect(await settled()).toEqual({ received: 400, owed: 100 })
  // Marking the repayment as paid lets its 100 by phone count, so 500 is received and nothing is
  // owed.
  repayment.Tag = ORDER.paid
  expect(await settled()).toEqual({ received: 500, owed: 0 })
})

it('offers an emptied card for as long as it has gifts left', async () => {
  const { client, session, books, detail } = await signIn(accounts.salon.owner)
  const { StoreID, UserID: EmployeeID } = session
  const { MemberID } = (await client.post('App_V2MemberAdd', { UserName: 'Ada', StoreID })).data
  const by = { MemberID, StoreID, EmployeeID, CreateDate: storeTime(books.stores[0]!) }
  const product = books.cardProducts.find(({ giftServices }) => giftServices.length)!
  const { CardID, CardDesc: RelContentName } = product
  const { CardIdx } = product.giftServices[0]!
  // Each gift is limited to one use, so that setting `Used` to 1 further down exhausts it.
  const contents = giftsOf(product, CardIdx).map((gift) => ({ ...gift, Number: 1, NumberEnabled: 0 as const }))
  const line = { CardID, CardIdx, RelContentName, SalePrice: 80 }
  const topUp = { ...line, Type: LINE.topUp, RelContentID: CardID, contents }
  const service = { ...line, Type: LINE.cardService, RelContentID: books.services[0]!.ProjectID, CardAmount: 80 }
  recordSale(books, { ...by, payments: { XianJin: 80 }, lines: [topUp] })
  // Spends the whole 80 just topped up, leaving the gifts as the one reason to still offer the
  // card.
  recordSale(books, { ...by, payments: { DebitCard: 80 }, lines: [service] })

  const LastDebitCardID = `${CardID}_${CardIdx}`
  expect(await detail(MemberID)).toMatchObject({ DebitCard_Balance: 0, CardsUsableTotal: 1, LastDebitCardID })
  // The till's card list must agree with the member page on which cards are usable.
  expect((await client.object('App_V2MemberCardSelectDos', { MemberID })).data.$1).toHaveLength(1)
  for (const gift of books.cardGifts) if (gift.MemberID === MemberID) gift.Used = 1
  expect(await detail(MemberID)).toMatchObject({ CardsUsableTotal: 0, LastDebitCardID: '' })
})

it('pages by visits, each with all its lines', async () => {
  const { books, visits } = await signIn(accounts.beauty.owner)
  const ordersOf = (id: string) =>
    books.orders.filter(({ MemberID, Tag }) => MemberID === id && Tag !== ORDER.cancelled)
  // Several orders on one day make one visit, so days are counted once, the latest first as in the
  // history.
  const daysOf = (id: string) => [...new Set(ordersOf(id).map(({ ChargeDay }) => ChargeDay))].sort().reverse()
  // More than three days are needed, or the second page, which starts at visit 3, would be empty.
  const { MemberID } = books.members.find((member) => daysOf(member.MemberID).length > 3)!

  const all = [...(await visits(MemberID, 0, 3)), ...(await visits(MemberID, 3, 999))]
  expect(all.map(({ ChargeDay }) => ChargeDay)).toEqual(daysOf(MemberID))
  // Comparing the number of lines shows whether an order was lost or repeated where the pages
  // meet.
  expect(all.flatMap(({ lines }) => lines)).toHaveLength(sum(...ordersOf(MemberID).map(({ lines }) => lines.length)))
})

it('keeps the number from an employee who may not see it', async () => {
  const { session, books, detail } = await signIn(accounts.beauty.employee)
  const employee = books.employees.find(({ EmployeeID }) => EmployeeID === session.UserID)!
  Object.assign(employee, { ViewMobile: 0, MemberConsume: 0, ModifyMemberGrade: 0 })
  // Needs a member with a number, since every text contains the empty string and the last check
  // would then fail.
  const { MemberID, Mobile } = books.members.find((member) => member.Mobile)!

  const reply = await detail(MemberID)
  expect(reply).toMatchObject({ ViewMobile: 0, MemberConsume: 0, ModifyMemberInfo: 0, ModifyMemberGrade: 0 })
  // Searches the whole reply as text, because the number could also slip out through a nested
  // record.
  expect(JSON.stringify(reply)).not.toContain(Mobile)
})

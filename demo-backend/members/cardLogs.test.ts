/*
 * Checks that the log of a package's uses and the member's order history name the same person for
 * a service: whoever is credited on the order's lines.
 */
import { expect, it } from 'vitest'
import { accounts } from '../accounts'
import { TestClient } from '../testClient'
import { worldOf } from '../world'

it('names those credited with a service in the card log, as in the history', async () => {
  const client = new TestClient()
  const { MerchantNO } = (await client.signIn(accounts.salon.owner)).data
  const books = worldOf(`demo_world=${client['world']}`).merchants.get(MerchantNO)!
  // The log runs from the latest movement back, so this one is expected in `uses[0]`.
  const { PaperNO: CardPaperNO, MemberID, RelPaperNO } = books.useMovements.findLast(({ Voided }) => !Voided)!
  const order = books.orders.find(({ PaperNO }) => PaperNO === RelPaperNO)!
  const colleague = books.employees.find(({ EmployeeID }) => EmployeeID !== order.EmployeeID)!
  // Credits someone other than the order's own employee, or a reply naming that employee would
  // pass too.
  for (const credit of order.lines.flatMap(({ credits }) => credits)) credit.EmployeeID = colleague.EmployeeID

  const uses = await client.rows('APP_V2MemberTimesConsumeLog', { CardPaperNO, MemberID })
  expect(uses[0]).toMatchObject({ RelPaperNO, EmpUserName: colleague.UserName })
  const { $3: shares } = (await client.object('App_MemberOrderList_v3', { MemberID, start: 0, length: 50 })).data
  expect(shares.find((share: { PaperNO: string }) => share.PaperNO === RelPaperNO).UserName).toBe(colleague.UserName)
})

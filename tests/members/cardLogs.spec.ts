/*
 * Checks the logs of prepaid cards and packages against records fetched from the backend. Each
 * test first cancels a real order there, so that the log holds a voided entry, and opens the page
 * only afterwards. Entries are recognized by their order number, and voided ones must not lead to
 * an order.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, askRecord, expect, front, logInAs, open, post, test, windows } from '../support'
import { cardWithLog, usedPackage } from './findRecords'

const LEDGER = 'APP_V2DebitCardConsumeLog'

test.beforeEach(async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  // The age of the orders that these tests cancel depends on the day on which the demo data is made.
  await post(page, 'PC_MerchantConfigModify', { Code: ['OrderReturnDay'], Value: ['999'] })
})

test('the ledger filters by kind, and only entries that still stand open their order', async ({ page }) => {
  const card = await cardWithLog(page, LEDGER, 3)
  // Type 2 gives the redemptions and type 1, further down, the top-ups.
  const [redemption] = await ask(page, LEDGER, { ...card, Type: 2 })
  await post(page, 'App_V2MemberOrderReturn', { PaperNO: redemption.RelPaperNO })
  const refunds = await ask(page, 'PC_TradReturnStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
  const { ReturnPaperNO } = refunds.find(({ PaperNO }) => PaperNO === redemption.RelPaperNO)
  // The return first creates a refund record of its own, whose number is needed for this second
  // step.
  await post(page, 'PC_V2OrderReturnDebitCardCheck', { ReturnPaperNO })
  const [topUp] = await ask(page, LEDGER, { ...card, Type: 1 })
  // Read after the cancellation, so the balance compared with the newest entry includes what the
  // refund changed.
  const { $6: cards } = await askRecord(page, 'APP_V2MemberDetail', { MemberID: card.MemberID })
  // The card number alone is not enough; the index must match too.
  const { Amount } = cards.find(
    ({ CardID, Idx }: { CardID: string; Idx: number }) => CardID === card.CardID && Idx === card.CardIdx,
  )

  const log = await open(page, 'member_debitcard_log_index', card)
  const entries = log.getByRole('article')
  await expect(entries.first()).toContainText(`Balance: $${Amount.toLocaleString('en', { minimumFractionDigits: 2 })}`)

  await log.getByRole('tab', { name: 'Voided only' }).click()
  await expect(entries.filter({ hasText: 'Redemption' })).toHaveCount(0)
  await expect(entries.first()).toContainText(redemption.RelPaperNO)
  await expect(entries.first()).toHaveAttribute('data-watermark', 'Voided')
  // This click must have no effect: the list of windows at the end holds a single order page, the
  // one opened from the top-up.
  await entries.first().click()

  await log.getByRole('tab', { name: 'Top-ups only' }).click()
  await expect(entries.first()).toHaveAttribute('data-watermark', 'Top-up')
  await entries.first().click()
  await expect(front(page).getByText(topUp.RelPaperNO).first()).toBeVisible()
  await expect.poll(() => windows(page)).toEqual(['root', 'member_debitcard_log_index', 'order_detail_index'])
})

test('a package use names its service, and a voided one has no order to open', async ({ page }) => {
  const key = await usedPackage(page)
  const uses = await ask(page, 'APP_V2MemberTimesConsumeLog', key)
  const use = uses.find(({ Tag }) => Tag === 1)
  await post(page, 'App_V2MemberOrderReturn', { PaperNO: use.RelPaperNO })

  const log = await open(page, 'member_times_log_index', key)
  const voided = log.getByRole('article').filter({ hasText: use.RelPaperNO }).first()
  // The service's name has to stand between the mark and the quantity, as in "Voided Haircut x1".
  await expect(voided).toContainText(new RegExp(`Voided\\s*\\w.* x${use.Number}`))
  await expect(voided.getByRole('button')).toHaveCount(0)
})

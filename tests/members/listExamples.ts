/*
 * Lists the pages for member lists, card logs, measurements and opportunities, all opened by the
 * salon's owner. Pages that need a particular record get a search function from `findRecords`,
 * which runs when the parameters are wanted and throws if no member fits.
 */
import { accounts } from '@/demo-backend/accounts'
import type { Examples, Page } from '../support'
import { cardWithLog, measuredMember, memberWithOpportunity, usedPackage } from './findRecords'

const account = accounts.salon.owner
/**
 * Nine measured days are asked for, instead of the default five. The form, the table and the chart
 * share this entry.
 */
const measured = { account, params: (page: Page) => measuredMember(page, 9) }

/** The member lists, the card logs, the measurements and the opportunities. */
export const listExamples = {
  member_mine_index: { account },
  member_seas_index: { account },
  member_remind1_index: { account },
  member_remind_work_index: { account },
  member_remindday_index: { account },
  member_target_index: [
    { account },
    { account, name: 'editor', act: (screen) => screen.locator('aside button').first().click() },
  ],
  member_debitcard_log_index: { account, params: (page) => cardWithLog(page, 'APP_V2DebitCardConsumeLog', 3) },
  member_debitcard_give_log_index: { account, params: (page) => cardWithLog(page, 'APP_V2DebitCardGiveConsumeLog') },
  member_times_log_index: { account, params: usedPackage },
  member_detail_bodyDesc_index: measured,
  member_detail_bodyDesc_modify: measured,
  member_detail_bodyDesc_report: [
    measured,
    {
      ...measured,
      name: 'chart',
      async act(screen) {
        // The chart's canvas must be visible before this step counts as finished.
        await screen.getByRole('tab').last().click()
        await screen.locator('canvas').waitFor()
      },
    },
  ],
  member_detail_opportunity: { account, params: memberWithOpportunity },
} satisfies Examples

/*
 * Tells, for the windows of the member and ranking reports, which account opens them and with what
 * parameters or first action. Summary reports switch to last month, while the lists behind them
 * get a recent range and, where needed, the keys of a real row of their report.
 */
import { accounts } from '@/demo-backend/accounts'
import { addDays } from '@/demo-backend/storeTime'
import { askRecord, currentSession, today, type Example, type Examples, type Page } from '../support'
import { lastMonth } from './storeExamples'

const account = accounts.salon.owner

/**
 * Ends on the day given by today and starts 90 days before it: 2024-06-30 gives 2024-04-01. It
 * needs the page for the date and the store, so examples pass it on as a function.
 */
async function recentDays(page: Page) {
  const EndDate = await today(page)
  return { StoreID: (await currentSession(page)).storeID, BegDate: addDays(EndDate, -90), EndDate }
}

const dayList: Example = { account, params: recentDays }

/** The list behind the first row of a report. */
const listOf = (report: string, rows: '$1' | '$2'): Example => ({
  account,
  // Asks the report for the same range the list is opened with, so the keys of its first row fit
  // that list. A report without rows fails here, at the destructuring, before the list is opened.
  async params(page) {
    const scope = await recentDays(page)
    const [{ CardID, CateNO, CateDesc }] = (await askRecord(page, report, scope))[rows]
    return { ...scope, CardID, CateNO, CateDesc }
  },
})

/** The reports on cards, visits and rankings, with the lists behind them. */
export const memberExamples = {
  report_member_debitcard_buy_index: lastMonth,
  report_member_debitcard_buy_list_index: listOf('APP_ReportDebitCardSale', '$2'),
  report_member_times_buy_index: lastMonth,
  report_member_times_buy_list_index: listOf('APP_ReportTimesCateSale', '$2'),
  report_member_debitcard_consume_index: lastMonth,
  report_member_debitcard_consume_list_index: listOf('APP_ReportDebitCardConsume', '$1'),
  report_member_times_consume_index: lastMonth,
  report_member_times_consume_list_index: listOf('APP_ReportTimesConsume', '$1'),
  report_member_gift_consume_index: lastMonth,
  report_member_gift_consume_list_index: listOf('APP_ReportGiftConsume', '$1'),
  report_member_visit_index: lastMonth,
  report_member_visit_list_index: dayList,
  report_member_new_index: lastMonth,
  report_member_new_list_index: dayList,
  report_member_outsider_visit_index: lastMonth,
  report_member_outsider_visit_list: dayList,
  report_member_single_consume_index: lastMonth,
  report_member_cash_supp_index: { account: accounts.beauty.owner, params: recentDays },
  report_sales_rank_goods_index: lastMonth,
  report_sales_rank_goods_cate_index: lastMonth,
  report_sales_rank_goods_cate_list_index: listOf('APP_ReportSalesRankGoodsCate', '$1'),
  report_sales_rank_service_index: lastMonth,
  report_sales_rank_service_cate_index: lastMonth,
  report_sales_rank_service_cate_list_index: listOf('APP_ReportSalesRankServiceCate', '$1'),
} satisfies Examples

/*
 * Opens management pages as tabs, with page names, titles and toolbar buttons fixed in one place.
 * The helpers `catalogue`, `tables`, `goods` and `report` each take a page name and a title key
 * and return the function that a screen calls later. That function looks up the title, adds the
 * buttons of its group and hands everything to `openTabLayout`. Reports also send the chosen dates
 * as an event after opening. Pages whose buttons or name depend on the input have methods of their
 * own.
 */
import { textsOf, translate } from '../language/language'
import type { TextName } from '../language/textKeys'
import type { PageName, Pages } from '../shell/pages'
import { sendEvent } from '../shell/shell'
import { barIcon, openTabLayout } from '../ui/windows'
import { isCode } from '../values/codes'
import type { DayRange } from '../values/dateRanges'

type Title = TextName<'globalUtils001.manager'>

const titleOf = textsOf('globalUtils001.manager')
/**
 * A function rather than a constant, so that the button's text is translated when a page opens and
 * not when the module loads.
 */
const withMore = () => ({ rightButtons: [barIcon('toolbar-more2', translate('common.more'))] })
const withAdd = () => ({ rightButtons: [barIcon('toolbar-plus-80', translate('common.add'))] })

/**
 * `Name` ties the parameters to the page: the returned function accepts just what `Pages` lists
 * for that name.
 */
const catalogue =
  <Name extends PageName>(name: Name, title: Title) =>
  (pageParam?: Pages[Name]) =>
    openTabLayout<PageName>({ name, title: titleOf(title), pageParam, navigationBar: withAdd() })

const tables =
  <Name extends PageName>(name: Name, title: Title) =>
  (pageParam?: Pages[Name]) =>
    openTabLayout<PageName>({ name, title: titleOf(title), pageParam })

/**
 * The returned function takes no parameters, so these lists open without any. `slidBackEnabled`
 * stays true unless the entry turns it off, as those for debit cards and times cards do.
 */
const goods =
  (name: PageName, title: Title, { slidBackEnabled = true } = {}) =>
  () =>
    openTabLayout({ name, title: titleOf(title), slidBackEnabled, navigationBar: withMore() })

/** A report that is already open is not loaded again, so it gets the date range by an event. */
const report =
  <Name extends PageName & `report_${string}`>(name: Name, title: Title) =>
  (pageParam?: Pages[Name] & Partial<DayRange>) => {
    // Without parameters the page still gets an object, so it can read fields from it without a
    // check.
    openTabLayout<PageName>({ name, title: titleOf(title), pageParam: pageParam ?? {} })
    const { BegDate, EndDate }: Partial<DayRange> = pageParam ?? {}
    // Only the ending is cut off: `report_member_new_index` listens for
    // `report_member_new_date_change`. A report page has to use exactly this name.
    const event: `${string}_date_change` = `${name.replace(/_index$/, '')}_date_change`
    // Sent 300 ms after the tab is requested, and only if both days are given. With one day alone,
    // the page has just its parameters to go by.
    if (BegDate && EndDate) setTimeout(() => sendEvent(event, { BegDate, EndDate }), 300)
  }

/** Opens the lists and pickers of the catalogue, and the reports, the same way from every screen. */
export const $manager_page = {
  openCate(pageParam: Pages['data_setting_goods_cate_list'] = {}) {
    // A call without `Type` gets the add button, like any type other than 1 and 2.
    const navigationBar = isCode(pageParam.Type, 1, 2) ? withMore() : withAdd()
    openTabLayout({ name: 'data_setting_goods_cate_list', title: titleOf('cate'), pageParam, navigationBar })
  },
  openCateSelect: catalogue('data_setting_goods_cate_select', 'selectCate'),
  openTrack: catalogue('data_setting_goods_track_list', 'track'),
  openTrackSelect: catalogue('data_setting_goods_track_select', 'selectTrack'),
  openSpec: catalogue('data_setting_goods_spec_list', 'spec'),
  openSpecSelect: catalogue('data_setting_goods_spec_select', 'selectSpec'),
  // The wrapper drops whatever the caller passes, such as a click event, so it can't end up as
  // page parameters.
  openSaleSkuTemplate: () => catalogue('data_setting_goods_goods_saleSkuTemplate_list', 'skuTemplate')(),

  openService: goods('data_setting_goods_service_list', 'service'),
  openGoods: goods('data_setting_goods_goods_list', 'goods'),
  /** The service trades have the plain goods editor. All others have the one with order methods and printers. */
  openGoodsEditor(trade: string, title: string, pageParam: Pages['data_setting_goods_goods_detail']) {
    // The match is exact, so an empty or unknown trade gets the `_canyin` page.
    const isPlain = ['pet', 'mei', 'qmei', 'jiaopei'].includes(trade)
    const name = isPlain ? 'data_setting_goods_goods_detail' : 'data_setting_goods_goods_detail_canyin'
    // The title is the caller's finished text here, not a key for `titleOf`.
    openTabLayout({ name, title, pageParam, navigationBar: withMore() })
  },
  openDebitcard: goods('data_setting_goods_debitcard_list', 'debit', { slidBackEnabled: false }),
  openTimes: goods('data_setting_goods_times_list', 'times', { slidBackEnabled: false }),

  openTableList: tables('data_setting_table_table_manager_storelist', 'tableList'),
  openTableCate: tables('data_setting_table_table_manager_cate', 'tableCate'),

  openMemberTimesBuyReport: report('report_member_times_buy_index', 'timesBuy'),
  openMemberDebitcardBuyReport: report('report_member_debitcard_buy_index', 'debitBuy'),
  openStoreReceiveReport: report('report_store_receive_index', 'receive'),
  openMemberDebitcardConsumeReport: report('report_member_debitcard_consume_index', 'debitConsume'),
  openMemberCashSuppReport: report('report_member_cash_supp_index', 'cashSupp'),
  openMemberSingleConsumeReport: report('report_member_single_consume_index', 'single'),
  openMemberTimesConsumeReport: report('report_member_times_consume_index', 'timesConsume'),
  openMemberGiftConsumeReport: report('report_member_gift_consume_index', 'giftConsume'),
  openMemberNewReport: report('report_member_new_index', 'newMember'),
  openMemberVisitReport: report('report_member_visit_index', 'visitMember'),
  openOutsiderVisitReport: report('report_member_outsider_visit_index', 'visitOutsider'),
  openEmployeePerformanceReport: report('report_employee_performance_index', 'employeePerformance'),
}

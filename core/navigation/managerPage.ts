import { translate } from '../language/language'
import { sendEvent } from '../shell/shell'
import { barIcon, openTabLayout } from '../ui/windows'

const titleOf = (key: string) => translate(`globalUtils001.manager.${key}`)
const withMore = { rightButtons: [barIcon('toolbar-more2')] }
const withAdd = { rightButtons: [barIcon('toolbar-plus-80')] }

/** The kind of record that a list or picker shows, where one page serves several kinds. */
interface CatalogueParameters {
  Type?: number | string
  [name: string]: unknown
}

const catalogue = (page: string, title: string) => (pageParam?: CatalogueParameters) =>
  openTabLayout({ name: `data_setting_${page}`, title: titleOf(title), pageParam, navigationBar: withAdd })

const tables = (page: string, title: string) => (pageParam?: object) =>
  openTabLayout({ name: `data_setting_table_table_manager_${page}`, title: titleOf(title), pageParam })

const goods =
  (page: string, title: string, slidBackEnabled = true) =>
  () =>
    openTabLayout({
      name: `data_setting_goods_${page}`,
      title: titleOf(title),
      slidBackEnabled,
      navigationBar: withMore,
    })

interface DateRange {
  BegDate?: string
  EndDate?: string
}

/** A report that is open already keeps its page: it learns the range from the event. */
const report =
  (page: string, title: string) =>
  (pageParam: DateRange & Record<string, unknown> = {}) => {
    openTabLayout({ name: `report_${page}_index`, title: titleOf(title), pageParam })
    const { BegDate, EndDate } = pageParam
    if (BegDate && EndDate) setTimeout(() => sendEvent(`report_${page}_date_change`, { BegDate, EndDate }), 300)
  }

/** Opens the lists and pickers of the catalogue, and the reports, the same way from every screen. */
export const $manager_page = {
  openCate(pageParam: CatalogueParameters = {}) {
    const navigationBar = ['1', '2'].includes(String(pageParam.Type)) ? withMore : withAdd
    openTabLayout({ name: 'data_setting_goods_cate_list', title: titleOf('cate'), pageParam, navigationBar })
  },
  openCateSelect: catalogue('goods_cate_select', 'selectCate'),
  openTrack: catalogue('goods_track_list', 'track'),
  openTrackSelect: catalogue('goods_track_select', 'selectTrack'),
  openSpec: catalogue('goods_spec_list', 'spec'),
  openSpecSelect: catalogue('goods_spec_select', 'selectSpec'),
  openSaleSkuTemplate: () => catalogue('goods_goods_saleSkuTemplate_list', 'skuTemplate')(),

  openService: goods('service_list', 'service'),
  openGoods: goods('goods_list', 'goods'),
  openDebitcard: goods('debitcard_list', 'debit', false),
  openTimes: goods('times_list', 'times', false),

  openTableList: tables('storelist', 'tableList'),
  openTableCate: tables('cate', 'tableCate'),

  openMemberTimesBuyReport: report('member_times_buy', 'timesBuy'),
  openMemberDebitcardBuyReport: report('member_debitcard_buy', 'debitBuy'),
  openStoreReceiveReport: report('store_receive', 'receive'),
  openMemberDebitcardConsumeReport: report('member_debitcard_consume', 'debitConsume'),
  openMemberCashSuppReport: report('member_cash_supp', 'cashSupp'),
  openMemberSingleConsumeReport: report('member_single_consume', 'single'),
  openMemberTimesConsumeReport: report('member_times_consume', 'timesConsume'),
  openMemberGiftConsumeReport: report('member_gift_consume', 'giftConsume'),
  openMemberNewReport: report('member_new', 'newMember'),
  openMemberVisitReport: report('member_visit', 'visitMember'),
  openOutsiderVisitReport: report('member_outsider_visit', 'visitOutsider'),
  openEmployeePerformanceReport: report('employee_performance', 'employeePerformance'),
}

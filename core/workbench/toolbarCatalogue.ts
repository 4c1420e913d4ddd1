/*
 * Defines the shortcuts of the workbench and which of them each trade starts with or may choose
 * from. `NAMES` is the source of the rest: its keys decide which entries exist and in what order,
 * and its values only lead stored names back to those keys. The lists for the trades hold bare
 * keys and are put together from `general` or `shop`. All of it is computed once while the module
 * loads, so `NAMES`, `PICTURES` and `OWNER_ONLY` must stand above the catalogue that reads them.
 */
import type { PageName } from '../shell/pages'
import type { ToolbarAction } from './toolbarOpening'

/** A shortcut of the workbench. Its `url` names the page that it opens, or one of three actions. */
export interface ToolbarEntry {
  /**
   * Identifies the entry throughout: aliases lead to it, and badge fields and the lists of the
   * trades refer to it. Renaming a key in `NAMES` therefore means changing those places as well.
   */
  url: string
  icon: string
  /**
   * The key of the text, not the text itself, such as `toolbar.apps.stock_out_list`.
   */
  displayKey: string
}

/**
 * An entry open to others has no `role` at all, rather than one with another value.
 */
export interface CatalogueEntry extends ToolbarEntry {
  /** 1: for the owner alone. */
  role?: 1
}

/**
 * `NAMES`, `PICTURES` and `TOOLBAR_CATALOGUE` are records over this type, so a new section does
 * not compile until it is added to each. The array `TOOLBAR_SECTIONS` gets no such check and must
 * be extended by hand.
 */
export type ToolbarSection = 'store' | 'member' | 'employee' | 'store_report' | 'stock' | 'purchase'

/** All entries in the order of the editor, with the names under which older versions stored them. */
const NAMES: Record<ToolbarSection, Partial<Record<PageName | ToolbarAction, string>>> = {
  store: {
    order_catering_kuaican_index: '商品下单',
    order_quick_goods_add_index: '商品扫码',
    order_catering_table_index: '桌台点单',
    order_catering_table_order_list: '桌台历史',
    order_catering_calling_pickUp: '叫号取餐',
    order_outsider_add_index: '散客消费',
    order_member_consume_select_index: '会员消费',
    order_quickOrder_index: '快速收银',
    order_debitcard_recharge_index: '续卡充值',
    order_quickDebitCardAdd_index: '快速充值',
    order_quickTimesAdd_index: '快速充次',
    deposit_list_index: '寄存商品',
    deposit_report_index: '寄存统计',
    worker_role1_reserve_outsider_reserve: '散客预约',
    worker_role1_reserve_member_reserve: '会员预约',
    worker_role1_reserve_v2_index: '预约表',
    order_makeOrder_index: '挂单单据',
    worker_queue_employee_index: '员工叫号',
    worker_queue_store_index: '店铺叫号',
    FNScanner_verification_code: '扫码核销',
    mine_order_verification_index: '核销订单',
    order_douyin_meituan_index: '抖音美团验券',
    worker_role1_order_pay_index: '待付款',
    mine_arrear_order_index: '欠款订单',
    order_return_review_index: '退款审核',
    platenum_member: '车牌找会员',
    platenum_consume: '扫车牌耗卡',
    qmei_car_list: '车辆资料',
    qmei_construction_modify: '开施工单',
    qmei_construction_list: '施工列表',
    qmei_construction_history: '施工历史',
    overseas_online_store_index: '',
    overseas_marketing_index: '',
  },
  member: {
    member_add_index: '添加会员',
    worker_opportunity_index: '客户跟进',
    worker_track_log_index: '售后日志',
    worker_service_log_index: '服务日志',
    member_target_index: '续充预警',
    member_remindday_index: '流失预警',
    member_remind1_index: '提醒自己',
    member_remind_work_index: '服务邀约',
    member_mine_index: '我的客户',
    member_seas_index: '公海客户',
    pet_remind_vaccine: '疫苗提醒',
    pet_remind_expell: '驱虫提醒',
    pet_remind_rabies: '狂犬提醒',
    sms_marketing_index: '营销短信',
  },
  employee: {
    data_setting_store_employee_schedule_index: '',
    worker_summary_log_index: '填写总结',
    mine_summary_index: '工作总结',
    worker_role1_service_log_report_index: '服务日志管理',
    worker_role1_track_log_report_index: '售后日志管理',
    worker_role1_nurse_log_index: '护理日志明细',
    worker_role1_track_log_list_index: '售后日志明细',
    worker_role1_opportunity_report_index: '客户跟进管理',
  },
  store_report: {
    report_store_index: '营业分析',
    report_sales_rank_index: '销售排行',
    report_gross_profit_index: '毛利分析',
    report_store_receive_index: '收款对账',
    report_member_index: '会员报表',
    report_employee_index: '员工报表',
    sms_report_index: '短信账单',
  },
  stock: {
    stock_storage_list: '仓库管理',
    stock_inventory_goods_list: '商品库存',
    stock_inventory_consumable_list: '耗材库存',
    stock_inventory_batch_list: '批次库存',
    stock_inventory_warning_list: '库存预警',
    stock_inventory_expire_warning_list: '临期商品',
    stock_out_list: '出库单',
    stock_adjust_list: '库存调整',
    stock_check_list: '盘点单',
    stock_trans_list: '调拨单',
  },
  purchase: {
    purchase_purchase_in_list: '采购入库',
    purchase_supplier_list: '供应商管理',
    purchase_supplier_goods_list: '供应商商品',
  },
}

/**
 * The first part of the icon's file name. With 'kc', the entry `stock_out_list` gets
 * `assets/images/home_toolbar_v2/kc_stock_out_list.svg`, so a new entry needs a picture under
 * exactly that name.
 */
const PICTURES: Record<ToolbarSection, string> = {
  store: 'dw',
  member: 'kh',
  employee: 'yg',
  store_report: 'md',
  stock: 'kc',
  purchase: 'gys',
}

/**
 * These are plain strings that the compiler does not compare with `NAMES`; a misspelt one would
 * leave its entry open to everybody. The mark exists only in the catalogue: the default lists name
 * both reports without it, so whoever reads those lists must look the role up there.
 */
const OWNER_ONLY = ['report_gross_profit_index', 'sms_report_index']

/**
 * `Object.keys` returns the keys as they are written in `NAMES`, since none of them is an integer,
 * so moving a line there moves the entry. Spreading the false of an entry that is not for the
 * owner alone adds nothing, which keeps `role` absent.
 */
const entriesOf = (section: ToolbarSection) =>
  Object.keys(NAMES[section]).map((url): CatalogueEntry => ({
    url,
    icon: `assets/images/home_toolbar_v2/${PICTURES[section]}_${url}.svg`,
    displayKey: `toolbar.apps.${url}`,
    ...(OWNER_ONLY.includes(url) && { role: 1 }),
  }))

/**
 * The order of the sections as a list, the same as in `NAMES`.
 */
export const TOOLBAR_SECTIONS: ToolbarSection[] = ['store', 'member', 'employee', 'store_report', 'stock', 'purchase']

/**
 * Built once and shared by all who import it, so an entry changed in place is changed for
 * everyone. Writing out the sections lets the compiler notice a missing one.
 */
export const TOOLBAR_CATALOGUE: Record<ToolbarSection, CatalogueEntry[]> = {
  store: entriesOf('store'),
  member: entriesOf('member'),
  employee: entriesOf('employee'),
  store_report: entriesOf('store_report'),
  stock: entriesOf('stock'),
  purchase: entriesOf('purchase'),
}

/** What older versions called an entry. */
export const TOOLBAR_ALIASES = new Map([
  ...Object.values(NAMES).flatMap((names) =>
    Object.entries(names).flatMap(([url, name]) => (name ? [[name, url] as const] : [])),
  ),
  ['桌台点单历史', 'order_catering_table_order_list'],
  ['会员列表', 'order_member_consume_select_index'],
  ['扫车牌找会员', 'platenum_member'],
  ['worker_role1_reserve_list', 'worker_role1_reserve_v2_index'],
])

/** The counter that an entry shows. */
export const TOOLBAR_BADGE_FIELDS: Record<string, string | undefined> = {
  mine_arrear_order_index: 'ArrearCount',
  worker_service_log_index: 'ServiceLogCount',
  worker_track_log_index: 'TrackLogCount',
  member_target_index: 'ATVMultipleCount',
  member_remindday_index: 'RemindDayCount',
  member_remind1_index: 'Remind1',
  stock_inventory_warning_list: 'StockWarningCount',
  stock_inventory_expire_warning_list: 'StockExpireWarningCount',
}

/** What a trade starts with (`home`) and what its editor offers. A missing list means all entries. */
export type ToolbarDefaults = Partial<Record<'home' | ToolbarSection, string[]>> & {
  /** Entries of `store` for employees who work with work orders. */
  qmOrder?: string[]
}

/**
 * `satisfies` checks the shape but keeps each list known as present, so the trades below can
 * spread `general.store` directly, while `shop`, typed as `ToolbarDefaults`, needs a `!`. The
 * lists derived from `NAMES` pick up new entries by themselves; the written ones need them added
 * by hand. `home` may mix entries of several sections.
 */
const general = {
  home: [
    'member_add_index',
    'order_outsider_add_index',
    'order_member_consume_select_index',
    'order_debitcard_recharge_index',
    'order_quickTimesAdd_index',
    'deposit_list_index',
    'deposit_report_index',
    'worker_role1_reserve_outsider_reserve',
    'worker_role1_reserve_member_reserve',
    'worker_role1_reserve_v2_index',
    'mine_arrear_order_index',
    'worker_role1_order_pay_index',
    'order_return_review_index',
    'stock_inventory_warning_list',
    'stock_inventory_expire_warning_list',
  ],
  store: [
    'order_quick_goods_add_index',
    'order_outsider_add_index',
    'order_member_consume_select_index',
    'order_quickOrder_index',
    'order_debitcard_recharge_index',
    'order_quickDebitCardAdd_index',
    'order_quickTimesAdd_index',
    'deposit_list_index',
    'deposit_report_index',
    'worker_role1_reserve_outsider_reserve',
    'worker_role1_reserve_member_reserve',
    'worker_role1_reserve_v2_index',
    'FNScanner_verification_code',
    'mine_order_verification_index',
    'worker_role1_order_pay_index',
    'mine_arrear_order_index',
    'order_return_review_index',
  ],
  member: [
    'member_add_index',
    'worker_opportunity_index',
    'worker_track_log_index',
    'worker_service_log_index',
    'member_target_index',
    'member_remindday_index',
    'member_remind1_index',
    'member_remind_work_index',
    'member_mine_index',
    'member_seas_index',
    'sms_marketing_index',
  ],
  employee: [
    'data_setting_store_employee_schedule_index',
    'worker_summary_log_index',
    'mine_summary_index',
    'worker_role1_service_log_report_index',
    'worker_role1_track_log_report_index',
    'worker_role1_opportunity_report_index',
  ],
  store_report: Object.keys(NAMES.store_report),
  stock: Object.keys(NAMES.stock).filter((url) => url !== 'stock_adjust_list'),
  purchase: Object.keys(NAMES.purchase),
} satisfies ToolbarDefaults

/** Shops that sell goods over the counter, without appointments and services. */
const shop: ToolbarDefaults = {
  ...general,
  home: [
    'order_quick_goods_add_index',
    'order_quickOrder_index',
    'order_outsider_add_index',
    'member_add_index',
    'order_member_consume_select_index',
    'order_debitcard_recharge_index',
    'order_makeOrder_index',
    'mine_arrear_order_index',
    'order_return_review_index',
    'stock_inventory_goods_list',
    'stock_inventory_warning_list',
    'stock_inventory_expire_warning_list',
  ],
  store: [
    'order_quick_goods_add_index',
    'order_outsider_add_index',
    'order_member_consume_select_index',
    'order_quickOrder_index',
    'order_debitcard_recharge_index',
    'order_quickDebitCardAdd_index',
    'order_makeOrder_index',
    'deposit_list_index',
    'deposit_report_index',
    'FNScanner_verification_code',
    'mine_order_verification_index',
    'order_douyin_meituan_index',
    'worker_role1_order_pay_index',
    'mine_arrear_order_index',
    'order_return_review_index',
  ],
  stock: Object.keys(NAMES.stock),
}

/**
 * Leads both lists of 'canyin'. The order here is the one those lists get, and it differs from
 * `NAMES`, where `order_catering_kuaican_index` comes first.
 */
const catering = [
  'order_catering_table_index',
  'order_catering_kuaican_index',
  'order_catering_calling_pickUp',
  'order_catering_table_order_list',
]
/**
 * For 'qmei' these are part of `store` and also form `qmOrder`, but they are not in its `home`.
 */
const workOrders = ['qmei_construction_modify', 'qmei_construction_list', 'qmei_construction_history']
/**
 * Put in front of the general entries in both `home` and `store` of 'qmei'.
 */
const plates = ['platenum_consume', 'platenum_member', 'qmei_car_list']
/**
 * Entries of the `member` section, so 'pet' adds them to `member` and to `home`, but not to
 * `store`.
 */
const petReminders = ['pet_remind_vaccine', 'pet_remind_expell', 'pet_remind_rabies']
/**
 * Added only to lists that build on `general.store`. `shop.store` already has
 * `order_makeOrder_index`, so spreading these there would list it twice.
 */
const services = ['order_makeOrder_index', 'worker_queue_employee_index', 'worker_queue_store_index']
/**
 * Kept apart from `services` because 'jiaopei' takes this entry without the two queues.
 * `shop.store` already contains it.
 */
const vouchers = ['order_douyin_meituan_index']

/**
 * The same object that the trades below spread, not a copy. It holds none of the entries that are
 * added for single trades.
 */
export const DEFAULT_TOOLBAR_SECTIONS: ToolbarDefaults = general

/**
 * A trade without a row gives undefined, which the type makes callers handle. A list named after
 * the spread replaces the inherited one as a whole, so a row that means to extend it has to spread
 * the old list again. For 'canyin', `store` is 4 catering entries plus the 15 of `shop`, which
 * makes 19, while its `home` drops that of `shop` and has 7. 'fuzhuang' and 'lingshou' share one
 * object, so a change for one of them needs a row of its own.
 */
export const TOOLBAR_DEFAULTS_BY_SYSVERSION: Record<string, ToolbarDefaults | undefined> = {
  mei: {
    ...general,
    store: [...general.store, ...services, ...vouchers],
    employee: [...general.employee, 'worker_role1_nurse_log_index', 'worker_role1_track_log_list_index'],
  },
  qmei: {
    ...general,
    home: [...plates, ...general.home],
    store: [...plates, ...workOrders, ...general.store, ...services, ...vouchers],
    qmOrder: workOrders,
  },
  canyin: {
    ...shop,
    home: [...catering, 'member_add_index', 'order_debitcard_recharge_index', 'order_return_review_index'],
    store: [...catering, ...shop.store!],
  },
  fuzhuang: shop,
  lingshou: shop,
  pet: {
    ...general,
    home: [...general.home, ...petReminders],
    store: [...general.store, ...services, ...vouchers],
    member: [...general.member, ...petReminders],
  },
  jiaopei: { ...general, store: [...general.store, 'order_makeOrder_index', ...vouchers] },
}

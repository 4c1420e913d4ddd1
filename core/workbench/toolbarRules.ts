import { isCode } from '../values/codes'
import {
  DEFAULT_TOOLBAR_SECTIONS,
  TOOLBAR_ALIASES,
  TOOLBAR_CATALOGUE,
  TOOLBAR_DEFAULTS_BY_SYSVERSION,
  TOOLBAR_SECTIONS,
  type CatalogueEntry,
  type ToolbarEntry,
  type ToolbarSection,
} from './toolbarCatalogue'

/** An entry as any version may have stored it. */
export type AnyToolbarEntry = string | { url?: string; desc?: string } | null | undefined

export const OVERSEAS_TOOLBAR_URLS = ['overseas_online_store_index', 'overseas_marketing_index']

const SCHEDULE = 'data_setting_store_employee_schedule_index'
/** Its platforms serve mainland China only. */
const VOUCHERS = 'order_douyin_meituan_index'

const catalogue = TOOLBAR_SECTIONS.flatMap((section) => TOOLBAR_CATALOGUE[section])
const overseasEntries = catalogue.filter(({ url }) => OVERSEAS_TOOLBAR_URLS.includes(url))
const byUrl = new Map(catalogue.map((entry) => [entry.url, entry]))

const isOverseasEntry = ({ url }: ToolbarEntry) => OVERSEAS_TOOLBAR_URLS.includes(url)
const without = <Entry extends ToolbarEntry>(entries: Entry[], ...urls: string[]) =>
  entries.filter(({ url }) => !urls.includes(url))

/** The entry's own name, whatever it was called when it was stored. */
export function normalizeToolbarIdentity(entry: AnyToolbarEntry) {
  const name = typeof entry === 'string' ? entry : entry?.url || entry?.desc
  if (!name) return
  const url = TOOLBAR_ALIASES.get(name) ?? name
  return byUrl.has(url) ? url : undefined
}

/** The entry as it is stored, with the picture of today. */
export function normalizeToolbarItem(entry: AnyToolbarEntry): ToolbarEntry | undefined {
  const found = byUrl.get(normalizeToolbarIdentity(entry) ?? '')
  return found && { url: found.url, icon: found.icon, displayKey: found.displayKey }
}

export const normalizeToolbarItems = (entries: unknown) =>
  (Array.isArray(entries) ? entries : []).flatMap((entry: AnyToolbarEntry) => normalizeToolbarItem(entry) ?? [])

function pick(entries: CatalogueEntry[], names: string[] = []) {
  if (!names.length) return [...entries]
  return names.flatMap((name) => entries.find(({ url }) => url === name) ?? [])
}

// Merchants abroad

export const filterOverseasEntries = <Entry extends ToolbarEntry>(entries: Entry[], isOverseas: boolean) =>
  isOverseas ? entries : entries.filter((entry) => !isOverseasEntry(entry))

export function appendMissingOverseasEntries<Entry extends ToolbarEntry>(entries: Entry[], candidates: Entry[]) {
  const result = [...entries]
  for (const candidate of candidates.filter(isOverseasEntry)) {
    if (!result.some(({ url }) => url === candidate.url)) result.push(candidate)
  }
  return result
}

/** The overseas entries that the user keeps come last, in the order of the catalogue. */
export const reconcileOverseasEntries = <Entry extends ToolbarEntry>(
  entries: Entry[],
  candidates: Entry[],
  selection: string[],
) =>
  appendMissingOverseasEntries(
    filterOverseasEntries(entries, false),
    candidates.filter(({ url }) => selection.includes(url)),
  )

export const arrangeOverseasEntries = (entries: ToolbarEntry[], selection: string[]) =>
  normalizeToolbarItems(reconcileOverseasEntries(entries, overseasEntries, selection))

// What an employee starts with, sees and is offered

/** Selling to members and selling to walk-in customers are separate rights. 0: does not have it. */
export interface SellingRights {
  MemberConsume?: number | string | null
  OutsiderConsume?: number | string | null
}

/** Each till is for those who have one of these rights. */
const TILLS: Record<string, Array<keyof SellingRights>> = {
  order_outsider_add_index: ['OutsiderConsume'],
  order_quickDebitCardAdd_index: ['MemberConsume'],
  order_quickTimesAdd_index: ['MemberConsume'],
  order_quickOrder_index: ['MemberConsume', 'OutsiderConsume'],
  order_quick_goods_add_index: ['MemberConsume', 'OutsiderConsume'],
  order_catering_kuaican_index: ['MemberConsume', 'OutsiderConsume'],
}

const barredFrom = (rights: SellingRights) =>
  Object.keys(TILLS).filter((url) => TILLS[url]!.every((right) => Number(rights[right] ?? 1) === 0))

export interface EmployeeInfo extends Pick<SellingRights, 'OutsiderConsume'> {
  /** The merchant's trade. */
  SysVersion?: string
  /** 1: works with work orders. */
  QMOrder?: number | string
}

export interface Viewer {
  isOwner: boolean
  /** As far as they are known. */
  rights: SellingRights
  isMainland: boolean
  isOverseas: boolean
}

const defaultsOf = ({ SysVersion = '' }: EmployeeInfo) =>
  TOOLBAR_DEFAULTS_BY_SYSVERSION[SysVersion] ?? DEFAULT_TOOLBAR_SECTIONS

export const firstToolbar = (employee: EmployeeInfo) =>
  normalizeToolbarItems(without(pick(catalogue, defaultsOf(employee).home), ...barredFrom(employee)))

export function visibleEntries(entries: ToolbarEntry[], { isOwner, rights, isMainland, isOverseas }: Viewer) {
  const allowed = without(entries, ...barredFrom(rights)).filter(({ url }) => isOwner || !byUrl.get(url)?.role)
  return filterOverseasEntries(isMainland ? allowed : without(allowed, VOUCHERS), isOverseas)
}

/** What the editor offers, section by section. Entries for the owner stay in it: the editor knows the user. */
export function toolbarTemplate(employee: EmployeeInfo, { rights, isMainland, isOverseas }: Omit<Viewer, 'isOwner'>) {
  const defaults = defaultsOf(employee)
  const hidden = isMainland ? [] : [VOUCHERS]
  const offer = (section: ToolbarSection) =>
    filterOverseasEntries(without(pick(TOOLBAR_CATALOGUE[section], defaults[section]), ...hidden), isOverseas)

  const workOrders = isCode(employee.QMOrder, 1) ? [] : (defaults.qmOrder ?? [])
  const store = without(offer('store'), ...workOrders, ...barredFrom({ ...rights, ...employee }))
  const staff = offer('employee')
  return {
    store: isOverseas ? appendMissingOverseasEntries(store, overseasEntries) : store,
    member: offer('member'),
    employee: staff.some(({ url }) => url === SCHEDULE) ? staff : [byUrl.get(SCHEDULE)!, ...staff],
    store_report: offer('store_report'),
    stock: offer('stock'),
    purchase: offer('purchase'),
  }
}

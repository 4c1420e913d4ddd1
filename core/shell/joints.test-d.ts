// Nothing here runs. The type check fails if one of these mistakes starts to compile.
import { textsOf, translate } from '../language/language'
import type { TextKey } from '../language/textKeys'
import { $empPower } from '../merchant/employeePower'
import { $reloadPage, useReload } from '../navigation/reloadPage'
import { barIcon, openFrame, openTabLayout, openWin } from '../ui/windows'
import type { Events } from './events'
import type { Pages } from './pages'
import { pageParameters, sendEvent, useShellEvent } from './shell'

export function pages() {
  openTabLayout({ name: 'order_detail_index', pageParam: { PaperNO: '1' } })
  // @ts-expect-error: misspelt page
  openTabLayout({ name: 'order_detial_index' })
  // @ts-expect-error: misspelt parameter
  openTabLayout({ name: 'order_detail_index', pageParam: { PaperNo: '1' } })
  // @ts-expect-error: misspelt parameter beside a right one
  openWin({ name: 'member_detail_index', pageParam: { MemberID: '1', Username: 'An' } })
  // @ts-expect-error: a required parameter is missing
  openTabLayout({ name: 'order_refund_index' })
  // @ts-expect-error: the page takes no parameters
  openFrame({ name: 'help_index', pageParam: { PaperNO: '1' } })
  // @ts-expect-error: the page reads a parameter that nobody passes
  return pageParameters('order_detail_index').PaperNo
}

export function events(member: Events['select_member']) {
  sendEvent('select_member', member)
  sendEvent('report_member_new_date_change', { BegDate: '2026-01-01', EndDate: '2026-01-31' })
  // @ts-expect-error: misspelt event
  sendEvent('selcet_member', member)
  // @ts-expect-error: wrong payload
  sendEvent('select_member', { id: '1' })
  // @ts-expect-error: missing payload
  sendEvent('select_member')
  // @ts-expect-error: wrong payload for a name that is declared as a pattern
  sendEvent('report_member_new_date_change', { BegDate: '2026-01-01' })
  // @ts-expect-error: misspelt event
  useShellEvent('selcet_member', () => {})
  // @ts-expect-error: the listener reads a field that nobody sends
  useShellEvent('select_member', ({ MemberId }) => MemberId)
}

export function reloading() {
  useReload('OrderDetail', () => {})
  // @ts-expect-error: nothing to call
  useReload('OrderDetail')
  // @ts-expect-error: nothing to call
  $reloadPage.addEventOrderDetail()
  // @ts-expect-error: misspelt subject
  useReload('OrderDetial', () => {})
}

export async function rightsAndButtons() {
  await $empPower.hasPower('ReturnOrder')
  // @ts-expect-error: misspelt right
  await $empPower.hasPower('RetrunOrder')
  barIcon('toolbar-filter', 'Filter')
  // @ts-expect-error: no such picture
  barIcon('nope', 'Nope')
  // @ts-expect-error: no label
  barIcon('toolbar-filter')
}

export function texts() {
  const text = textsOf('common')
  text('dateRange', { start: '', end: '' })
  translate('toolbar.selectCard', { name: 'An' })
  // @ts-expect-error: misspelt key
  translate('common.tryAgian')
  // @ts-expect-error: misspelt key in a group
  text('tryAgian')
  // @ts-expect-error: misspelt group
  textsOf('comon')
  // @ts-expect-error: misspelt placeholder
  translate('toolbar.selectCard', { nmae: 'An' })
  // @ts-expect-error: misspelt placeholder in a group
  text('dateRange', { start: '', ned: '' })
  // @ts-expect-error: the placeholder is not filled
  translate('toolbar.selectCard')
  // @ts-expect-error: misspelt key in a table
  const table: Record<string, TextKey> = { retry: 'common.tryAgian' }
  return table
}

type Fields<Value> = Value extends object ? Value[keyof Value] : never
type AllFields<Table> = { [Name in keyof Table]: Fields<Table[Name]> }[keyof Table]

/**
 * The compiler reports no errors inside `pages.d.ts` and `events.d.ts`: a type that it cannot find there becomes `any`.
 * If a line below has no error, look for a broken import in those files.
 */
export function declarations(parameter: AllFields<Pages>, field: AllFields<Events>): symbol[] {
  return [
    // @ts-expect-error: only `any` would fit
    parameter,
    // @ts-expect-error: only `any` would fit
    field,
  ]
}

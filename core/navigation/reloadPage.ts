import { getShell, sendEvent, useShellEvent } from '../shell/shell'

/** What other pages can report as changed. */
export type ReloadSubject =
  | 'MakeOrderList'
  | 'MemberCardList'
  | 'MineArrearOrderIndex'
  | 'MineCommissionCheckList'
  | 'OrderDetail'
  | 'OrderList'
  | 'TableDetail'
  | 'TableIndex'
  | 'WorkerOpportunityIndex'
  | 'WorkerServiceLogIndex'
  | 'WorkerSummaryLogIndex'
  | 'WorkerTrackLogIndex'

/** Calls `reload` whenever a page reports through `$reloadPage` that the subject has changed. */
export function useReload(subject: ReloadSubject, reload: () => unknown) {
  useShellEvent(`event_reload_${subject}`, () => reload())
}

const send = (subject: ReloadSubject) => async () => sendEvent(`event_reload_${subject}`)
const listen = (subject: ReloadSubject) => (reload: () => unknown) => useReload(subject, reload)

/** Tells other pages that what they show has changed. They listen with `useReload`, which the `addEvent…` twins call. */
export const $reloadPage = {
  memberCardList: send('MemberCardList'),
  addEventMemberCardList: listen('MemberCardList'),
  orderList: send('OrderList'),
  addEventOrderList: listen('OrderList'),
  orderDetail: send('OrderDetail'),
  addEventOrderDetail: listen('OrderDetail'),
  workerServiceLogIndex: send('WorkerServiceLogIndex'),
  addEventWorkerServiceLogIndex: listen('WorkerServiceLogIndex'),
  workerTrackLogIndex: send('WorkerTrackLogIndex'),
  addEventWorkerTrackLogIndex: listen('WorkerTrackLogIndex'),
  workerSummaryLogIndex: send('WorkerSummaryLogIndex'),
  addEventWorkerSummaryLogIndex: listen('WorkerSummaryLogIndex'),
  workerWorkerOpportunityIndex: send('WorkerOpportunityIndex'),
  addEventWorkerOpportunityIndex: listen('WorkerOpportunityIndex'),
  mineArrearOrderIndex: send('MineArrearOrderIndex'),
  addEventMineArrearOrderIndex: listen('MineArrearOrderIndex'),
  MineCommissionCheckList: send('MineCommissionCheckList'),
  addEventMineCommissionCheckList: listen('MineCommissionCheckList'),
  tableIndex: send('TableIndex'),
  addEventTableIndex: listen('TableIndex'),
  tableDetail: send('TableDetail'),
  addEventTableDetail: listen('TableDetail'),
  makeOrderList: send('MakeOrderList'),
  addEventMakeOrderList: listen('MakeOrderList'),

  /** Sends no event: the shell calls the `reload` that the page exposes. */
  opportunity: async () => getShell()?.pages.call('worker_opportunity_index', 'reload'),
}

import { callPage } from '../shell/pageMethods'
import { getShell, sendEvent } from '../shell/shell'

const send = (event: string) => async () => sendEvent(event)

/** The page that calls this runs the method that it exposes whenever the event comes. */
const listen = (event: string, method: 'reload' | 'get_data') => async () => {
  getShell()?.events.on(event, () => callPage(method))
}

/** Tells other pages that what they show has changed: one function sends the signal, its twin listens. */
export const $reloadPage = {
  memberCardList: send('event_reload_MemberCardList'),
  addEventMemberCardList: listen('event_reload_MemberCardList', 'reload'),
  orderList: send('event_reload_OrderList'),
  addEventOrderList: listen('event_reload_OrderList', 'reload'),
  orderDetail: send('event_reload_OrderDetail'),
  addEventOrderDetail: listen('event_reload_OrderDetail', 'get_data'),
  workerServiceLogIndex: send('event_reload_WorkerServiceLogIndex'),
  addEventWorkerServiceLogIndex: listen('event_reload_WorkerServiceLogIndex', 'reload'),
  workerTrackLogIndex: send('event_reload_WorkerTrackLogIndex'),
  addEventWorkerTrackLogIndex: listen('event_reload_WorkerTrackLogIndex', 'reload'),
  workerSummaryLogIndex: send('event_reload_WorkerSummaryLogIndex'),
  addEventWorkerSummaryLogIndex: listen('event_reload_WorkerSummaryLogIndex', 'reload'),
  workerWorkerOpportunityIndex: send('event_reload_WorkerOpportunityIndex'),
  addEventWorkerOpportunityIndex: listen('event_reload_WorkerOpportunityIndex', 'reload'),
  mineArrearOrderIndex: send('event_reload_MineArrearOrderIndex'),
  addEventMineArrearOrderIndex: listen('event_reload_MineArrearOrderIndex', 'reload'),
  MineCommissionCheckList: send('event_reload_MineCommissionCheckList'),
  addEventMineCommissionCheckList: listen('event_reload_MineCommissionCheckList', 'get_data'),
  tableIndex: send('event_reload_TableIndex'),
  addEventTableIndex: listen('event_reload_TableIndex', 'reload'),
  tableDetail: send('event_reload_TableDetail'),
  addEventTableDetail: listen('event_reload_TableDetail', 'reload'),
  makeOrderList: send('event_reload_MakeOrderList'),
  addEventMakeOrderList: listen('event_reload_MakeOrderList', 'reload'),

  /** Needs no listener in the page. */
  opportunity: async () => getShell()?.pages.call('worker_opportunity_index', 'reload'),
}

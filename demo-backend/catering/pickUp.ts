/*
 * Lists the paid orders that wait to be picked up, counts how often each is called and hands them
 * over. The list and both actions share `isWaiting`, so an order that has left the board can't be
 * called any more.
 */
import type { PickUpBoard } from '@/catering/pickUp/pickUp'
import { requireStore } from '../access'
import { isSame } from '../filters'
import { numberOf } from '../forms'
import { isRefunded } from '../ledger/refunds'
import { ORDER, type MerchantData, type Order } from '../model'
import { findOrder, handOver } from '../orders/counter'
import { answerObject, answerPath, answerPost, Refusal, type Caller } from '../server'

const DELIVERY = 1

/**
 * An order waits while it has a queue number above 0, is paid, isn't taken, isn't a delivery and
 * hasn't been refunded.
 */
function isWaiting(data: MerchantData, order: Order) {
  const { SeqOrderNO, Tag, IsTaken, DistributionType } = order
  const isCalled = SeqOrderNO > 0 && Tag === ORDER.paid && !IsTaken && DistributionType !== DELIVERY
  return isCalled && !isRefunded(data, order)
}

/**
 * Refuses an order that has stopped waiting, for example because a colleague has just handed it
 * over.
 */
function findWaiting(data: MerchantData, caller: Caller, PaperNO: unknown) {
  const order = findOrder(data, PaperNO)
  requireStore(caller, order)
  if (!isWaiting(data, order)) throw new Refusal('This order is no longer waiting to be picked up.')
  return order
}

// Whoever has waited longest comes first.
answerObject<PickUpBoard>('APP_PickUpDos', 'staff', ({ StoreID, start, length }, data) => ({
  $1: data.orders
    .filter((order) => isSame(order.StoreID, StoreID) && isWaiting(data, order))
    .slice(numberOf(start), numberOf(start) + (numberOf(length) || Infinity))
    .map(({ PaperNO, SeqOrderNO, CallQty }) => ({ PaperNO, SeqOrderNO, CallQty })),
}))

answerPath('POST', '/razod_api/call_pickUp', 'staff', ({ body, data, caller }) => {
  findWaiting(data, caller, body.PaperNO).CallQty++
})

answerPost('APP_OrderCallTake', 'staff', ({ PaperNO }, data, caller) => {
  // Has to come before `findWaiting`, which would refuse an order that is taken already.
  if (findOrder(data, PaperNO).IsTaken) return // the retry after a lost answer
  handOver(findWaiting(data, caller, PaperNO), caller)
})

import type { HeldOrderSnapshot } from '@/checkout/held/heldOrder'
import type { HeldOrder } from '@/checkout/held/heldOrders'
import { readEmployeeKey } from '@/checkout/order/orderValue'
import { readEscapedJson } from '@/core/values/percentEscape'

/** An order with its snapshot, unless that cannot be read. */
export type ReadOrder = HeldOrder & { JSONData?: HeldOrderSnapshot }

/** Returns `undefined` for a snapshot that is broken or lacks its lines or its staff. Such an order can only be deleted. */
export function readSnapshot(stored: HeldOrder['JSON']) {
  const snapshot = readEscapedJson<HeldOrderSnapshot>(stored)
  return snapshot?.data && snapshot.employee ? snapshot : undefined
}

export interface Server {
  id: string
  name: string
  /** As much of the name as fits on an avatar. */
  shortName: string
  /** The numbers of the orders that this employee is credited on. */
  numbers: Set<string>
}

const shortName = (name: string) => Array.from(name).slice(-2).join('')

const creditsOf = ({ JSONData }: ReadOrder) =>
  Object.keys(JSONData?.data ?? {}).flatMap((key) => Object.entries(JSONData?.employee[key] ?? {}))

export const isServedBy = (order: ReadOrder, id: string) =>
  creditsOf(order).some(([key]) => readEmployeeKey(key).EmployeeID === id)

/** Everybody who is credited on one of the orders. */
export function serversOf(orders: ReadOrder[]) {
  const servers: Record<string, Server> = {}
  for (const order of orders) {
    for (const [key, { name }] of creditsOf(order)) {
      const { EmployeeID: id } = readEmployeeKey(key)
      servers[id] ??= { id, name, shortName: shortName(name), numbers: new Set() }
      servers[id].numbers.add(order.ServicePaperNO)
    }
  }
  return Object.values(servers)
}

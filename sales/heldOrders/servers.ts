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
  /** As much of the name as fits on a badge. */
  name: string
  /** The numbers of the orders that this employee is credited on. */
  numbers: Set<string>
}

/** The given name in Chinese, the initials elsewhere. */
function shortName(name: string) {
  const characters = Array.from(name)
  if (characters.length <= 2) return name
  if (/\p{Script=Han}/u.test(name)) return characters.slice(-2).join('')
  const words = name.trim().split(/\s+/)
  return words.length > 1 ? [words[0]!, words.at(-1)!].map((word) => Array.from(word)[0]).join('') : characters[0]!
}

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
      servers[id] ??= { id, name: shortName(name), numbers: new Set() }
      servers[id].numbers.add(order.ServicePaperNO)
    }
  }
  return Object.values(servers)
}

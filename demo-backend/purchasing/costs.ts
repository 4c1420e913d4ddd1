import { hasRight } from '../access'
import type { Caller } from '../server'

export const seesCosts = ({ employee }: Caller) => hasRight(employee, 'ViewCostPrice')

/** Goes with every reply that holds purchase prices, so that the page knows whether a 0 is a price. */
export const costRight = (caller: Caller) => ({ ViewCostPrice: seesCosts(caller) ? '1' : '0' })

/** A purchase price or amount as this caller may see it. */
export const costFor = (caller: Caller, cost: number) => (seesCosts(caller) ? cost : 0)

import type { Parameters } from '../server'

/**
 * Cuts the page out of orders or visits where each of them becomes several rows, or is costly to write out. What is left
 * for the server to cut is the page itself.
 */
export function takePage<Item>(parameters: Parameters, items: Item[]) {
  const start = Number(parameters.start) || 0
  const length = parameters.length === undefined ? items.length : Number(parameters.length)
  Object.assign(parameters, { start: 0, length: undefined })
  return items.slice(start, start + length)
}

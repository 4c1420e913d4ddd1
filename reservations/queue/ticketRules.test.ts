import { expect, it } from 'vitest'
import { employeeFilter, storeActions, TICKET } from './ticketRules'

it.each([
  { state: 'waiting', employee: -1, actions: ['assign', 'cancel'] },
  { state: 'waiting', employee: '-1', actions: ['assign', 'cancel'] },
  { state: 'waiting', employee: '7', actions: ['start', 'call', 'cancel', 'replace'] },
  { state: 'inService', employee: '7', actions: ['finish', 'cancel'] },
  { state: 'completed', employee: '7', actions: [] },
  { state: 'cancelled', employee: -1, actions: [] },
] as const)('a $state ticket of employee $employee offers $actions', ({ state, employee, actions }) => {
  expect(storeActions(TICKET[state], employee)).toEqual(actions)
})

it.each([
  { state: 'waiting', chosen: '-1', sent: '-1' },
  { state: 'inService', chosen: '-1', sent: '-2' },
  { state: 'cancelled', chosen: '-1', sent: '-2' },
  { state: 'completed', chosen: '7', sent: '7' },
] as const)('the $state tab with the filter $chosen asks for $sent', ({ state, chosen, sent }) => {
  expect(employeeFilter(TICKET[state], chosen)).toBe(sent)
})

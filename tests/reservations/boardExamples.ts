/*
 * Lists the reservation windows to open as the salon's owner, without parameters.
 */
import { accounts } from '@/demo-backend/accounts'
import type { Examples } from '../support'

const account = accounts.salon.owner

export const boardExamples = {
  worker_role1_reserve_list: { account },
  worker_role1_reserve_v2_employee: {
    account,
    // Picks the second option and waits for the list to close, so that it no longer covers the
    // screen when the example is ready.
    async act(screen) {
      await screen.getByRole('button', { name: 'appointments' }).click()
      await screen.getByRole('option').nth(1).click()
      await screen.getByRole('listbox').waitFor({ state: 'hidden' })
    },
  },
  worker_role1_reserve_v2_global: { account },
  worker_role1_reserve_v2_index: { account },
  worker_role1_reserve_v2_parallel: { account },
  worker_role1_reserve_v2_schedule: { account },
  worker_role1_reserve_v2_timeline: { account },
} satisfies Examples

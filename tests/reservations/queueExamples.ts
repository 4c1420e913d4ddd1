import { accounts } from '@/demo-backend/accounts'
import type { Examples } from '../support'

const account = accounts.salon.owner

export const queueExamples = {
  worker_queue_store_index: [
    { account, act: (screen) => screen.locator('[aria-pressed]').nth(1).click() },
    { name: 'completed', account, act: (screen) => screen.getByRole('tab').nth(2).click() },
    { name: 'assigning', account, act: (screen) => screen.locator('.van-button--primary').first().click() },
  ],
  worker_queue_employee_index: { account: accounts.salon.employee },
} satisfies Examples

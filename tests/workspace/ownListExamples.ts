import { accounts } from '@/demo-backend/accounts'
import { ask, type Examples } from '../support'

const account = accounts.salon.owner

export const ownListExamples = {
  mine_arrear_order_index: { account },
  worker_role1_order_pay_index: { account: accounts.beauty.owner },
  mine_order_verification_index: [
    { account },
    {
      name: 'coupons',
      account,
      async act(screen) {
        await screen.getByRole('tab').nth(1).click()
        await screen.locator('button[aria-expanded]').nth(1).click()
      },
    },
  ],
  mine_commission_check_list: { account },
  mine_commission_check_check: {
    account,
    params: async (page) => ({ PaperNO: (await ask(page, 'App_V2CommissionCheck'))[0].PaperNO }),
  },
  mine_top_index: { account },
} satisfies Examples

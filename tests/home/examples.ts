import { accounts } from '@/demo-backend/accounts'
import type { Examples } from '../support'

const employee = { account: accounts.beauty.employee }
const restaurant = { account: accounts.restaurant.owner }
const shop = { account: accounts.shop.owner }

export default {
  homeTabs2_data_index: {},
  homeTabs2_home_index: {},
  homeTabs2_home_role1_index: employee,
  homeTabs2_index: {},
  homeTabs2_mine_index: {},
  homeTabs2_mine_wxMsgCode: {},
  homeTabs2_order_index: {},
  homeTabs2_toolBar_set_index: {},
  homeTabs2_worker_index: {},
  homeTabs2_worker_role1_index: employee,
  homeTabs_canyin_home_index: restaurant,
  homeTabs_canyin_order_index: restaurant,
  homeTabs_home_index: {},
  homeTabs_index: {},
  homeTabs_lingshou_home_index: shop,
  homeTabs_lingshou_order_index: shop,
  homeTabs_mine_index: {},
  homeTabs_order_index: {},
  homeTabs_worker_index: {},
  homeTabs_worker_role1_index: employee,
} satisfies Examples

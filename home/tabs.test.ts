/*
 * Checks which tabs, which store page and which right to switch homes follow from a merchant's
 * trade and a user's role.
 */
import { expect, it } from 'vitest'
import { homeTabs, maySwitchHome, storeSwitcherPage } from './tabs'

const MANAGER = 'homeTabs2_home_role1_index'
const EMPLOYEE = 'homeTabs2_home_index'
const ORDERS = 'homeTabs2_order_index'
const DATA = 'homeTabs2_data_index'
const CATERING = ['homeTabs_canyin_home_index', 'homeTabs_canyin_order_index']
const RETAIL = ['homeTabs_lingshou_home_index', 'homeTabs_lingshou_order_index']

// Role ids come as text or as numbers. The mode only matters to a manager: without one, role 1
// gets the manager's home, while role 3 gets the employee's home even in manager mode. The empty
// trade gets the tabs of the service trades but not their right to switch.
it.each([
  { sysVersion: 'mei', roleID: '1', pages: [MANAGER, ORDERS, DATA], switches: true },
  { sysVersion: 'pet', roleID: 1, mode: 'employee', pages: [EMPLOYEE, ORDERS, DATA], switches: true },
  { sysVersion: 'qmei', roleID: 2, mode: 'manager', pages: [MANAGER, ORDERS, DATA], switches: false },
  { sysVersion: 'jiaopei', roleID: 3, mode: 'manager', pages: [EMPLOYEE, ORDERS], switches: false },
  { sysVersion: 'canyin', roleID: 1, pages: CATERING, switches: false, stores: 'cutsom_changeStore_canyin_index' },
  { sysVersion: 'lingshou', roleID: 2, pages: RETAIL, switches: false, stores: 'cutsom_changeStore_canyin_index' },
  { sysVersion: 'fuzhuang', roleID: 3, pages: RETAIL, switches: false, stores: 'cutsom_changeStore_canyin_index' },
  { sysVersion: '', roleID: 1, pages: [MANAGER, ORDERS, DATA], switches: false },
])(
  'shows role $roleID of the trade "$sysVersion" $pages',
  ({ mode, pages, switches, stores = 'cutsom_changeStore_index', ...who }) => {
    // The last tab is the same for everyone, so the rows leave it out.
    expect(homeTabs(who, mode).map(({ href }) => href)).toEqual([...pages, 'homeTabs2_mine_index'])
    expect(maySwitchHome(who)).toBe(switches)
    expect(storeSwitcherPage(who)).toBe(stores)
  },
)

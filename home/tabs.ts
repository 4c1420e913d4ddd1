import type { Session } from '@/core/backend/session'
import type { PageName } from '@/core/shell/pages'
import { isManager, isOwner } from '@/core/merchant/roles'

export interface HomeTab {
  titleKey: 'home' | 'order' | 'data' | 'mine'
  /** The page that the tab shows. */
  href: PageName
  icon: string
}

export const MANAGER_HOME = 'homeTabs2_home_role1_index'
export const EMPLOYEE_HOME = 'homeTabs2_home_index'

type Who = Pick<Session, 'sysVersion' | 'roleID'>

const isCatering = ({ sysVersion }: Who) => sysVersion === 'canyin'
const isRetail = ({ sysVersion }: Who) => ['lingshou', 'fuzhuang'].includes(sysVersion)
const isService = ({ sysVersion }: Who) => ['mei', 'qmei', 'jiaopei', 'pet'].includes(sysVersion)

/** Owners of a service trade choose which home they see. */
export const maySwitchHome = (who: Who) => isService(who) && isOwner(who)

/** The data tab has three sections, chosen in the head. */
export const hasDataSections = isService

export const storeSwitcherPage = (who: Who) =>
  isCatering(who) || isRetail(who) ? 'cutsom_changeStore_canyin_index' : 'cutsom_changeStore_index'

/** The tabs by trade and role. A trade that is unknown gets those of the service trades. */
export function homeTabs(who: Who, managerMode = ''): HomeTab[] {
  const tabs = (home: PageName, order: PageName): HomeTab[] => [
    { titleKey: 'home', href: home, icon: 'home-o' },
    { titleKey: 'order', href: order, icon: 'bill-o' },
    ...(isManager(who) && !isCatering(who) && !isRetail(who)
      ? [{ titleKey: 'data', href: 'homeTabs2_data_index', icon: 'award-o' } as const]
      : []),
    { titleKey: 'mine', href: 'homeTabs2_mine_index', icon: 'user-o' },
  ]
  if (isCatering(who)) return tabs('homeTabs_canyin_home_index', 'homeTabs_canyin_order_index')
  if (isRetail(who)) return tabs('homeTabs_lingshou_home_index', 'homeTabs_lingshou_order_index')
  const seesManagerHome = isManager(who) && managerMode !== 'employee'
  return tabs(seesManagerHome ? MANAGER_HOME : EMPLOYEE_HOME, 'homeTabs2_order_index')
}

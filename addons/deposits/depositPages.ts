import { translate } from '@/core/language/language'
import { openTabLayout } from '@/core/ui/windows'
import type { Depositor } from './deposits'

export const openDepositsOf = ({ MemberID, UserName, Mobile }: Depositor) =>
  openTabLayout({
    name: 'deposit_list_detail_index',
    title: UserName || translate('deposit.list.detailTitle'),
    pageParam: { MemberID, UserName, Mobile },
  })

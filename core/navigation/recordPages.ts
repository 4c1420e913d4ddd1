import { translate } from '../language/language'
import type { Pages } from '../shell/pages'
import { openTabLayout } from '../ui/windows'
import type { Code } from '../values/codes'

/** Opens a member's details, titled with the name. Takes any row that names a member. */
export function openMember({ MemberID, UserName }: { MemberID: Code; UserName?: string | null }) {
  const title = UserName || translate('report.memberDetail')
  openTabLayout({ name: 'member_detail_index', title, pageParam: { MemberID } })
}

/** Opens the details of the visit that an order belongs to. Takes any row that names the order. */
export function openOrder(
  { PaperNO, ChargeDay, MemberID, NonMember }: Pages['order_detail_index'],
  title = translate('report.orderDetail'),
) {
  openTabLayout({ name: 'order_detail_index', title, pageParam: { PaperNO, ChargeDay, MemberID, NonMember } })
}

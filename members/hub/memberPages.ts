// The pages that the hub opens for a member.

import { memberName } from '@/controls/members/memberWords'
import { textsOf, translate } from '@/core/language/language'
import { cardUseOf } from '@/core/navigation/cardUse'
import { openTabLayout, openWin } from '@/core/ui/windows'
import type { MemberDetail } from './memberDetail'

const title = textsOf('memberCore001.title')

/**
 * Fills the `memberName` placeholder in window titles.
 */
const named = ({ UserName }: Pick<MemberDetail, 'UserName'>) => ({ memberName: memberName(UserName) })
/**
 * Picks the three fields that the receiving pages get, rather than handing over the whole detail
 * record.
 */
const customer = ({ MemberID, UserName, Mobile }: MemberDetail) => ({ MemberID, UserName, Mobile })

type SalePage = 'order_debitcard_add_index' | 'order_times_add_index' | 'order_outsider_add_index'

/**
 * Swiping back is turned off for every sale page opened through here.
 */
const openSale = (name: SalePage, title: string, member: MemberDetail) =>
  openTabLayout({ name, title, slidBackEnabled: false, pageParam: customer(member) })

export const openDebitcardAdd = (member: MemberDetail) =>
  openSale('order_debitcard_add_index', title('openDebit', named(member)), member)

export const openTimesAdd = (member: MemberDetail) =>
  openSale('order_times_add_index', title('openTimes', named(member)), member)

export const openOutsider = (member: MemberDetail) =>
  openSale('order_outsider_add_index', title('singleConsume'), member)

/**
 * cardUseOf picks the page and the card from what the member holds. If it finds no use, nothing
 * opens and no message is shown from here.
 */
export function openConsume(member: MemberDetail) {
  const use = cardUseOf(member)
  if (!use) return
  // Keyed by page name, so a further page that cardUseOf may return needs an entry here, or it
  // would open without a title. Only the package page turns off swiping back.
  const windows = {
    order_times_consume_index: { title: title('timesConsume'), slidBackEnabled: false },
    order_debitcard_consume_index: { title: title('debitConsume') },
    order_card_consume_select_index: { title: title('selectCard', named(member)) },
  }
  // The customer fields are spread last, so they win over fields of the same name in `use.card`.
  openTabLayout({ name: use.page, ...windows[use.page], pageParam: { ...use.card, ...customer(member) } })
}

/**
 * Hands over the MemberID alone, as openModifyGrade does, so these two pages get no name or number
 * as parameters; the name goes only into the title.
 */
export const openModifyDetail = ({ MemberID, UserName }: MemberDetail) =>
  openTabLayout({
    name: 'member_detail_modify',
    title: title('modifyProfile', named({ UserName })),
    pageParam: { MemberID },
  })

export const openModifyGrade = ({ MemberID, UserName }: MemberDetail) =>
  openTabLayout({
    name: 'member_detail_grade_index',
    title: title('modifyBenefits', named({ UserName })),
    pageParam: { MemberID },
  })

export const openMemberTags = ({ MemberID, UserName }: MemberDetail) =>
  openTabLayout({
    name: 'member_detail_tags',
    title: title('portrait', named({ UserName })),
    pageParam: { MemberID, UserName },
  })

export const openBodyType = ({ MemberID, UserName }: MemberDetail) =>
  openTabLayout({
    name: 'member_detail_bodyDesc_index',
    title: title('body', named({ UserName })),
    pageParam: { MemberID, UserName },
  })

export const openMemberOppo = ({ MemberID, UserName }: MemberDetail) =>
  openTabLayout({
    name: 'member_detail_opportunity',
    title: title('followUp', named({ UserName })),
    pageParam: { MemberID, UserName },
  })

/**
 * Unlike the other pages here, this one opens with openWin and takes its title from the toolbar
 * texts.
 */
export const openPlatenum = (member: MemberDetail) =>
  openWin({ name: 'qmei_car_list', title: translate('toolbar.apps.qmei_car_list'), pageParam: customer(member) })

export const openPet = (member: MemberDetail) =>
  openTabLayout({ name: 'pet_info_list', title: title('petList'), pageParam: customer(member) })

import type { Pages } from '@/core/shell/pages'
import { openRightPop } from '@/core/ui/dialogs'
import { openTabLayout } from '@/core/ui/windows'
import type { MenuAction } from '@/core/composables/useBarButtons'

interface BookingTexts {
  addGuest: string
  addMember: string
  guestTitle: string
  memberTitle: string
}

/** The menu entries that open the two booking forms, with the employee and the time if they are known already. */
export const bookingEntries = (
  { addGuest, addMember, guestTitle, memberTitle }: BookingTexts,
  pageParam: Pages['worker_role1_reserve_member_reserve'] = {},
): MenuAction[] => [
  {
    text: addGuest,
    run: () => openTabLayout({ name: 'worker_role1_reserve_outsider_reserve', title: guestTitle, pageParam }),
  },
  {
    text: addMember,
    run: () => openTabLayout({ name: 'worker_role1_reserve_member_reserve', title: memberTitle, pageParam }),
  },
]

export async function openMenu(entries: MenuAction[]) {
  const index = await openRightPop(entries.map(({ text }) => ({ title: text })))
  await entries[index]?.run()
}

/*
 * Shows the hub on its first tab and on three others, and the order list, for the member chosen by
 * `regular`.
 */
import type { Example, Examples, Page } from '../support'
import { regular } from './hubMember'

async function params(page: Page) {
  const { MemberID } = await regular(page)
  return { MemberID }
}

const onTab = (name: string, index: number): Example => ({
  name,
  params,
  act: (screen) => screen.getByRole('tab').nth(index).click(),
})

export const hubExamples = {
  member_detail_index: [{ params }, onTab('profile', 1), onTab('insights', 2), onTab('cards', 3)],
  member_order_list_index: { params },
} satisfies Examples

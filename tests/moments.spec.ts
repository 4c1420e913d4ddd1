// What once was wrong only at certain hours, each at such a moment.
import { accounts } from '@/demo-backend/accounts'
import { newMember } from './members/editing'
import { expect, front, logInAs, open, test, type Page } from './support'

/**
 * The key becomes the title of the test. The offset matters: 01:43 at -05:00 is the 27th there,
 * but still 22:43 on the 26th at UTC-8.
 */
const CASES: Record<string, { moment: string; look: (page: Page) => Promise<unknown> }> = {
  'a member who was added at night joined today, not yesterday': {
    moment: '2026-12-27T01:43:00-05:00',
    async look(page) {
      await logInAs(page, accounts.salon.owner)
      await open(page, 'member_detail_index', await newMember(page))
      await expect(front(page).getByText('Joined today')).toBeVisible()
    },
  },
}

for (const [name, { moment, look }] of Object.entries(CASES)) {
  // The group confines `test.use` to its own case, so moments don't mix.
  test.describe(moment, () => {
    test.use({ moment })

    test(name, ({ page }) => look(page))
  })
}

/*
 * Sets out which account, parameters and clicks the pages for adding and editing a member are
 * shown with. Where a page needs a real record, the entry holds a function that queries the
 * backend through the browser page and returns the parameters. The tag entries chain two lookups:
 * a member with enough tags is found first, then one of the categories that came with it is chosen
 * by its place.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, askRecord, type Example, type Examples, type Page } from '../support'
import { recentServiceLog } from './editing'

const abroad = accounts.salon.owner
const carCare = accounts.carCare.owner

const members = (page: Page) => ask(page, 'App_V2AllMember', { start: 0, length: 30 })

/** The first member who has a value in this field. */
const memberWith = (field: string) => async (page: Page) => {
  // An empty string or a zero counts as no value. If none of these 30 members has one,
  // destructuring undefined throws here.
  const { MemberID, UserName } = (await members(page)).find((member) => member[field])
  return { MemberID, UserName }
}

async function taggedMember(page: Page) {
  for (const { MemberID, UserName } of await members(page)) {
    const { $1, $2 } = await askRecord(page, 'APP_V2MemberTags', { MemberID })
    // At least four rows are needed in `$2`; with three the search goes on. The first table is
    // handed on for `tagCategory` to index.
    if ($2.length > 3) return { MemberID, UserName, categories: $1 }
  }
  throw new Error('The demo data has no member with tags.')
}

const tagCategory = (place: number) => async (page: Page) => {
  const { MemberID, categories } = await taggedMember(page)
  // Places count from 0, and a place beyond the member's categories throws.
  return { MemberID, CateNO: categories[place].CateNO }
}

const typeTopUp: Example['act'] = (screen) => screen.locator('[inputmode=decimal]').first().fill('500')

export const editingExamples = {
  member_add_index: [
    { name: 'abroad', account: abroad },
    { name: 'top-up', account: carCare, params: { MemberAddPageAddDebitCard: '1' }, act: typeTopUp },
  ],
  member_detail_grade_index: { account: abroad, params: memberWith('GradeEndDate') },
  member_detail_modify: [
    { name: 'abroad', account: abroad, params: memberWith('EmpUserName') },
    { name: 'owner', params: memberWith('EmpUserName'), act: (screen) => screen.locator('[readonly]').last().click() },
  ],
  member_detail_modify_tags: [
    { name: 'date', account: abroad, params: tagCategory(0) },
    { name: 'text and picture', account: abroad, params: tagCategory(1) },
  ],
  member_detail_platenum_platenum: { account: carCare, params: memberWith('PlateNum') },
  member_detail_tags: { account: abroad, params: taggedMember },
  member_service_log_index: { account: abroad, params: recentServiceLog },
  member_service_log_modify: { account: abroad, params: recentServiceLog },
  member_track_log_modify: { account: abroad, params: { TrackMemo: 'Feels good' } },
} satisfies Examples

/*
 * Tests the member and employee pickers from the side of the window that opened them. A picker is
 * laid over a till window that lists the events it hears, and a test compares that list with what
 * was tapped. Requests to the backend are watched or held back as well, to prove when a search is
 * sent and when it is not. Listeners are therefore attached at chosen moments, mostly after the
 * first list has been shown.
 */
import { pinyin } from 'pinyin-pro'
import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, openTestWindow, shown, signIn, test, type Page } from '../support'

const TILL = 'till'

/** Opens a picker, as a window or as a frame, over a window that shows what it answers. */
async function openPicker(page: Page, name: string, hears: string, pageParam?: object) {
  await openTestWindow(page, 'below')
  await signIn(page, 'below')
  await inPage(
    page,
    'below',
    (shell, { name, hears }) =>
      shell.windows.openWithBar({ name, title: name, url: 'test_window', pageParam: { hears }, navigationBar: {} }),
    { name: TILL, hears: [hears] },
  )
  // The next step runs inside the till, so its page has to be there first.
  await expect(shown(page, TILL).getByRole('heading')).toHaveText(TILL)
  await inPage(
    page,
    TILL,
    (shell, { name, pageParam }) => {
      // The presence of a page parameter decides the form: with one the picker is a frame over the
      // till, without one it is a window of its own.
      if (pageParam) shell.frames.open({ name, url: name, pageParam, background: '#fff' })
      else shell.windows.open({ name, url: name })
    },
    { name, pageParam },
  )
  return shown(page, name)
}

/** What the window below has heard, without the name of the event. */
const heard = async (page: Page) =>
  (await shown(page, TILL).locator('[data-testid=heard] li').allTextContents()).map(
    (text) => JSON.parse(text.slice(text.indexOf(' '))) as Record<string, unknown>,
  )

/** The searches that the backend is asked for from now on, but for later pages. */
function followSearches(page: Page) {
  // The array is handed out empty and filled by the listener as requests leave, so a test must
  // wait for its searches before it reads them.
  const searches: Array<Record<string, string>> = []
  page.on('request', (request) => {
    const url = new URL(request.url())
    const query = Object.fromEntries(url.searchParams)
    if (url.pathname.endsWith('/App_V2AllMember') && query.start === '0') searches.push(query)
  })
  return searches
}

test('a member is found by name, number and initials while one types, and handed on whole', async ({ page }) => {
  const picker = await openPicker(page, 'cutsom_member_select_index', 'select_member')
  const members = picker.locator('.member')
  const member = members.filter({ hasText: '/ VIP' }).first()
  const name = await member.locator('b').innerText()
  // The number is the second piece between the slashes, so this depends on the layout of the small
  // text.
  const MemberNO = (await member.locator('small').innerText()).split(' / ')[1]!
  // The first letters of the syllables are joined without a separator, as 周子墨 would give zzm.
  const initials = pinyin(name, { pattern: 'first', toneType: 'none', type: 'array' }).join('')

  const searches = followSearches(page)
  for (const typed of [name, initials, MemberNO]) {
    // The wait begins before the typing, since a response that arrived earlier would be missed.
    // The term is encoded because the address carries Chinese names percent-encoded.
    const answer = page.waitForResponse((response) => response.url().includes(`Keyword=${encodeURIComponent(typed)}`))
    await picker.getByRole('searchbox').fill('')
    await picker.getByRole('searchbox').pressSequentially(typed)
    await answer
    await expect(members.filter({ hasText: name })).not.toHaveCount(0)
  }
  // One search for each term, although the keys arrive one by one and the box is emptied in
  // between: the texts on the way must not reach the backend.
  expect(searches.map(({ Keyword }) => Keyword)).toEqual([name, initials, MemberNO])

  // The last term typed was the member number, which leaves a single row, so the click below needs
  // no further choice.
  await expect(members).toHaveCount(1)
  await expect(picker.getByText('No more')).toBeVisible()
  await members.click()
  await expect
    .poll(() => heard(page))
    .toMatchObject([{ UserName: name, MemberNO, DebitCard_Balance: expect.anything(), Mobile: expect.any(String) }])
  // Choosing a member also takes the picker's frame out of the page.
  await expect(page.locator('iframe[title=cutsom_member_select_index]')).toHaveCount(0)
})

test('a filter searches at once, a second tap takes it away, and the back key closes its panel alone', async ({
  page,
}) => {
  const picker = await openPicker(page, 'cutsom_member_select_index', 'select_member')
  await expect(picker.locator('.member').first()).toBeVisible()
  // Attached once the first members are visible, so the search made on opening is not counted.
  const searches = followSearches(page)
  await picker.getByRole('button', { name: 'Filter' }).click()
  const panel = picker.getByRole('dialog', { name: 'Filter' })
  await expect(panel.getByRole('button', { name: 'All stores' })).toHaveAttribute('aria-pressed', 'true')
  // The choices add up. The store stays while Used up (2) is replaced by No card yet (3), and the
  // second tap on the store puts it back to -1, leaving the card type alone.
  for (const choice of ['花间小筑·湖畔店', 'Used up', 'No card yet', '花间小筑·湖畔店']) {
    await panel.getByRole('button', { name: choice, exact: true }).click()
  }
  // The count is awaited first, because the fourth request may still be on its way when the last
  // click returns.
  await expect.poll(() => searches.length).toBe(4)
  expect(searches.map(({ StoreID, cardType }) => [StoreID, cardType])).toEqual([
    ['S1000015', '-1'],
    ['S1000015', '2'],
    ['S1000015', '3'],
    ['-1', '3'],
  ])
  // Escape takes away the panel only. The focus returns to the button that opened it, and the
  // picker itself needs its own Back button.
  await page.keyboard.press('Escape')
  await expect(panel).toBeHidden()
  await expect(picker.getByRole('button', { name: 'Filter' })).toBeFocused()
  await picker.getByRole('button', { name: 'Back' }).click()
  await expect(page.locator('iframe[title=cutsom_member_select_index]')).toHaveCount(0)
})

test('a page that comes after the search has changed is dropped', async ({ page }) => {
  const row = (MemberID: string) => ({ MemberID, UserName: MemberID })
  // Holds one release function for each keyword. A request waits until its function is called,
  // which lets the test choose the order of the answers.
  const answers: Record<string, () => void> = {}
  await page.route('**/App_V2AllMember?*', async (route) => {
    // The opening search has an empty keyword and is kept under the name all.
    const keyword = new URL(route.request().url()).searchParams.get('Keyword') || 'all'
    await new Promise<void>((resolve) => (answers[keyword] = resolve))
    await route.fulfill({ json: { success: true, data: { StdQuery: [row(keyword)] } } })
  })
  const picker = await openPicker(page, 'cutsom_member_select_plus', 'select_member')
  // The first request must be held before the second search starts, otherwise there would be no
  // old answer to arrive late.
  await expect.poll(() => Object.keys(answers)).toEqual(['all'])
  await picker.getByRole('searchbox').fill('new')
  await expect.poll(() => Object.keys(answers)).toEqual(['all', 'new'])
  answers.new!()
  await expect(picker.locator('.member')).toContainText(['new'])
  // Only the old answer is still outstanding, so the pattern can match no other response. Without
  // this wait the count of one would hold simply because the old page had not come yet.
  const late = page.waitForResponse(/App_V2AllMember/)
  answers.all!()
  await late
  await expect(picker.locator('.member')).toHaveCount(1)
  await expect(picker.locator('.member')).toContainText('new')
})

test('the quick picker leads to the page for a new member, and closes when there is one', async ({ page }) => {
  const picker = await openPicker(page, 'cutsom_member_select_plus', 'select_member')
  await picker.getByRole('button', { name: 'Add member' }).click()
  // The last window in the list is the one in front.
  const frontWindow = () =>
    page.evaluate(() => (window as never as { shellTest: ShellTest }).shellTest.windows().at(-1))
  await expect.poll(frontWindow).toMatchObject({ name: 'member_add_index', title: 'Add member' })
  // The event is sent from the till in place of a real registration, and the picker closes on
  // hearing it.
  await inPage(page, TILL, (shell) => shell.events.send('addMemberAfter', {}))
  await expect(page.locator('iframe[title=cutsom_member_select_plus]')).toHaveCount(0)
})

test('one employee is found by initials without asking again, and the first tap answers', async ({ page }) => {
  const picker = await openPicker(page, 'cutsom_employee_select_win_index', 'select_employee')
  const employees = picker.getByRole('checkbox')
  await expect(employees.nth(2)).toBeVisible()
  const count = await employees.count()
  // Counts requests for employees from here on, each match adding 1. The list is already loaded,
  // so a search that works on it alone leaves the count at 0.
  let asked = 0
  page.on('request', (request) => (asked += Number(/Api\/.*Employee/.test(request.url()))))
  await picker.getByRole('searchbox').fill('zz')
  // An array makes toHaveText compare the whole list, so this also proves that no other employee
  // is left.
  await expect(employees).toHaveText([/周子墨/])
  await picker.getByRole('searchbox').fill('')
  await expect(employees).toHaveCount(count)
  expect(asked).toBe(0)
  await employees.filter({ hasText: '周子墨' }).click()
  await expect.poll(() => heard(page)).toEqual([{ EmployeeID: expect.anything(), UserName: '周子墨' }])
})

test('several employees stay ticked whatever is searched for', async ({ page }) => {
  // The class id becomes part of the event that feeds the picker later, and callbackEvent names
  // the event it answers with. The id 999 comes with a name of its own, which must survive in the
  // answers until it is replaced.
  const picker = await openPicker(page, 'cutsom_employee_select_index', 'answer', {
    classID: '7',
    callbackEvent: 'answer',
    value: { 999: 'Long gone' },
  })
  const search = picker.getByRole('searchbox')
  // The list must have shrunk to the one name before the click, or the tick could land on somebody
  // else.
  const tick = async (name: string) => {
    await search.fill(name)
    await expect(picker.getByRole('checkbox')).toHaveText([new RegExp(name)])
    await picker.getByRole('checkbox').click()
  }
  // Takes the names from the latest answer and sorts them, so the order of ticking does not
  // matter. With no answer yet it gives an empty list.
  const last = async () => Object.values((await heard(page)).at(-1)?.value ?? {}).sort()
  await expect(picker.getByRole('checkbox').first()).toBeVisible()
  await expect.poll(last).toEqual(['Long gone'])
  await tick('周子墨')
  await tick('许念')
  await expect.poll(last).toEqual(['Long gone', '周子墨', '许念'].sort())
  // The search still shows 许念 alone, so this click takes that tick away.
  await picker.getByRole('checkbox').click()
  await expect.poll(last).toEqual(['Long gone', '周子墨'].sort())

  // A value fed from outside replaces the whole selection, including the 999 that no tap could
  // reach. The 7 in the event name is the class id from the opening.
  const fed = { callbackEvent: 'answer', value: {} }
  await inPage(page, TILL, (shell, fed) => shell.events.send('changeEmployeeSelect7', fed), fed)
  await search.fill('周子墨')
  await expect(picker.getByRole('checkbox')).toHaveText([/周子墨/])
  await expect(picker.getByRole('checkbox')).not.toBeChecked()
  await expect.poll(last).toEqual([])
})

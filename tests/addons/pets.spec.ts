/*
 * Follows a pet through the interface, from being added to a member through its vaccination
 * reminder to its deletion, and checks that a save without an answer does not add it twice. What
 * the pages send is captured with postsOf, and what is stored is read with ask. The card locators
 * are evaluated anew at each use, so one constant finds the pet on whichever page is in front.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, expect, front, logInAs, loseAnswer, open, postsOf, pressBack } from '../support'
import { tabPage, tap, test, toast, windows } from '../support'

test('a new pet’s vaccination falls due, its owner is reminded, and the pet is deleted', async ({ page }) => {
  await logInAs(page, accounts.pets.owner, { locale: 'en-US' })
  const screen = front(page)
  const posts = postsOf(page, 'APP_MemberPetModify')
  const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  const card = screen.getByRole('article').filter({ hasText: 'Biscuit' })

  await open(page, 'member_detail_index', { MemberID })
  await screen.getByRole('tab', { name: /Profile|Info/i }).click()
  await screen.getByText('Pet information').click()
  await answer(page, 'Add pet')
  await screen.getByRole('textbox', { name: 'Pet name' }).fill('Biscuit')
  await screen.getByRole('radio', { name: 'Dog' }).click()
  await screen.getByRole('radio', { name: 'Not neutered' }).click()
  await screen.getByRole('tab', { name: 'Vaccination & deworming' }).click()
  await screen.getByRole('textbox', { name: 'Next vaccination' }).click()
  // The date the picker offers is taken as it stands; with it the pet has to turn up among the
  // reminders below.
  await tap(page, 'Confirm')
  await answer(page, 'Save')
  await answer(page)
  await expect(card).toBeVisible()
  // Further fields are ignored here, but a further post would fail the check. The species goes out
  // as 犬 although "Dog" was tapped, and fields left empty go out as 0 or ''.
  expect(posts).toMatchObject([{ MemberID, SpecieTypeDesc: '犬', Sterilize: 3, PetSex: 1, Weight: 0, Pic: '' }])

  // Goes back one page at a time and waits for each to close, from three windows down to one.
  for (const left of [2, 1]) {
    await pressBack(page)
    await expect.poll(() => windows(page)).toHaveLength(left)
  }
  await tabPage(page).getByRole('button', { name: 'Vaccination reminders' }).click()
  // Scrolls to the last card again and again until the pet's own appears, since the list may grow
  // when its end is reached. The short timeout keeps a single round from waiting long.
  await expect(async () => {
    await screen.getByRole('article').last().scrollIntoViewIfNeeded()
    await expect(card).toBeVisible({ timeout: 500 })
  }).toPass()
  await card.getByRole('button', { name: 'Pet orders' }).click()
  await expect(screen.getByText('No orders yet')).toBeVisible()
  await answer(page, 'Back')
  await card.getByRole('button', { name: 'Mark reminded' }).click()
  await answer(page)
  await expect(card).toHaveCount(0)
  expect((await ask(page, 'App_PetVaccineStd')).map(({ PetName }) => PetName)).not.toContain('Biscuit')

  await open(page, 'pet_info_list', { MemberID })
  await card.getByRole('button', { name: 'Pet profile' }).click()
  await expect(screen.getByRole('radio', { name: 'Dog' })).toBeChecked()
  await tap(page, 'Delete pet')
  await answer(page)
  await expect(screen.getByRole('article').first()).toBeVisible()
  await expect(card).toHaveCount(0)
  // The second post is the deletion: the two keys and the flag, with no other field filled.
  expect(posts[1]).toEqual({ MemberID, PetNO: expect.any(String), UpdateFlag: 'D' })
})

test('a pet whose first save got no answer is not added twice', async ({ page }) => {
  await logInAs(page, accounts.pets.owner, { locale: 'en-US' })
  const screen = front(page)
  const name = screen.getByRole('textbox', { name: 'Pet name' })
  const card = (text: string) => screen.getByRole('article').filter({ hasText: text })
  const [{ MemberID }] = await ask(page, 'App_V2AllMember', { start: 0, length: 1 })
  await open(page, 'pet_info_list', { MemberID })

  // Ends with the question of the second save still open, so that each caller answers it in its
  // own way.
  async function saveWithoutAnswer(text: string) {
    await answer(page, 'Add pet')
    await name.fill(text)
    await loseAnswer(page, 'APP_MemberPetModify')
    await answer(page, 'Save')
    await answer(page)
    await expect(toast(page, 'Network error')).toBeVisible()
    await answer(page, 'Save')
  }

  await saveWithoutAnswer('Biscuit')
  await answer(page)
  await expect(card('Biscuit')).toHaveCount(1)

  // A corrected one would be a second pet, so the user is warned, and finds the first in the list.
  await saveWithoutAnswer('Coco')
  await answer(page, 'Cancel')
  await name.fill('Cocoa')
  await answer(page, 'Save')
  await answer(page)
  await expect(page.getByText('This differs from what you submitted before')).toBeVisible()
  await answer(page, 'Cancel')
  await pressBack(page)
  // The filter also matches a part of a text, so a card with "Cocoa" would be counted too. One
  // card therefore proves that the corrected name was not added.
  await expect(card('Coco')).toHaveCount(1)
})

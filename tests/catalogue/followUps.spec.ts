/*
 * Covers follow-up templates, which hold a list of stages with a day and two messages each. One
 * test starts at a service, creates a template from the picker and checks both the exact request
 * and the name that comes back to the service. The other opens a stored template whose first load
 * is lost, tries again and saves without editing. It compares the record before and after, so a
 * dropped or altered stage would show.
 */
import { accounts } from '@/demo-backend/accounts'
import { answer, ask, askRecord, expect, front, logInAs, loseRequest, open, postsOf, tap, test } from '../support'
import { windows } from '../support'
import { field, pick, save } from './steps'

test.beforeEach(({ page }) => logInAs(page, accounts.salon.owner))

test('a template is added from the picker with its stages as typed, and chosen for a service', async ({ page }) => {
  const posts = postsOf(page, 'APP_V2TrackModify')
  const [{ ProjectID }] = await ask(page, 'APP_V2MService', { Tag: 0 })
  await open(page, 'data_setting_goods_service_detail', { UpdateFlag: 'U', ProjectID })
  const chosen = front(page).locator('[name=售后模板]')
  await chosen.click()
  await answer(page, 'Add follow-up template')
  await field(page, 'Template name').fill('After colour')
  await expect(front(page).getByRole('button', { name: 'Delete' })).toHaveCount(0)

  // Each round adds an empty stage, tries to save and must be refused before the stage is filled.
  // The days are out of order and 7 comes twice, so any sorting or merging of stages would be
  // noticed.
  for (const [index, day] of ['7', '7', '3'].entries()) {
    await front(page).getByRole('button', { name: 'Add follow-up stage' }).click()
    await tap(page, 'Save')
    await expect(front(page).getByText('Enter the number of days after the sale')).toBeVisible()
    await field(page, 'Follow-up day').nth(index).fill(day)
    await field(page, 'Member follow-up message').nth(index).fill(`Member ${index}`)
    await field(page, 'Guest follow-up message').nth(index).fill(`Guest ${index}`)
  }
  // Removes the second stage, the repeated 7. Days 7 and 3 remain, with the texts numbered 0 and
  // 2, which proves that a stage loses its day and both messages together.
  await front(page).getByRole('button', { name: 'Delete' }).nth(1).click()
  await answer(page)
  await save(page)

  await pick(page, 'After colour')
  await expect(chosen).toHaveValue('After colour')
  // Exactly one request went out, so none of the refused saves reached the backend.
  expect(posts).toEqual([
    {
      UpdateFlag: 'I',
      SubmitNO: expect.any(String),
      TrackTemplateDesc: 'After colour',
      Day: [7, 3],
      Content: ['Member 0', 'Member 2'],
      NonMemberContent: ['Guest 0', 'Guest 2'],
    },
  ])
})

test('a template keeps its stages through a failed load and a plain save', async ({ page }) => {
  const { TrackTemplateID, TrackTemplateDesc } = (await ask(page, 'APP_V2Track', { Type: 2 })).at(-1)
  const before = await askRecord(page, 'APP_V2MTrack', { TrackTemplateID })
  await open(page, 'data_setting_goods_track_list', { Type: 2 })
  // Set up only after the list is open, so that the request lost is the one the editor loads with.
  await loseRequest(page, 'APP_V2MTrack')
  await front(page).getByText(TrackTemplateDesc).click()
  await expect(front(page).getByRole('button', { name: 'Try again' })).toBeVisible()
  // A form that failed to load must not be savable, as it would write a template without its
  // stages.
  await expect(front(page).getByRole('button', { name: 'Save' })).toHaveCount(0)

  await front(page).getByRole('button', { name: 'Try again' }).click()
  await expect(field(page, 'Follow-up day')).toHaveCount(3)
  await save(page)
  // The record is read back only once the editor has closed, which happens after the save went
  // through.
  await expect.poll(() => windows(page)).not.toContain('data_setting_goods_track_detail')
  expect(await askRecord(page, 'APP_V2MTrack', { TrackTemplateID })).toEqual(before)
})

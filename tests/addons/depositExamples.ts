/*
 * Lists the states in which the deposit pages can be shown, each made of the parameters a page is
 * opened with and the action that brings it there. Members and orders are asked through the page
 * when an example runs, so no IDs stand here, and larger actions are built from smaller ones.
 */
import type { FrameLocator } from '@playwright/test'
import { ask, currentSession, front, type Examples, type Page } from '../support'

async function depositor(page: Page) {
  const { storeID: StoreID } = await currentSession(page)
  return (await ask(page, 'APP_DepositMemberSummaryStd', { StoreID, Tag: 0 }))[0]
}

async function deposit(page: Page) {
  const member = await depositor(page)
  const { storeID: StoreID } = await currentSession(page)
  const [order] = await ask(page, 'APP_DepositMemberOrderStd', { StoreID, MemberID: member.MemberID })
  // The order is spread last, so its value wins where both records have a field of the same name.
  return { ...member, ...order }
}

/**
 * The button is looked up on the page and not in the screen, under its English or its Chinese
 * label.
 */
const openMenu = (_screen: unknown, page: Page) => page.getByRole('button', { name: /^(More|更多)$/ }).click()

const fromMenu = (index: number) => async (screen: unknown, page: Page) => {
  await openMenu(screen, page)
  await page.getByRole('menuitem').nth(index).click()
  await front(page).getByRole('dialog').waitFor()
}

async function chooseItems(screen: FrameLocator) {
  await screen.locator('.tools .van-button').click()
  // Ticks the first and the third, so that an unticked row lies between them.
  for (const index of [0, 2]) await screen.getByRole('checkbox').nth(index).click()
}

export const depositExamples: Examples = {
  deposit_goods_index: [{}, { name: 'editor', act: fromMenu(0) }, { name: 'import', act: fromMenu(1) }],
  deposit_list_add_index: [
    {},
    { name: 'selector', act: chooseItems },
    {
      name: 'chosen',
      async act(screen) {
        await chooseItems(screen)
        await screen.getByRole('dialog').locator('.van-button--primary').click()
      },
    },
  ],
  deposit_list_index: [
    {},
    { name: 'menu', act: openMenu },
    { name: 'filter', act: (screen) => screen.locator('.van-dropdown-menu__item').click() },
  ],
  deposit_list_detail_index: [
    { params: depositor },
    { name: 'collect', params: depositor, act: (screen) => screen.locator('.collect').first().click() },
  ],
  deposit_list_log_index: [{ params: deposit }, { name: 'empty' }],
  deposit_report_index: {},
  deposit_report_detail_index: { params: deposit },
}

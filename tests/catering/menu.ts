import type { FrameLocator } from '@playwright/test'

/** The tile of a dish in the menu. Its name goes on with the price. */
export const tile = (screen: FrameLocator, dish: string) =>
  screen.getByRole('main').getByRole('button', { name: new RegExp(`^${dish} \\W*\\d`) })

/** Taps buttons of the popup with this title, by the start of their names. */
export async function tapIn(screen: FrameLocator, popup: string, ...names: string[]) {
  const dialog = screen.getByRole('dialog', { name: popup, exact: true })
  for (const name of names) await dialog.getByRole('button', { name: new RegExp(`^${name}`) }).click()
}

/** The part of the toolbar that shows the count and the amount, and opens the cart. */
export const cartButton = (screen: FrameLocator) => screen.locator('.toolbar').getByRole('button').first()
export const mainButton = (screen: FrameLocator) => screen.locator('.toolbar').getByRole('button').last()

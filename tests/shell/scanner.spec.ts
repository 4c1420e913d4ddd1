import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, openTestWindow, shown, signIn, test, type Page } from '../support'

const GALLERY = 'scanner'
const CONTROLS = 'custom_scanner_overlay_index'

const button = (page: Page, name: string) => shown(page, GALLERY).getByRole('button', { name, exact: true })
const events = (page: Page) => shown(page, GALLERY).getByTestId('scanner-events').getByRole('listitem')
const scan = (page: Page, code: string) =>
  page.evaluate((code) => (window as never as { shellTest: ShellTest }).shellTest.scan(code), code)
const frames = (page: Page) =>
  page.evaluate(() =>
    (window as never as { shellTest: ShellTest }).shellTest
      .windows()
      .at(-1)!
      .frames.map(({ name }) => name),
  )

/** A camera that sees nothing but grey: the tests give the codes. */
function pretendCamera() {
  const canvas = document.createElement('canvas')
  const context = canvas.getContext('2d')!
  context.fillStyle = '#777'
  setInterval(() => context.fillRect(0, 0, canvas.width, canvas.height), 100)
  navigator.mediaDevices.getUserMedia = async () => canvas.captureStream()
}

test.beforeEach(async ({ page }) => {
  await openTestWindow(page, 'host')
  await page.evaluate(pretendCamera)
  await inPage(page, 'host', (shell) =>
    shell.windows.openWithBar({
      name: 'scanner',
      title: 'scanner',
      url: 'control_gallery',
      pageParam: { only: 'scanner' },
    }),
  )
})

test('the full-screen scanner passes on code after code until it is closed', async ({ page }) => {
  const controls = shown(page, CONTROLS)
  await button(page, 'Full screen').click()
  await expect(controls.getByRole('heading', { name: 'Scan' })).toBeVisible()
  await expect(button(page, 'Full screen')).toHaveCount(0) // hidden, as the page's own bar is
  await scan(page, '6901')
  await scan(page, '6901')
  await expect(controls.getByText('Item 6901 ×1 | 3 items')).toBeVisible()
  await expect(events(page)).toHaveText(['visible true', '6901', '6901'])
  expect(await frames(page)).toEqual(['custom_scanner_host_index', CONTROLS])

  await controls.getByRole('button', { name: 'Light' }).click()
  await expect(controls.getByRole('button', { name: 'Light' })).toHaveAttribute('aria-pressed', 'true')
  await controls.getByRole('button', { name: 'Back' }).click()
  await expect(button(page, 'Full screen')).toBeVisible()
  await button(page, 'Full screen').click()
  await expect(controls.getByRole('button', { name: 'Light' })).toHaveAttribute('aria-pressed', 'false')
  await scan(page, '6902')
  await expect(events(page)).toHaveText(['visible true', '6901', '6901', 'visible false', 'visible true', '6902'])
  await controls.getByRole('button', { name: 'Back' }).click()
  await expect.poll(() => frames(page)).toEqual([])
})

test('with the camera refused, the scanner offers other ways and nothing to aim with', async ({ page }) => {
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('Refused', 'NotAllowedError'))
    navigator.permissions.query = async () => ({ state: 'denied' }) as PermissionStatus
  })
  await button(page, 'Full screen').click()
  await expect(page.getByText('The camera is not available')).toBeVisible()
  await expect(shown(page, CONTROLS).getByRole('button')).toHaveCount(1) // only Back

  await page.getByRole('button', { name: 'Type the code' }).click()
  await page.getByRole('textbox').fill('6901')
  await page.keyboard.press('Enter')
  await expect(events(page)).toHaveText(['visible true', '6901'])
})

test('a box that reopens over the code it has read waits for the next one', async ({ page }) => {
  await page.clock.install()
  await button(page, 'In a box').click()
  await expect(button(page, 'Close')).toBeVisible()
  await scan(page, 'A')
  await expect(shown(page, GALLERY).getByRole('status').getByText('A')).toBeVisible()
  await button(page, 'Interrupt').click()
  await expect(button(page, 'Close')).toHaveCount(0)

  await button(page, 'In a box').click()
  await expect(button(page, 'Close')).toBeVisible()
  await scan(page, 'A')
  await scan(page, 'B')
  await page.clock.runFor(2000)
  await scan(page, 'A')
  await button(page, 'Close').click()
  await scan(page, 'C')
  await expect(events(page)).toHaveText(['visible true', 'A', 'visible true', 'B', 'A', 'visible false', 'close'])
})

test('a scanned code fills its field and is looked up', async ({ page }) => {
  const field = (label: string) => shown(page, GALLERY).locator('.van-field', { hasText: label })
  await field('Goods code').getByRole('button', { name: 'Scan' }).click()
  await scan(page, 'SKU-42')
  await expect(field('Goods code').getByRole('textbox')).toHaveValue('SKU-42')
  await expect(events(page)).toHaveText(['scan SKU-42'])

  await signIn(page, GALLERY)
  await field('Barcode').getByRole('button', { name: 'Scan' }).click()
  await scan(page, '6901234567000')
  await expect(field('Barcode').getByRole('textbox')).toHaveValue('6901234567000')
  await expect(events(page)).toHaveText(['scan SKU-42', 'query 茉莉花茶'])
  await expect(field('Disabled').getByRole('button', { name: 'Scan' })).toBeDisabled()
})

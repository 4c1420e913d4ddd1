/*
 * Tests the picture lists, the viewer and the drawing of a page part inside the shell. Before each
 * test a host window opens the gallery in a window of its own. Adding a picture goes through a
 * dialog, whose button decides where the picture comes from, and the test answers that dialog
 * through the shell's test controls. The gallery writes its save and remove events into a list,
 * which is compared next to the pictures shown.
 */
import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, openTestWindow, shown, signIn, test, type Page } from '../support'

const GALLERY = 'pictures'

const DOT =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGP4z8DwHwAFAAH/iZk9HQAAAABJRU5ErkJggg=='

const row = (page: Page, label: string) => shown(page, GALLERY).locator('.van-field', { hasText: label })
const pictures = (page: Page, label: string) => row(page, label).getByRole('button', { name: 'Preview image' })
const events = (page: Page) => shown(page, GALLERY).getByTestId('picture-events').getByRole('listitem')

/** Answers the dialog that comes next. */
async function answer(page: Page, button: number) {
  // The handle keeps hold of the controls in the top page, while the dialog may appear only some
  // time after the click. Polling for it first keeps the answer from being sent too early.
  const shellTest = await page.evaluateHandle(() => (window as never as { shellTest: ShellTest }).shellTest)
  await expect.poll(() => shellTest.evaluate((controls) => !!controls.dialog())).toBe(true)
  await shellTest.evaluate((controls, button) => controls.answer(button), button)
}

async function add(page: Page, label: string, way: number) {
  await row(page, label).getByRole('button', { name: 'Add image' }).click()
  await answer(page, way)
}

test.beforeEach(async ({ page }) => {
  await openTestWindow(page, 'host')
  await inPage(page, 'host', (shell) =>
    shell.windows.openWithBar({
      name: 'pictures',
      title: 'pictures',
      url: 'control_gallery',
      pageParam: { only: 'pictures' },
    }),
  )
})

test('a picture joins the list that asked for it', async ({ page }) => {
  await signIn(page, GALLERY)
  // This search is left without a choice. The picture chosen later must go to After, and the five
  // pictures of Before must stay as they are.
  await add(page, 'Before', 1)
  await expect(shown(page, 'Smart album').getByText('Enter keyword to search images')).toBeVisible()
  await page.keyboard.press('Escape')

  await add(page, 'After', 1)
  const search = shown(page, 'Smart album')
  await expect(search.getByRole('searchbox')).toHaveValue('shampoo')
  await search.getByRole('button', { name: 'shampoo 2' }).click()
  // The chosen picture raises a dialog too, and joins the list once that is answered.
  await answer(page, 2)
  await expect(pictures(page, 'After')).toHaveCount(1)
  await expect(events(page)).toHaveText([/^save .*svg$/])

  // Nobody is waiting for this event, so it must add nothing: the count may rise from 1 to 2 only
  // through the picture added next.
  await inPage(page, GALLERY, (shell) => shell.events.send('image_search_select', { url: 'stray.png' }))
  // The picture has to be set before the dialog is answered, since that answer fetches it.
  await page.evaluate((dot) => (window as never as { shellTest: ShellTest }).shellTest.setNextPicture(dot), DOT)
  await add(page, 'After', 2)
  await expect(pictures(page, 'After')).toHaveCount(2)
  // A width of 1 proves that the image was really loaded, as a broken one reports 0.
  await expect
    .poll(() =>
      pictures(page, 'After')
        .last()
        .locator('img')
        .evaluate((image: HTMLImageElement) => image.naturalWidth),
    )
    .toBe(1)
  await expect(pictures(page, 'Before')).toHaveCount(5)

  // The button counts from one but the event from zero, so Delete 1 is reported as index 0.
  await row(page, 'After').getByRole('button', { name: 'Delete 1' }).click()
  await expect(pictures(page, 'After')).toHaveCount(1)
  await expect(events(page)).toHaveText([/^save .*svg$/, /^save .*jpg$/, /^remove .*svg 0$/])
})

test('a list takes no more than its most, and one to look at takes none', async ({ page }) => {
  const addTile = row(page, 'At most one').getByRole('button', { name: 'Add image' })
  await expect(pictures(page, 'At most one')).toHaveCount(1)
  // A full list loses its add tile, and gets it back as soon as a picture is deleted.
  await expect(addTile).toHaveCount(0)
  await row(page, 'At most one').getByRole('button', { name: 'Delete 1' }).click()
  await expect(addTile).toBeVisible()
  // This button of the dialog brings no picture, so the list stays empty.
  await add(page, 'At most one', 4)
  await expect(pictures(page, 'At most one')).toHaveCount(0)

  await expect(pictures(page, 'To look at')).toHaveCount(5)
  await expect(row(page, 'To look at').getByRole('button', { name: /Add|Delete/ })).toHaveCount(0)
})

test('the viewer opens at the tapped picture and closes alone', async ({ page }) => {
  const viewer = shown(page, 'cutsom_imagePreview_index')
  // Index 2 is the third picture, hence 3 / 5. Using it twice shows that the viewer can be opened
  // again after being closed by key.
  const open = async () => {
    await pictures(page, 'Before').nth(2).click()
    await expect(viewer.getByText('3 / 5')).toBeVisible()
  }
  await open()
  await page.keyboard.press('ArrowRight')
  await expect(viewer.getByText('4 / 5')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.locator('iframe[title=cutsom_imagePreview_index]')).toHaveCount(0)

  await open()
  await viewer.getByRole('button', { name: 'Close' }).click()
  await expect(page.locator('iframe[title=cutsom_imagePreview_index]')).toHaveCount(0)
  // The gallery behind the viewer is still there with its pictures.
  await expect(pictures(page, 'Before')).toHaveCount(5)
})

test('a part of the page is drawn as it looks, twice as sharp', async ({ page }) => {
  const gallery = shown(page, GALLERY)
  await gallery.getByRole('button', { name: 'Draw' }).click()
  // The image is decoded before it is copied to a canvas, where single pixels can be read as red,
  // green, blue and alpha.
  const drawn = await gallery.getByRole('img', { name: 'Drawing' }).evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight)
    const context = canvas.getContext('2d')!
    context.drawImage(image, 0, 0)
    const colour = (x: number, y: number) => [...context.getImageData(x, y, 1, 1).data].join()
    return { width: canvas.width, height: canvas.height, corner: colour(0, 0), picture: colour(480, 170) }
  })
  // At double size the 560 by 200 pixels stand for 280 by 100 on the page, and the point 480, 170
  // for 240, 85. The last 255 of the corner means that the background is opaque white, not
  // transparent.
  expect(drawn).toEqual({ width: 560, height: 200, corner: '255,255,255,255', picture: '137,69,195,255' })
})

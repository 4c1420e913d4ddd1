import type { Shell } from '@/shell/types'
import { drawCode } from '../support/barcodes'
import { expect, inPage, openTestWindow, scanWithGun, shown, tapTwice, test, type Page, pull } from '../support'

const PAGE = 'till'
const ask = <Result, Given = undefined>(page: Page, act: (shell: Shell, given: Given) => Result, given?: Given) =>
  inPage(page, PAGE, act, given)

test.beforeEach(({ page }) => openTestWindow(page, PAGE))

const dialogs: Array<{
  name: string
  open: (shell: Shell) => Promise<unknown>
  tap: string
  keys: string[]
  answer: unknown
}> = [
  {
    name: 'an alert',
    open: (shell) => shell.ui.alert({ title: 'Notice', msg: 'Saved' }),
    tap: 'OK',
    keys: ['Tab', 'Enter'],
    answer: undefined,
  },
  {
    name: 'a question',
    open: (shell) => shell.ui.confirm({ msg: 'Void this order?', buttons: ['Cancel', 'Confirm'] }),
    tap: 'Confirm',
    keys: ['Escape', 'Shift+Tab', 'Enter'],
    answer: { button: 2 },
  },
  {
    name: 'a question with three answers',
    open: (shell) => shell.ui.confirm({ msg: 'Pay how?', buttons: ['Cash', 'Card', 'Later'] }),
    tap: 'Cash',
    keys: ['Tab', 'Tab', 'Tab', 'Tab', 'Enter'],
    answer: { button: 1 },
  },
  {
    name: 'a text to type',
    open: (shell) => shell.ui.prompt({ title: 'Price', text: '12.50', type: 'number', buttons: ['Confirm', 'Cancel'] }),
    tap: 'Confirm',
    keys: ['Enter'],
    answer: { button: 1, text: '12.50' },
  },
  {
    name: 'a list of actions',
    open: (shell) =>
      shell.ui.actionSheet({ title: 'Picture', cancel: 'Cancel', buttons: ['Smart album', 'Camera', 'Library'] }),
    tap: 'Cancel',
    keys: ['Escape'],
    answer: { button: 4 },
  },
]

test('every kind of dialog is answered by tap and by keyboard', async ({ page }) => {
  for (const { name, open, tap, keys, answer } of dialogs) {
    await test.step(name, async () => {
      const tapped = ask(page, open)
      await page.getByRole('button', { name: tap, exact: true }).tap()
      expect(await tapped).toEqual(answer)

      const typed = ask(page, open)
      await expect(page.getByRole('button', { name: tap, exact: true })).toBeVisible()
      for (const key of keys) await page.keyboard.press(key)
      expect(await typed).toEqual(answer)
      expect(await ask(page, () => document.hasFocus())).toBe(true)
    })
  }
})

test('dialogs lie on one another, keep the keys, and outlive their page', async ({ page }) => {
  const first = ask(page, (shell) => shell.ui.prompt({ title: 'First', buttons: ['Yes', 'No'] }))
  await expect(page.getByRole('alertdialog', { name: 'First' })).toBeVisible()
  await page.keyboard.type('4')
  const second = ask(page, (shell) => shell.ui.confirm({ title: 'Second', buttons: ['Close'] }))
  await expect(page.getByRole('alertdialog', { name: 'Second' })).toBeVisible()
  await ask(page, () => document.querySelector('input')!.focus())
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  expect(await second).toEqual({ button: 1 })
  await page.keyboard.type('2')
  await page.keyboard.press('Enter')
  expect(await first).toEqual({ button: 1, text: '42' })

  await ask(page, (shell) => {
    void shell.ui.alert({ msg: 'Already sold' })
    shell.windows.close()
  })
  await expect(page.locator(`iframe[title=${PAGE}]`)).toHaveCount(0)
  await page.getByRole('button', { name: 'OK' }).tap()
  await expect(page.getByText('Already sold')).toHaveCount(0)
})

for (const locale of ['en-US', 'ar-SA']) {
  test.describe(`in ${locale}`, () => {
    test.use({ locale })

    test('the second half of a double tap answers no question that it opens, and reaches no page', async ({ page }) => {
      await page.addStyleTag({ content: '.card { animation: none !important }' }) // a question takes taps at once
      const confirm = page.getByRole('button', { name: 'Confirm' })
      const openQuestion = () =>
        ask(page, (shell) => shell.ui.confirm({ msg: 'Void this order?', buttons: ['Cancel', 'Confirm'] }))

      const answered = openQuestion()
      const { x, y } = (await confirm.boundingBox())!
      expect(await tapTwice(confirm)).toBe('DIV')
      await answered

      // A button of the page, in the place where the question will have its own.
      await ask(
        page,
        (shell, place) => {
          const button = document.body.appendChild(document.createElement('button'))
          const { left, top } = frameElement!.getBoundingClientRect()
          button.style.cssText = `position: fixed; left: ${place.x - left}px; top: ${place.y - top}px; width: 99px; height: 48px`
          button.textContent = 'Void order'
          button.onclick = () => void shell.ui.confirm({ msg: 'Void this order?', buttons: ['Cancel', 'Confirm'] })
        },
        { x, y },
      )
      expect(await tapTwice(shown(page, PAGE).getByRole('button', { name: 'Void order' }))).toBe('DIV')
      await confirm.tap()
      await expect(confirm).toHaveCount(0)
    })
  })
}

test('a question that comes in the middle of a code leaves all of it to the field', async ({ page }) => {
  await ask(page, (shell) => {
    const field = document.body.appendChild(document.createElement('input'))
    field.oninput = () => {
      if (field.value.length === 6) void shell.ui.confirm({ msg: 'Try again?', buttons: ['No', 'Yes'] })
    }
  })
  const field = shown(page, PAGE).locator('input').last()
  await field.click()
  await scanWithGun(page, '4006381330001', '')
  await expect(page.getByText('Try again?')).toBeVisible()
  await expect(field).toHaveValue('4006381330001')
})

test('a notice is plain text, replaces the last one and outlives its page', async ({ page }) => {
  await ask(page, (shell) => {
    shell.ui.toast({ msg: 'Saving', duration: 5000, place: 'bottom' })
    shell.ui.toast({ msg: '<b>Saved</b>', duration: 1500, place: 'bottom' })
    shell.windows.close()
  })
  await expect(page.locator(`iframe[title=${PAGE}]`)).toHaveCount(0)
  await expect(page.getByText('<b>Saved</b>')).toBeVisible()
  await expect(page.getByText('Saving')).toHaveCount(0)
  await expect(page.getByText('<b>Saved</b>')).toHaveCount(0)
})

test('the pop-up menu reports a tap on an entry and nothing else', async ({ page }) => {
  const open = () =>
    ask(page, (shell) => {
      const place = { x: shell.page.windowWidth - 30, y: 35, width: 100, height: 82 }
      shell.modules
        .get('MNPopups')!
        .open({ titles: ['Edit', 'Delete'], ...place }, (report) => Object.assign(window, { report }))
    })
  const report = () => ask(page, () => (window as { report?: unknown }).report)

  await open()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('menu')).toHaveCount(0)
  await open()
  await page.touchscreen.tap(60, 400)
  await expect(page.getByRole('menu')).toHaveCount(0)
  expect(await report()).toBeUndefined()

  await open()
  await page.getByRole('menuitem', { name: 'Delete' }).tap()
  await expect.poll(report).toEqual({ eventType: 'click', index: 1 })
  await open()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect.poll(report).toEqual({ eventType: 'click', index: 0 })
})

const PICTURE = {
  source: 'album',
  media: 'pic',
  destinationType: 'base64',
  quality: 80,
  keepInAlbum: false,
  maxWidth: 100,
  maxHeight: 1000,
} as const

test('a picture is chosen from a file and scaled', async ({ page }) => {
  const file = { name: 'label.png', mimeType: 'image/png', buffer: await drawCode('96385074', 'EAN8') }
  const take = async (chosen: typeof file) => {
    const chooser = page.waitForEvent('filechooser')
    const picture = ask(page, (shell, options) => shell.media.takePicture(options), PICTURE)
    await (await chooser).setFiles(chosen)
    return picture
  }

  // Not every browser tells that the user has cancelled. The next choice ends it.
  const cancelling = page.waitForEvent('filechooser')
  const cancelled = ask(page, (shell, options) => shell.media.takePicture(options), PICTURE)
  await cancelling
  const address = (await take(file))!.base64Data
  expect(await cancelled).toBeUndefined()
  expect(address).toMatch(/^data:image\/jpeg;base64,/)
  const size = await ask(
    page,
    async (_shell, src) => {
      const image = Object.assign(new Image(), { src })
      await image.decode()
      return [image.width, image.height]
    },
    address,
  )
  expect(size[0]).toBe(100)
  expect(size[1]).toBeGreaterThan(20)

  expect(await take({ ...file, buffer: Buffer.from('no picture') })).toBeUndefined()
  await expect(page.getByText('This picture cannot be read')).toBeVisible()
})

test('a picture that is asked for long after the last tap waits for another one', async ({ page }) => {
  await page.evaluate(() => Object.defineProperty(navigator, 'userActivation', { value: { isActive: false } }))
  const take = () => ask(page, (shell, options) => shell.media.takePicture(options), PICTURE)
  const declined = take()
  await page.getByRole('button', { name: 'Cancel' }).tap()
  expect(await declined).toBeUndefined()

  const picture = take()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'OK' }).tap()
  await (await chooser).setFiles({ name: 'a.png', mimeType: 'image/png', buffer: await drawCode('1', 'Code128') })
  expect((await picture)!.data).not.toBe('')
})

const codes = [
  ['EAN13', '6901234567892'],
  ['EAN8', '96385074'],
  ['UPCA', '036000291452'],
  ['UPCE', '01234565'],
  ['Code128', 'SKU-42/a'],
  ['Code39', 'SKU-42'],
  ['QRCode', 'https://example.com/pay?id=7'],
] as const

/** Opens the full-screen scanner and waits for what it reports. */
const scanOnce = (page: Page) =>
  ask(page, (shell) => new Promise((resolve) => shell.modules.get('FNScanner')!.openScanner({}, resolve)))

/** What a scanner has reported to the page. */
const foundCodes = (page: Page) => () => ask(page, () => (window as { found?: string[] }).found)

test('every kind of code is read from a picture', async ({ page }) => {
  for (const [format, code] of codes) {
    const report = scanOnce(page)
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'From a picture' }).tap()
    const buffer = await drawCode(code, format)
    await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer })
    expect(await report).toEqual({ eventType: 'success', content: code })
  }
})

test('without a camera a code is typed in', async ({ page }) => {
  const typeIn = async (code: string) => {
    await page.getByRole('button', { name: 'Type the code' }).tap()
    await page.getByRole('textbox', { name: 'Type the code' }).fill(code)
    await page.keyboard.press('Enter')
  }
  const cancelled = scanOnce(page)
  await page.getByRole('button', { name: 'Close' }).tap()
  expect(await cancelled).toEqual({ eventType: 'cancel' })

  const report = scanOnce(page)
  await typeIn(' 42 ')
  expect(await report).toEqual({ eventType: 'success', content: '42' })

  await ask(page, (shell) => {
    const found: unknown[] = []
    Object.assign(window, { found })
    const rect = { x: 0, y: 0, w: shell.page.windowWidth, h: 260 }
    shell.modules.get('hwScanner')!.customizedScannerNew!({ rect }, ({ result }) => result && found.push(result))
  })
  await typeIn('7')
  await typeIn('8')
  await expect.poll(foundCodes(page)).toEqual(['7', '8'])
  await ask(page, (shell) => shell.windows.close())
  await expect(page.getByRole('button', { name: 'Type the code' })).toHaveCount(0)
})

/** What the camera sees, drawn on a canvas in the shell's document. */
interface FakeCamera {
  hold(address?: string): Promise<void>
  isOn(): boolean
}

function createCamera() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 })
  const context = canvas.getContext('2d')!
  context.fillStyle = '#ddd'
  let held: HTMLImageElement | undefined
  setInterval(() => {
    context.fillRect(0, 0, canvas.width, canvas.height)
    if (held) context.drawImage(held, 450, 300)
  }, 50)

  const streams: MediaStream[] = []
  navigator.mediaDevices.getUserMedia = async () => {
    streams.push(canvas.captureStream())
    return streams.at(-1)!
  }
  const camera: FakeCamera = {
    async hold(address) {
      const image = address ? Object.assign(new Image(), { src: address }) : undefined
      await image?.decode()
      held = image
    },
    isOn: () => streams.some(({ active }) => active),
  }
  Object.assign(window, { camera })
}

test('the camera reports code after code until its page closes', async ({ page }) => {
  await page.evaluate(createCamera)
  const isOn = () => page.evaluate(() => (window as never as { camera: FakeCamera }).camera.isOn())
  const show = async (code: string) =>
    page.evaluate(
      (address) => (window as never as { camera: FakeCamera }).camera.hold(address),
      `data:image/png;base64,${(await drawCode(code, 'EAN13')).toString('base64')}`,
    )

  await ask(page, (shell) => {
    const found: unknown[] = []
    Object.assign(window, { found })
    const rect = { x: 0, y: 0, w: shell.page.windowWidth, h: 260 }
    shell.modules.get('hwScanner')!.customizedScannerNew!({ rect }, ({ result }) => {
      found.push(result)
      void (window.parent as never as { camera: FakeCamera }).camera.hold()
    })
  })
  const codes = ['6901234567892', '4006381333931']
  for (const code of codes) {
    await show(code)
    await expect.poll(foundCodes(page), { timeout: 20_000 }).toContain(code)
  }
  expect(await foundCodes(page)()).toEqual(codes)
  expect(await isOn()).toBe(true)
  await ask(page, (shell) => shell.windows.close())
  expect(await isOn()).toBe(false)
})

test('a pull from the top of the page, and the key, refresh it until it is done', async ({ page }) => {
  await ask(page, (shell) => {
    shell.refresh.done()
    const list = document.createElement('div')
    list.style.cssText = 'height: 200px; overflow: auto'
    list.innerHTML = '<div style="height: 900px">A list that scrolls by itself</div>'
    document.querySelector('main')!.append(list)
    list.scrollTop = 50
    const state = { pulls: 0, list }
    Object.assign(window, { state })
    shell.refresh.enable(() => state.pulls++, { background: '#8945c3' })
  })
  const pulls = () => ask(page, () => (window as never as { state: { pulls: number } }).state.pulls)
  const header = shown(page, PAGE).locator('.header')

  await pull(page, 100, 60)
  expect(await pulls()).toBe(0)
  await pull(page, 100, 300)
  expect(await pulls()).toBe(1)
  await expect(header).toHaveClass(/busy/)
  await ask(page, (shell) => shell.refresh.done())
  await expect(header).not.toHaveClass(/busy/)

  const list = await shown(page, PAGE).getByText('A list that scrolls').boundingBox()
  await pull(page, list!.y + 80, 300)
  await ask(page, () => window.scrollTo(0, 60))
  await pull(page, 100, 300)
  expect(await pulls()).toBe(1)

  await page.keyboard.press('F5')
  expect(await pulls()).toBe(2)
})

test('a file that a page has written is saved, and what a browser lacks says so', async ({ page }) => {
  const download = page.waitForEvent('download')
  const answers = await ask(page, async (shell) => {
    const written = await new Promise<{ path?: string }>((resolve) =>
      shell.modules
        .get('trans')!
        .saveBase64({ data: btoa('picture'), folder: shell.files.cacheFolder, fileName: 'table-7.png' }, resolve),
    )
    return [await shell.files.saveToAlbum(written.path!), await shell.files.saveToAlbum('missing.png')]
  })
  expect(answers).toMatchObject([{ status: true }, { status: false }])
  expect((await download).suggestedFilename()).toBe('table-7.png')

  expect(await ask(page, (shell) => ['zyGromoreAd', 'constructor'].map((name) => shell.modules.get(name)))).toEqual([
    undefined,
    undefined,
  ])
  await ask(page, (shell) => shell.files.install('update.apk'))
  await expect(page.getByText('Not available on this device')).toBeVisible()
})

test('the app closes without a question and opens again', async ({ page }) => {
  await ask(page, (shell) => shell.device.exit())
  await expect(page.locator('iframe:not([src="/reserve.html"])')).toHaveCount(0)
  await page.getByRole('button', { name: 'Open again' }).tap()
  await expect(page.locator('iframe[title=homeTabs2_index]')).toHaveCount(1)
  await expect(page.getByRole('button', { name: 'Open again' })).toHaveCount(0)
})

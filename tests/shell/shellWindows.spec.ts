/*
 * Drives the shell in a browser and checks how its windows, frames and tabs open, close, exchange
 * events and take touches and keys. `open` calls the shell from a page that is already there and
 * waits for the new page's heading, so a test can act on it at once. `inPage` runs code inside one
 * page, while `control` runs it in the outer document, where the list of windows is read. A test
 * starts from a newly loaded app, which is why the expected lists begin with `root`.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { ShellTest } from '@/shell/testControls'
import { expect, inPage, shown, tapTwice, test, type Page } from '../support'

/**
 * Serves as the page to run code in, as a `url` to load and as the title of an iframe.
 */
const HOME = 'homeTabs2_index'
const RETURN = { iconPath: 'widget://assets/images/toolbar/toolbar-return.png' }

/** Opens a test window from the home page, or from another one. */
async function open(
  page: Page,
  name: string,
  { from = HOME, ...options }: { from?: string; [option: string]: unknown } = {},
) {
  // The options come last and replace defaults whole: a test that passes `navigationBar` with
  // `rightButtons` loses the return button. `from` has been taken out before, so the shell does
  // not receive it.
  const complete = { name, title: name, url: 'test_window', navigationBar: { leftButtons: [RETURN] }, ...options }
  await inPage(page, from, (shell, given) => shell.windows.openWithBar(given), complete)
  // The test page shows the window's name as its heading, so this waits until its script has run.
  // A window that shows a notice instead of the test page cannot be opened through this helper.
  await expect(shown(page, name).getByRole('heading')).toHaveText(name)
}

/**
 * Functions cannot be passed to `page.evaluate` as arguments, so `act` travels as source text and
 * is rebuilt in the page. It must therefore not use variables of the test around it, only
 * `shellTest`, and its result has to be serialisable.
 */
const control = <Result>(page: Page, act: (shellTest: ShellTest) => Result) =>
  page.evaluate<Result, string>(
    (code) =>
      new Function('shellTest', `return (${code})(shellTest)`)(
        (window as unknown as { shellTest: ShellTest }).shellTest,
      ),
    String(act),
  )

/**
 * Tests that expect a window to start from `/reserve.html` wait here first. Otherwise the result
 * would depend on whether a reserve was ready in time.
 */
const untilReservesWait = (page: Page) => expect.poll(() => control(page, (shellTest) => shellTest.reserves())).toBe(2)

/**
 * The names run from the bottom to the front, so a window that is raised moves to the end of the
 * list.
 */
const openWindows = (page: Page) => control(page, (shellTest) => shellTest.windows().map(({ name }) => name))

/** One finger draws a line over the screen. */
async function swipe(page: Page, from: number, to: number) {
  // Playwright's own touchscreen can only tap. The moves of a finger go through the DevTools
  // protocol, which ties these tests to Chromium.
  const touch = await page.context().newCDPSession(page)
  // A window that was uncovered just now takes no touches.
  await expect(page.locator('.tap-guard')).toHaveCount(0)
  // The touches carry their own times, so that the swipe is a quick one on a busy machine too.
  let timestamp = Date.now() / 1000
  // Without `x` the list of touch points is empty, as the protocol demands for `touchEnd`.
  const draw = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) => {
    // Five events lie 0.02 seconds apart, so a whole swipe takes 0.08 seconds by its own clock,
    // however slowly the events are sent.
    timestamp += 0.02
    return touch.send('Input.dispatchTouchEvent', {
      type,
      timestamp,
      touchPoints: x === undefined ? [] : [{ x, y: 400 }],
    })
  }
  await draw('touchStart', from)
  // From 10 to 200 the finger passes 67 and 124 before it arrives at 200.
  for (const step of [0.3, 0.6, 1]) await draw('touchMove', from + (to - from) * step)
  await draw('touchEnd')
}

test.beforeEach(async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('.launch')).toHaveCount(0)
})

test('a window gets its parameters, sends an event back and closes at once', async ({ page }) => {
  // The test page adds a list item for each event named in `hears`, and the tests read what
  // arrived from there.
  const hears = ['picked', 'viewappear']
  await open(page, 'order', { pageParam: { label: 'Order 7', hears } })
  await expect(shown(page, 'order').getByTestId('label')).toHaveText('Order 7')
  await open(page, 'picker', { from: 'order' })

  // All four calls run in one go, without a pause for the shell. Both events must still get out
  // before the window goes, and the second `close` must not take `order` along.
  await inPage(page, 'picker', (shell) => {
    shell.events.send('picked', { day: new Date(0) })
    shell.events.send('picked')
    shell.windows.close()
    shell.windows.close()
  })

  // The items also prove the order: both events arrive as they were sent, and `viewappear` follows
  // when `order` is uncovered. The date has become ISO text on its way into the list.
  await expect(shown(page, 'order').getByTestId('heard').getByRole('listitem')).toHaveText([
    'picked {"day":"1970-01-01T00:00:00.000Z"}',
    'picked',
    'viewappear',
  ])
  expect(await openWindows(page)).toEqual(['root', 'order'])
})

test('a window closes from underneath, and the back key then leads past it', async ({ page }) => {
  await open(page, 'editor')
  await open(page, 'receipt', { from: 'editor' })
  // The call comes from the covered page itself, so `close` has to remove the window of its caller
  // and not the one in front.
  await inPage(page, 'editor', (shell) => shell.windows.close())
  expect(await openWindows(page)).toEqual(['root', 'receipt'])

  await shown(page, 'receipt').getByRole('heading').click()
  // One step back must close `receipt` and end at `root`. It would be lost if the history still
  // held a step for the closed `editor`.
  await page.goBack()
  expect(await openWindows(page)).toEqual(['root'])
  // With only `root` left, another step back must neither close it nor leave the app;
  // `openWindows` could not answer from another page.
  await page.goBack()
  expect(await openWindows(page)).toEqual(['root'])
})

test('the back key and the bar ask the pages that listen, and close the window of others', async ({ page }) => {
  // Listening to `keyback` and `navitembtn` makes the page responsible for its own closing, so
  // neither Escape nor the button may close it.
  await open(page, 'editor', { pageParam: { hears: ['keyback', 'navitembtn', 'swiperight'] } })
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Back' }).click()
  // The button is reported by its side and its index there. `swiperight` is heard too but must not
  // show up, as nobody has swiped.
  await expect(shown(page, 'editor').getByRole('listitem')).toHaveText(['keyback', 'navitembtn left 0'])

  await open(page, 'viewer')
  // The bar of `editor` is still in the document below, so there are two Back buttons and the last
  // one belongs to the front window.
  await page.getByRole('button', { name: 'Back' }).last().click()
  await expect.poll(() => openWindows(page)).toEqual(['root', 'editor'])
})

test('a tap on a button of the bar waits for the page', async ({ page }) => {
  // Does nothing until the route handler below puts in the function that lets the held request go
  // on.
  let load = () => {}
  const isAskedFor = new Promise<void>((resolve) =>
    page.route(/\/test_window-.*\.js$/, async (route) => {
      // The test goes on only after the current step of this handler, and the next line sets
      // `load` within that step. So `load()` cannot run too early.
      resolve()
      await new Promise<void>((go) => (load = go))
      await route.continue()
    }),
  )
  const navigationBar = { rightButtons: [{ text: 'Save' }] }
  // Not awaited here, because `open` waits for a heading that needs the script held above.
  // Awaiting it before `load()` would block the test for good.
  const isOpen = open(page, 'editor', { pageParam: { hears: ['navitembtn'] }, navigationBar })
  await isAskedFor
  // At this moment the page has no script and so no listener. The shell has to keep the tap and
  // hand it over later, exactly once, as the single list item shows.
  await page.getByRole('button', { name: 'Save' }).click()
  load()
  await isOpen
  await expect(shown(page, 'editor').getByRole('listitem')).toHaveText(['navitembtn right 0'])
})

test('a swipe from the edge closes the window, unless the page takes it over', async ({ page }) => {
  const hears = ['keyback', 'swiperight']
  // Three windows are stacked, each with its own answer to a swipe: `fixed` forbids closing by
  // swipe, `sale` takes the swipe over and `viewer` only listens.
  await open(page, 'fixed', { slidBackEnabled: false, pageParam: { hears } })
  await open(page, 'sale')
  // `interceptSwipeBack` makes the difference. `viewer` hears `keyback` as well, but without this
  // option an edge swipe closes it.
  await inPage(page, 'sale', (shell) =>
    shell.events.on('keyback', () => shell.events.send('asked'), { interceptSwipeBack: true }),
  )
  await open(page, 'viewer', { pageParam: { hears } })

  // This swipe begins in the middle of the screen, so it reaches the page as `swiperight` and
  // closes nothing.
  await swipe(page, 200, 380)
  await expect(shown(page, 'viewer').getByRole('listitem')).toHaveText('swiperight')
  // The finger moves 20 pixels here and 190 in the next swipe. After both, only `viewer` may be
  // gone.
  await swipe(page, 10, 30)
  await swipe(page, 10, 200)
  await expect.poll(() => openWindows(page)).toEqual(['root', 'fixed', 'sale'])
  await swipe(page, 10, 200)
  // The swipe and the back key both end at the `keyback` listener of `sale`, which closes nothing,
  // so the list stays the same.
  await control(page, (shellTest) => shellTest.back())
  expect(await openWindows(page)).toEqual(['root', 'fixed', 'sale'])
  await inPage(page, 'sale', (shell) => shell.windows.close())
  await swipe(page, 10, 200)
  // With `slidBackEnabled` off, even a swipe from the edge is passed to the page and the window
  // stays.
  await expect(shown(page, 'fixed').getByRole('listitem')).toHaveText('swiperight')
})

test('the second half of a double tap or a double Back does not reach what a closing page uncovers', async ({
  page,
}) => {
  await open(page, 'editor', { pageParam: { hears: ['tapped'] } })
  // Reports every click that reaches `editor`, so a tap that slips through leaves a list item
  // behind.
  await inPage(page, 'editor', (shell) => document.addEventListener('click', () => shell.events.send('tapped')))
  const openPicker = async (options: object = {}) => {
    await open(page, 'picker', { from: 'editor', ...options })
    await inPage(page, 'picker', (shell) => document.addEventListener('click', () => shell.windows.close()))
  }
  const tapped = shown(page, 'editor').getByRole('listitem')

  await openPicker()
  // The first click closes `picker`; the second lands at the same place, where `editor` now lies
  // open.
  await page.mouse.dblclick(200, 400)
  await openPicker()
  // `editor` does not listen to `keyback`, so a second Escape that got through would close it.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await openPicker()
  // The place is measured beforehand and clicked by coordinates, because the button vanishes with
  // `picker` after the first click.
  const back = (await page.getByRole('button', { name: 'Back' }).last().boundingBox())!
  await page.mouse.dblclick(back.x + 10, back.y + 10)
  expect(await openWindows(page)).toEqual(['root', 'editor'])
  await expect(tapped).toHaveCount(0)

  // A moment later the window is there for the user again.
  await shown(page, 'editor').getByRole('heading').click()
  // A single expected text demands exactly one item, so a click from the double taps above that
  // arrived late would fail here too.
  await expect(tapped).toHaveText('tapped')
  await page.keyboard.press('Escape')
  expect(await openWindows(page)).toEqual(['root'])
})

test('a double Back that closes a layer of a page leaves the page open', async ({ page }) => {
  await open(page, 'editor')
  await inPage(page, 'editor', (shell) => {
    // The listener removes itself when it is called, as a page does when Back closes one of its
    // layers. From then on nothing in the page holds the back key.
    const close = shell.events.on('keyback', () => close(), { alone: true })
  })
  await page.keyboard.press('Escape')
  // Lets a timer pass, so that the listener can be gone before the second key arrives. That key
  // would now close the window if the shell did not hold it back.
  await page.evaluate(() => new Promise((closed) => setTimeout(closed)))
  await page.keyboard.press('Escape')
  expect(await openWindows(page)).toEqual(['root', 'editor'])
  // The third Escape counts as a new one only after the guard has left the screen.
  await expect(page.locator('.tap-guard')).toHaveCount(0)
  await page.keyboard.press('Escape')
  expect(await openWindows(page)).toEqual(['root'])
})

test('a page that switches between its frames takes taps at once, unless the frame that was tapped has closed', async ({
  page,
}) => {
  await open(page, 'board')
  await inPage(page, 'board', (shell) => {
    const openFrame = (name: string) =>
      shell.frames.open({ name, url: 'test_window', rect: { x: 0, y: 100, w: 390, h: 600 }, background: '#fff' })
    openFrame('day')
    // A tap on `board` changes which frame is shown, but nothing closes: `day` is only hidden, so
    // the next tap may go through at once.
    document.addEventListener('click', () => {
      shell.frames.hide('day')
      openFrame('week')
    })
  })
  await expect(shown(page, 'day').getByRole('heading')).toBeVisible()
  expect(await tapTwice(shown(page, 'board').getByRole('heading'))).toBe('IFRAME')

  const week = shown(page, 'week').getByRole('heading')
  await expect(week).toBeVisible()
  // Without a name, `close` applies to the frame that calls it. Here the tapped frame itself goes
  // away, and the second tap must not reach what lies beneath.
  await inPage(page, 'week', (shell) => document.addEventListener('click', () => shell.frames.close()))
  expect(await tapTwice(week)).toBe('DIV')
})

test('the scripts of a page that was open a moment ago are fetched ahead', async ({ page }) => {
  await untilReservesWait(page)
  await open(page, 'order')
  // The address shows that the window took over a waiting reserve instead of loading a page of its
  // own.
  await expect(page.locator('iframe[title=order]')).toHaveAttribute('src', '/reserve.html')
  await inPage(page, 'order', (shell) => shell.windows.close())
  // The closed page's own list of fetched files disappears with its iframe, so what is found below
  // was fetched by another frame.
  await expect(page.locator('iframe[title=order]')).toHaveCount(0)
  const hasFetched = () => performance.getEntriesByType('resource').some(({ name }) => name.includes('/test_window-'))
  // Frames come and go meanwhile, and evaluating in one that vanishes throws. `toPass` therefore
  // repeats the whole block with a new list of frames.
  await expect(async () => {
    expect(await Promise.all(page.frames().map((frame) => frame.evaluate(hasFetched)))).toContain(true)
  }).toPass({ timeout: 15_000 })
})

test('an open window is raised; only other parameters load it afresh', async ({ page }) => {
  await open(page, 'order', { pageParam: { label: 'first' } })
  // Typed text lives only in the loaded page. It is still there after a mere raise and gone after
  // a new load.
  await shown(page, 'order').getByLabel('Note').fill('typed')
  await open(page, 'member')
  await open(page, 'order', { pageParam: { label: 'first' } })
  await expect(shown(page, 'order').getByLabel('Note')).toHaveValue('typed')
  // `order` has moved in front of `member` and appears once, so no second window was made.
  expect(await openWindows(page)).toEqual(['root', 'member', 'order'])

  await open(page, 'order', { pageParam: { label: 'second' } })
  await expect(shown(page, 'order').getByTestId('label')).toHaveText('second')
  await expect(shown(page, 'order').getByLabel('Note')).toHaveValue('')
})

test('a frame opens again as it was left, and covers the window below its bar', async ({ page }) => {
  await open(page, 'order')
  const openFrame = (label: string) =>
    inPage(
      page,
      'order',
      (shell, pageParam) =>
        shell.frames.open({ name: 'calendar', title: 'Days off', url: 'test_window', pageParam, background: '#fff' }),
      { label },
    )
  await openFrame('first')
  await shown(page, 'calendar').getByLabel('Note').fill('typed')
  // The iframe's `title` attribute holds the frame's name, but assistive technology should read
  // the given title. The empty description makes sure that `calendar` is not read out in addition.
  await expect(page.locator('iframe[title=calendar]')).toHaveAccessibleName('Days off')
  await expect(page.locator('iframe[title=calendar]')).toHaveAccessibleDescription('')
  expect(await inPage(page, 'calendar', ({ page }) => [page.windowName, page.frameWidth, page.frameHeight])).toEqual([
    'order',
    390,
    796,
  ])
  // `undefined` stands for the frame whose page makes the call.
  await inPage(page, 'calendar', (shell) => shell.frames.hide(undefined, { type: 'push', subType: 'from_bottom' }))
  // The click succeeds only when the hidden frame no longer covers the window.
  await shown(page, 'order').getByLabel('Note').click()
  await openFrame('second')
  // Unlike a window, a frame ignores new parameters when it is opened again: the label stays
  // `first` although `second` was given.
  await expect(shown(page, 'calendar').getByTestId('label')).toHaveText('first')
  await expect(shown(page, 'calendar').getByLabel('Note')).toHaveValue('typed')
})

test('a tab loads at its first selection, stays as it is, and makes room for another page', async ({ page }) => {
  await open(page, 'tabs')
  await inPage(page, 'tabs', (shell) =>
    shell.groups.open({
      name: 'group',
      rect: { x: 0, y: 50, w: shell.page.windowWidth, h: shell.page.windowHeight - 100 },
      background: '#fff',
      swipe: false,
      preload: 0,
      frames: [0, 1].map((index) => ({ name: `frame${index}`, url: 'test_window.html', pageParam: { label: index } })),
    }),
  )
  // `inPage` hands over one value, so the index and the options travel together in an object.
  const select = (index: number, options?: object) =>
    inPage(page, 'tabs', (shell, given) => shell.groups.select('group', given.index, given.options), { index, options })

  await expect(shown(page, 'frame0').getByTestId('label')).toHaveText('0')
  await shown(page, 'frame0').getByLabel('Note').fill('typed')
  // With `preload: 0` the second tab has no iframe until it is selected.
  await expect(page.locator('iframe[title=frame1]')).toHaveCount(0)
  // `reload` at a first selection must not load the tab twice, hence the count of one below.
  await select(1, { reload: true })
  await expect(shown(page, 'frame1').getByTestId('label')).toHaveText('1')
  await expect(page.locator('iframe[title=frame1]')).toHaveCount(1)
  await select(0)
  await expect(shown(page, 'frame0').getByLabel('Note')).toHaveValue('typed')
  // A `url` puts another page into the tab. The count then waits until the old iframe is gone, and
  // the address may be that of a reserve.
  await select(0, { reload: true, url: HOME })
  await expect(page.locator('iframe[title=frame0]')).toHaveCount(1)
  await expect(page.locator('iframe[title=frame0]')).toHaveAttribute('src', /homeTabs2_index|reserve/)
})

test('a page that does not exist, stands elsewhere or cannot be loaded says so', async ({ page, expectFailure }) => {
  expectFailure(/Failed to fetch dynamically imported module/)
  // Calls the shell directly, since the helper `open` would wait for a heading that these notices
  // do not have.
  const openWindow = (url: string) =>
    inPage(page, HOME, (shell, url) => shell.windows.openWithBar({ name: url, title: 'Notice', url }), url)
  await openWindow('no_such_page')
  await expect(page.getByText('This page is not ready yet.')).toBeVisible()
  await page.getByRole('button', { name: 'Back' }).last().click()

  // An address outside the app is not loaded into the window; the page offers it as a link.
  await openWindow('https://platform.example/bind?id=1')
  await expect(page.getByRole('link', { name: 'Open page' })).toHaveAttribute(
    'href',
    'https://platform.example/bind?id=1',
  )
  await page.keyboard.press('Escape')
  await expect.poll(() => openWindows(page)).toEqual(['root'])

  await page.route(/test_window/, (route) => route.abort())
  await openWindow('test_window')
  await expect(page.getByText('This page could not be loaded.')).toBeVisible()
  // Playwright compares the source and flags of a pattern, so an equal one removes the route. Only
  // then can the second attempt succeed.
  await page.unroute(/test_window/)
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect(shown(page, 'Notice').getByRole('heading')).toHaveText('test_window')
})

test('a page hears once that it has been scrolled near its end', async ({ page }) => {
  await open(page, 'list')
  await inPage(page, 'list', (shell) => {
    // The count is kept in the page's title, where a later `inPage` call can read it.
    let times = 0
    document.title = '0'
    shell.events.on('scrolltobottom', () => (document.title = `${++times}`), { threshold: 120 })
  })
  const timesAt = async (share: number) => {
    await inPage(page, 'list', (_, share) => scrollTo(0, (document.body.scrollHeight - innerHeight) * share), share)
    // The scroll event comes after `scrollTo`. A count that must not change cannot be polled for,
    // so a fixed pause is needed.
    await page.waitForTimeout(100)
    return inPage(page, 'list', () => document.title)
  }
  expect(await timesAt(0.1)).toBe('0')
  expect(await timesAt(0.9)).toBe('1')
  // Moving on within the end zone does not count again. Only after the way back to the top does
  // the next arrival raise the count to 2.
  expect(await timesAt(1)).toBe('1')
  expect(await timesAt(0)).toBe('1')
  expect(await timesAt(1)).toBe('2')
})

test('an error in one page stops neither the others nor the shell', async ({ page, expectFailure }) => {
  expectFailure(/This listener fails on purpose/)
  expectFailure(/This page fails on purpose/)
  await open(page, 'listener', { pageParam: { hears: ['news'] } })
  await inPage(page, HOME, (shell) => {
    shell.windows.openWithBar({ name: 'broken', title: 'broken', url: 'test_window', pageParam: { fails: true } })
    // The listener throws in the page that also sends the event. `listener` must get `news 1` all
    // the same.
    shell.events.on('news', () => {
      throw new Error('This listener fails on purpose.')
    })
    shell.events.send('news', 1)
  })
  await expect.poll(() => openWindows(page)).toEqual(['root', 'listener', 'broken'])
  // Closing `broken` shows that the shell still works after the failure and uncovers `listener`.
  await control(page, (shellTest) => shellTest.back())
  await expect(shown(page, 'listener').getByRole('listitem')).toHaveText('news 1')
})

test.describe('with a server of its own', () => {
  // The page posts to another origin, which a content security policy may forbid. The setting
  // stays inside this group, so the other tests run with the policy in force.
  test.use({ bypassCSP: true })

  test('what a page sends while it closes still arrives', async ({ page }) => {
    const outcomes: string[] = []
    const server = createServer((_request, response) => {
      // `close` comes both after a full answer and after a broken connection; `writableFinished`
      // tells them apart.
      response.on('close', () => outcomes.push(response.writableFinished ? 'answered' : 'cut off'))
      // The answer takes longer than the window needs to vanish, so a request tied to the life of
      // the page would be cut off.
      setTimeout(() => response.end(), 1500)
    }).listen(0)
    const { port } = server.address() as AddressInfo

    await open(page, 'print')
    await inPage(
      page,
      'print',
      async (shell, address) => {
        // The request starts 50 ms after the close, so the page has to live on for a while after
        // its window is closed.
        shell.windows.close()
        await new Promise((resolve) => setTimeout(resolve, 50))
        // Not awaited, because the page may be gone before the answer is there. `keepalive` lets
        // the request outlive it, and `no-cors` lets it go out to a server that sends no CORS
        // headers.
        void fetch(address, { method: 'POST', body: 'receipt', mode: 'no-cors', keepalive: true })
      },
      `http://localhost:${port}`,
    )
    await expect(page.locator('iframe[title=print]')).toHaveCount(0)
    await expect.poll(() => outcomes).toEqual(['answered'])
    server.close()
  })
})

test('keys reach the front page after a window, a dialog and a tap on the bar', async ({ page }) => {
  await open(page, 'stock', {
    pageParam: { hears: ['navitembtn'] },
    navigationBar: { rightButtons: [{ text: 'Save' }] },
  })
  const typed = shown(page, 'stock').getByTestId('keys')
  await page.keyboard.type('69')
  await expect(typed).toHaveText('69')

  // The promise settles only when a button is pressed. Without `void` the call would wait for it
  // and the next line would never run.
  await inPage(page, 'stock', (shell) => void shell.ui.confirm({ msg: 'Sure?', buttons: ['No', 'Yes'] }))
  await page.getByRole('button', { name: 'Yes' }).click()
  await page.keyboard.type('70')
  await expect(typed).toHaveText('6970')

  await page.getByRole('button', { name: 'Save' }).click()
  await expect(shown(page, 'stock').getByRole('listitem')).toHaveText('navitembtn right 0')
  await page.keyboard.type('71')
  await expect(typed).toHaveText('697071')

  // Takes the focus out of the page and leaves it on no element at all, the worst case for keys
  // that should still reach the front page.
  await page.locator('#shell').evaluate(() => {
    window.focus()
    ;(document.activeElement as HTMLElement).blur()
  })
  await page.keyboard.type('72')
  await expect(typed).toHaveText('69707172')
})

test('a page that loads itself again comes back as the same page', async ({ page }) => {
  await untilReservesWait(page)
  await open(page, 'order', { pageParam: { label: 'Order 7', hears: ['news'] } })
  await expect(page.locator('iframe[title=order]')).toHaveAttribute('src', '/reserve.html')
  // Reloads the bare `/reserve.html`, which does not say which page it had become. The shell has
  // to tell it again, and its listeners have to work again too.
  await inPage(page, 'order', () => location.reload())
  await expect(shown(page, 'order').getByTestId('label')).toHaveText('Order 7')
  await inPage(page, HOME, (shell) => shell.events.send('news'))
  await expect(shown(page, 'order').getByRole('listitem')).toHaveText('news')
})

test('a restart leaves only what was stored', async ({ page }) => {
  await open(page, 'order')
  await inPage(page, 'order', (shell) => {
    // Nothing waits for the value to be stored before the restart, yet it must survive.
    void shell.prefs.set('kept', 'yes')
    shell.ui.toast({ msg: 'Starting again', duration: 5000, place: 'bottom' })
    shell.device.restart()
  })
  await expect.poll(() => openWindows(page)).toEqual(['root'])
  // Exactly one home page may be there afterwards, not the old one beside the new.
  await expect(page.locator(`iframe[title=${HOME}]`)).toHaveCount(1)
  await expect(page.getByText('Starting again')).toBeVisible()
  expect(await inPage(page, HOME, (shell) => shell.prefs.get('kept'))).toBe('yes')
})

test('the app starts again when another browser tab has signed in', async ({ page, context }) => {
  await open(page, 'order')
  const other = await context.newPage()
  // A page of the same origin in the same context shares `localStorage` with the app, so the
  // change below is noticed there.
  await other.goto('/test_window.html')
  await other.evaluate(() => localStorage.setItem('session', '{}'))
  // The change alone does not restart anything; the user's next tap does.
  expect(await openWindows(page)).toEqual(['root', 'order'])
  await shown(page, 'order').getByRole('heading').click()
  await expect.poll(() => openWindows(page)).toEqual(['root'])
})

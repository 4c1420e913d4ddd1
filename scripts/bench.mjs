// Measures in a browser what people wait for, against the built app, and prints medians.
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { chromium as browsers } from '@playwright/test'
import { preview, runnerImport } from 'vite'
import { memoryLeftBehind, timesOfPage } from './benchPages.mjs'
import { chromium, installPackages, run } from './prepare.mjs'

/**
 * The build writes here, the preview serves it, and the file sizes are read from it, so the three
 * have to agree.
 */
const FOLDER = 'dist-test'
const OPENINGS = 12
/** A phone's processor takes about four times as long. */
const PHONE = 4
/**
 * The growth in memory is divided by this count to give the share of one page.
 */
const WINDOWS = 8
const MANY_WINDOWS = 200
const REAL_OPENINGS = 7
const KEYS = 40
const GOODS = 2000
const DISHES = 300
/**
 * The stock-take starts with products 0 to 499, so the first scanned one is number 500.
 */
const STOCK_LINES = 500
const EMPLOYEES = 30
const BOARD_COLUMNS = 15
/**
 * Spread over 15 columns this gives ten appointments per employee, one in each hour from 9 to 18.
 */
const APPOINTMENTS = 150

/**
 * Sorts a copy, so the caller keeps its order. An even count takes the upper of the two middle
 * values: 12 openings give index 6, the seventh smallest. An empty list gives undefined, on which
 * ms would throw.
 */
const median = (values) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]
const ms = (value) => `${value.toFixed(1)} ms`
const mediansOf = (times) =>
  Object.entries(times)
    .map(([what, values]) => `${what} ${ms(median(values))}`)
    .join(', ')

installPackages()
const build = ['build', '--bypass-lock', '--logLevel', 'warn', '--mode', 'test', '--outDir', FOLDER]
// Without this stop a failed build would go on to measure whatever the folder happens to hold.
if ((await run('vite', build)).code) process.exit(1)

/**
 * Port 0 leaves the choice of a free port to the system, so the address can only be read from the
 * running server. Paths are appended to it directly and rely on its closing slash.
 */
const server = await preview({ logLevel: 'error', build: { outDir: FOLDER }, preview: { port: 0 }, bypassLock: true })
const [address] = server.resolvedUrls.local
const browser = await browsers.launch({ executablePath: chromium() })
const context = await browser.newContext({
  viewport: { width: 390, height: 844 },
  reducedMotion: 'reduce',
  bypassCSP: true, // some measurements run code of their own
})
const page = await context.newPage()

/**
 * The accounts are a TypeScript module, so Vite loads it instead of a plain import.
 */
const { accounts, DEMO_PASSWORD } = (await runnerImport('./demo-backend/accounts.ts')).module

/**
 * Logs in through the API instead of the form, stores the session where the app reads it, and
 * returns a function that runs queries with the same token. Each call replaces the session of the
 * one page that the measurements share.
 */
async function signIn(mobile) {
  const data = { mobile, password: DEMO_PASSWORD }
  const { data: reply } = await (await page.request.post(`${address}userApi/loginMerchantApp`, { data })).json()
  const session = { token: reply.Token, storeID: reply.StoreID, roleID: reply.RoleID, sysVersion: reply.SysVersion }
  // Local storage belongs to an origin, so the page has to be at the address before the session
  // can be written. The second visit starts the app with that session.
  await page.goto(address)
  await page.evaluate((text) => localStorage.setItem('session', text), JSON.stringify(session))
  await page.goto(address)
  await page.waitForTimeout(3000)
  return async (query, params) => {
    const url = `${address}fastApi/apiGet/query/${query}`
    return (await (await page.request.get(url, { params, headers: { Authorization: reply.Token } })).json()).data
      .StdQuery
  }
}

/**
 * Timed by Node's clock, because the page's own one starts anew with the navigation. It ends when
 * the revenue text in the first frame is visible, and leaves a fresh shell that the measurements
 * of single pages build on.
 */
async function startToHome() {
  const start = Date.now()
  await page.goto(address)
  await page.frameLocator('iframe[title="frame0"]').getByText('Store revenue').waitFor()
  return Date.now() - start
}

/** Runs in the shell's document: from the tap until the form that it opens has been painted. */
const open = ([way, name]) =>
  new Promise((resolve) => {
    // Time origin plus now gives a moment that documents can compare, while a bare now counts from
    // the start of its own document. The opened page has to call benchPainted with a moment on
    // this same clock, or the promise stays open.
    const start = performance.timeOrigin + performance.now()
    window.benchPainted = (moment) => resolve(moment - start)
    if (way === 'shell') {
      const home = document.querySelector('iframe[title="homeTabs2_index"]')
      window.shellOf(home.contentWindow).windows.openWithBar({ name, url: 'bench_form', title: name })
    } else {
      // The bare page skips the shell's windows and covers the whole viewport, so it shows what an
      // iframe alone costs.
      const frame = Object.assign(document.createElement('iframe'), { id: name, src: '/tests/bench/bare.html' })
      frame.style = 'position: fixed; inset: 0; width: 100%; height: 100%; z-index: 9999'
      document.body.append(frame)
    }
  })

/**
 * Needs the same pair that open was given, since the name is the window's name in the shell and
 * the element's id for the bare frame.
 */
const close = ([way, name]) => {
  const home = document.querySelector('iframe[title="homeTabs2_index"]')
  if (way === 'shell') window.shellOf(home.contentWindow).windows.close(name)
  else document.getElementById(name).remove()
}

/** In turns, so that both meet the machine in the same mood. */
async function openings() {
  const times = { shell: [], bare: [] }
  for (let index = 0; index < OPENINGS; index++) {
    for (const way of ['shell', 'bare']) {
      const opening = [way, `bench${index}`]
      // Playwright sends the function to the page as text, so open and close can use only their
      // argument and what the page itself has, not the constants of this script.
      times[way].push(await page.evaluate(open, opening))
      await page.evaluate(close, opening)
      await page.waitForTimeout(900) // the shell starts its next reserve when the page has come to rest
    }
  }
  return times
}

async function memoryPerPage() {
  const devtools = await context.newCDPSession(page)
  const used = async () => {
    // Garbage is collected first, so that the reading counts only what is still held and not what
    // happens to await collection.
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }
  // The windows stay open until the second reading. If the heap grows by 40 MB over 8 windows, the
  // result is 5 MB for each.
  const before = await used()
  for (let index = 0; index < WINDOWS; index++) {
    await page.evaluate(open, ['shell', `memory${index}`])
    await page.waitForTimeout(900)
  }
  return ((await used()) - before) / WINDOWS
}

/** Fetching the texts of one language again and reading them, as each page does. */
async function localeTime() {
  const files = readdirSync(join(FOLDER, 'app')).filter((file) => /^zh-CN-.*\.js$/.test(file))
  // Several chunks can begin with the language's name, and the largest is taken for the texts.
  const [largest] = files.sort((a, b) => statSync(join(FOLDER, 'app', b)).size - statSync(join(FOLDER, 'app', a)).size)
  const times = await page.evaluate(async (file) => {
    const times = []
    for (let index = 0; index < 10; index++) {
      const frame = document.body.appendChild(document.createElement('iframe'))
      const start = performance.now()
      // Modules are kept per document, so importing inside a new iframe evaluates the texts again,
      // where a second import in the same page would return the finished module. Running eval here
      // is why the context bypasses the content security policy.
      await frame.contentWindow.eval(`import(${JSON.stringify(file)})`)
      times.push(performance.now() - start)
      frame.remove()
    }
    return times
  }, `${address}app/${largest}`)
  return median(times)
}

/** From a key press at the start of a frame until that frame has been painted. */
const type = (input, text) =>
  new Promise((resolve) =>
    requestAnimationFrame(() => {
      const start = performance.now()
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now() - start)
      // Selecting first makes the new text replace the old value, and insertText goes through the
      // browser's editing, so the field gets input events as from a real key.
      input.select()
      document.execCommand('insertText', false, text)
      port2.postMessage(null) // heard after the frame
    }),
  )

/** In an amount of one line, in an order of 100 lines with 5 employees each. */
async function typingTime() {
  await page.goto(`${address}bench_order.html`)
  await page.getByText('Surcharge/discount').first().click()
  // The tap on the row has to leave an input focused. The locator is looked up again for each key,
  // so the focus must also stay there.
  const amount = page.locator('input:focus')
  const times = []
  // Types 1 to 40, so that each key changes the amount and the totals have to be worked out again.
  for (let index = 0; index < KEYS; index++) times.push(await amount.evaluate(type, String(index + 1)))
  return median(times)
}

/** Answers the goods query with a large catalogue in which no two names are the same. */
async function stockManyGoods() {
  const names = ['玫瑰精华液', '补水面膜', '洁面乳', '护手霜', '洗发水']
  // The five names take turns, so each one covers 400 of the 2000 goods, and the number behind it
  // makes it unique: index 4 is "洗发水 4号".
  const StdQuery = Array.from({ length: GOODS }, (_, index) => ({
    GoodsID: `G${index}`,
    GoodsDesc: `${names[index % names.length]} ${index}号`,
    GoodsNO: `A${index}`,
    Barcode: String(6900000000000 + index),
    CateNO: index % 20,
    CateDesc: `分类 ${index % 20}`,
    Price: 10 + (index % 90),
    Spec: '1',
    SpecType: '瓶',
  }))
  const json = { success: true, data: { StdQuery, StdQuerySum: { RowsCount: GOODS } } }
  // The answer ignores the parameters of the query and stays in place until the routes are
  // removed, so both goods lists get the same catalogue.
  await page.route(/query\/APP_V2MGoods\?/, (route) => route.fulfill({ json }))
}

/** Runs in the shell's document: from the tap until the first rows have been painted. */
const openList = (url) =>
  new Promise((resolve) => {
    const start = performance.now()
    const home = document.querySelector('iframe[title="homeTabs2_index"]')
    window.shellOf(home.contentWindow).windows.openWithBar({ name: url, url, title: url })
    // Looks once per frame, since the iframe, its document and its rows appear one after the
    // other. The timer after the first hit lets that frame be painted before the clock is read.
    const look = () =>
      document.querySelector(`iframe[title="${url}"]`)?.contentDocument?.querySelector('.pane .rows > div')
        ? setTimeout(() => resolve(performance.now() - start))
        : requestAnimationFrame(look)
    look()
  })

/** From a tap at the start of a frame until that frame has been painted. */
const tap = (element) =>
  new Promise((resolve) =>
    requestAnimationFrame(() => {
      const start = performance.now()
      // The click runs its handlers at once, and the timer fires after the frame, so the time
      // covers the handlers, the rendering and the paint.
      element.click()
      setTimeout(() => resolve(performance.now() - start))
    }),
  )

/** Opening a list of many goods, each kind of search, and "Select all" where the list has it. */
async function longListTimes(url) {
  // A fresh start, so that this list doesn't profit from a dictionary or data that an earlier one
  // has loaded.
  await startToHome()
  await page.waitForTimeout(1500)
  const opening = await page.evaluate(openList, url)
  const list = page.frameLocator(`iframe[title="${url}"]`)
  const field = list.getByRole('searchbox')
  const times = [`opening ${ms(opening)}`]

  // The first search loads the pinyin dictionary and reads every name.
  const start = Date.now()
  // These are the pinyin initials of 洗发水. Waiting for that name in the first row matters, as rows
  // of the unfiltered list are already there.
  await field.fill('xfs')
  await list.locator('.pane .rows > div').first().getByText('洗发水').waitFor()
  times.push(`first search ${ms(Date.now() - start)}`)

  // The two texts of a kind alternate, so each entry changes the results. "A19" finds article
  // numbers, while "69000" is in every barcode and gives the longest result.
  for (const [what, texts] of Object.entries({
    name: ['面膜', '玫瑰'],
    code: ['A19', '69000'],
    initials: ['mg', 'hs'],
  })) {
    const keys = []
    for (let index = 0; index < 10; index++) {
      keys.push(await field.evaluate(type, texts[index % 2]))
      await list.locator('.pane .rows > div').first().waitFor()
    }
    times.push(`by ${what} ${ms(median(keys))}`)
  }

  await field.fill('')
  const all = list.getByRole('checkbox', { name: 'Select all' })
  await list.locator('.pane .rows > div').first().waitFor()
  // The same function measures lists with and without this box, and leaves the figure out where it
  // is missing.
  if (await all.count()) {
    const taps = []
    // An odd number of taps leaves the box ticked, which the button "All 2000" then confirms.
    for (let index = 0; index < 9; index++) taps.push(await all.evaluate(tap))
    await list.getByRole('button', { name: `All ${GOODS}` }).waitFor()
    times.push(`ticking all ${ms(median(taps))}`)
  }
  return times.join(', ')
}

/** Adding a dish to the cart once every tile of a large menu is drawn. */
async function addingTime() {
  const $1 = Array.from({ length: DISHES }, (_, id) => {
    const category = { CateNO: id % 12, CateDesc: `Course ${id % 12}` }
    return { RowID: `goods_${id}`, GoodsID: id, GoodsDesc: `Dish ${id}`, SalePrice: 9.9, ...category }
  })
  await page.route('**/APP_TradeGoodsDos?*', (route) => route.fulfill({ json: { success: true, data: { $1 } } }))
  const url = 'order_catering_kuaican_index'
  await startToHome()
  await page.evaluate(openList, url)
  const menu = page.frameLocator(`iframe[title="${url}"]`)
  // Parts of the menu are drawn when they come into view, so each is scrolled to and awaited.
  // Otherwise the taps would be timed on a half-drawn menu.
  for (const part of await menu.locator('.rows').all()) {
    await part.evaluate((element) => element.scrollIntoView())
    await part.getByRole('button').first().waitFor()
  }
  const times = []
  // Taps 31 different tiles once each. The text "31 items" afterwards proves that each tap has
  // added its dish.
  for (const tile of (await menu.locator('.tile').all()).slice(-31)) times.push(await tile.evaluate(tap))
  await menu.getByText(`${times.length} items`).waitFor()
  return median(times)
}

/** Runs in a stock document: from a scan's answer until its card has been painted. */
const scan = (body, code) =>
  new Promise((resolve) => {
    const { text } = Response.prototype
    let start
    // Catches only the next answer: the wrapper puts the real method back before it reads the
    // body. The clock starts when the body has been read, which leaves the network out.
    Response.prototype.text = function () {
      Response.prototype.text = text
      return text.call(this).finally(() => (start = performance.now()))
    }
    const observer = new MutationObserver(() => {
      if (!body.querySelector('.panel')) return
      observer.disconnect()
      // Two parts are added up: from the answer until the card is in the document, and from the
      // start of the next frame until it is painted. The idle wait between them is left out, so 6
      // ms and 5 ms give 11 ms however late the frame comes.
      const drawn = performance.now() - start
      requestAnimationFrame(() => {
        const frame = performance.now()
        setTimeout(() => resolve(drawn + performance.now() - frame))
      })
    })
    // The observer has to be listening before the keys are sent, as the card could otherwise
    // appear unseen and the promise would never resolve.
    observer.observe(body, { childList: true, subtree: true })
    // Acts as a barcode scanner, which sends the characters one by one and closes with Enter.
    for (const key of [...code, 'Enter']) body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
  })

/** Scanning new lines into a large stock-take, and typing in one, once every line is drawn. */
async function countingTimes() {
  const batch = (id) => ({ GoodsID: id, GoodsDesc: `Product ${id}`, Barcode: `69000${id}`, StockQty: 9, Number: 9 })
  const $1 = Array.from({ length: STOCK_LINES }, (_, id) => batch(id))
  const reply = (route, data) => route.fulfill({ json: { success: true, data } })
  // Shared by the answer and the scan: the barcode is made from the current number, and the answer
  // returns that same product and moves on. One scan must therefore cause one query, or code and
  // product drift apart.
  let next = STOCK_LINES
  await page.route('**/APP_StockCheckDos?*', (route) => reply(route, { StockNO: 'H1', Tag: 0, $1 }))
  await page.route('**/APP_StockCheckSelectGoodsLikeStd?*', (route) => reply(route, { StdQuery: [batch(next++)] }))
  const url = 'stock_check_detail'
  await startToHome()
  await page.evaluate((url) => {
    const home = document.querySelector('iframe[title="homeTabs2_index"]')
    const pageParam = { UpdateFlag: 'U', PaperNO: '1' }
    window.shellOf(home.contentWindow).windows.openWithBar({ name: url, url, title: url, pageParam })
  }, url)
  const editor = page.frameLocator(`iframe[title="${url}"]`)
  await editor.getByRole('article').first().waitFor()
  for (const part of await editor.locator('.rows').all()) {
    await part.evaluate((element) => element.scrollIntoView())
    await part.locator('article').first().waitFor()
  }
  const key = (selector) => editor.locator(`.number-soft-keyboard ${selector}`).first().evaluate(tap)
  const times = { scan: [], confirmation: [], digit: [] }
  for (let index = 0; index < 15; index++) {
    times.scan.push(await editor.locator('body').evaluate(scan, batch(next).Barcode))
    times.confirmation.push(await key('.confirm'))
  }
  // After 15 scans the counter is at 515, so Product 514 has to be in the list.
  await editor.getByText(`Product ${next - 1}`).waitFor()
  await editor
    .locator('.keyboard-field')
    .nth(STOCK_LINES / 2)
    .click()
  // A digit and a backspace take turns, so the number never grows beyond one more digit.
  for (let index = 0; index < KEYS; index++) times.digit.push(await key(index % 2 ? '.backspace' : 'button'))
  return mediansOf(times)
}

/** Runs in a view of the appointment board: scrolls to the far corner and back, and returns each frame's length. */
async function scrollAcross(scroller) {
  const STEPS = 120
  const times = []
  // The browser passes the time of the frame to the callback, and the promise resolves to it.
  // Differences between these times are the lengths of the frames.
  let last = await new Promise(requestAnimationFrame)
  for (let step = 1; step <= STEPS; step++) {
    // Rises from 0 to 1 and falls back: step 30 gives 0.5, step 60 the far corner, step 90 again
    // 0.5 and step 120 the start.
    const share = 1 - Math.abs(1 - (2 * step) / STEPS)
    // Read again in each step, as the board's size may change while it is drawn.
    const { scrollWidth, clientWidth, scrollHeight, clientHeight } = scroller
    scroller.scrollTo((scrollWidth - clientWidth) * share, (scrollHeight - clientHeight) * share)
    const now = await new Promise(requestAnimationFrame)
    times.push(now - last)
    last = now
  }
  return times
}

/** Scrolling through a full day in each view of the appointment board that has columns. */
async function boardFrames() {
  const $1 = Array.from({ length: BOARD_COLUMNS }, (_, id) => ({ EmployeeID: id + 1, UserName: `Employee ${id + 1}` }))
  // Reads the hour and minute from a UTC time, so the machine's time zone has no influence: 545
  // minutes give "09:05".
  const clock = (minutes) => new Date(minutes * 60_000).toISOString().slice(11, 16)
  const appointment = (day, index) => {
    // Number 31 starts at 11:15 and ends at 11:55 with employee 2. Starts lie at most 15 minutes
    // past the hour and last 40, so the appointments of one employee never overlap.
    const begin = (9 + Math.floor(index / BOARD_COLUMNS)) * 60 + (index % 4) * 5
    const times = { BegDate: `${day} ${clock(begin)}`, EndDate: `${day} ${clock(begin + 40)}` }
    return { PaperNO: `R${index}`, EmployeeID: (index % BOARD_COLUMNS) + 1, UserName: `Guest ${index}`, ...times }
  }
  const reply = (route, data) => route.fulfill({ json: { success: true, data } })
  await page.route('**/APP_ReserveStoreInfo?*', (route) => reply(route, { ReserveTime: 15, $1 }))
  await page.route('**/APP_ReserveList?*', (route) => {
    // The appointments are put on the day that the view asks for, so that they show whatever today
    // is.
    const day = new URL(route.request().url()).searchParams.get('BegDate')
    return reply(route, { StdQuery: Array.from({ length: APPOINTMENTS }, (_, index) => appointment(day, index)) })
  })
  const results = []
  for (const [what, url] of Object.entries({
    timeline: 'worker_role1_reserve_v2_timeline',
    lanes: 'worker_role1_reserve_v2_parallel',
    'slot grid': 'worker_role1_reserve_v2_schedule',
  })) {
    await startToHome()
    await page.evaluate((url) => {
      const home = document.querySelector('iframe[title="homeTabs2_index"]')
      window.shellOf(home.contentWindow).windows.openWithBar({ name: url, url, title: url })
    }, url)
    const view = page.frameLocator(`iframe[title="${url}"]`)
    await view.getByText(`Guest ${APPOINTMENTS - 1}`).waitFor()
    await page.waitForTimeout(900)
    // Slowed only while scrolling, so that loading the view takes no longer than needed. The speed
    // is set back before the next view is opened.
    await slowDown(PHONE)
    const times = await view.locator('.board-columns').evaluate(scrollAcross)
    await slowDown(1)
    // At 60 frames a second a frame takes 16.7 ms, so more than 25 ms means that at least one was
    // missed.
    const late = times.filter((time) => time > 25).length
    results.push(`${what} ${ms(median(times))} a frame, ${late} of ${times.length} late`)
  }
  return results.join('; ')
}

/** Taps in the schedule of a large team that has a shift on every day that is loaded. */
async function schedulingTimes() {
  const $1 = Array.from({ length: EMPLOYEES }, (_, id) => ({ EmployeeID: id + 1, UserName: `Employee ${id + 1}` }))
  const $2 = ['Early', 'Late'].map((ScheduleDesc, id) => ({ ScheduleNO: id + 1, ScheduleDesc }))
  // Runs from 45 days ago to 29 days ahead. With 30 employees that makes 2250 shifts.
  const days = Array.from({ length: 75 }, (_, day) => new Date(Date.now() + (day - 45) * 86_400_000).toISOString())
  // Everyone starts with shift 1, "Early", so choosing "Late" below is a real change for each
  // cell.
  const $3 = $1.flatMap(({ EmployeeID }) => days.map((ChargeDay) => ({ EmployeeID, ChargeDay, ScheduleNO: 1 })))
  const json = { success: true, data: { $1, $2, $3 } }
  await page.route('**/APP_EmployeeSchedule?*', (route) => route.fulfill({ json }))
  const url = 'data_setting_store_employee_schedule_index'
  await startToHome()
  // The session that signIn stores has no time zone, so the schedule is opened only after one has
  // been added to it.
  await page.waitForFunction(() => JSON.parse(localStorage.getItem('session')).timeZoneIana)
  await page.evaluate((url) => {
    const home = document.querySelector('iframe[title="homeTabs2_index"]')
    window.shellOf(home.contentWindow).windows.openWithBar({ name: url, url, title: url })
  }, url)
  const schedule = page.frameLocator(`iframe[title="${url}"]`)
  // cellIndex counts from 0 and nth-child from 1, hence the 1 that is added below.
  const today = await schedule.locator('th:has([aria-current=date])').evaluate((head) => head.cellIndex)
  const cells = await schedule.locator(`td:nth-child(${today + 1}) button`).all()
  const times = { 'opening the picker': [], 'setting a shift': [], 'selecting a cell': [] }
  for (const cell of cells) {
    times['opening the picker'].push(await cell.evaluate(tap))
    times['setting a shift'].push(await schedule.getByRole('option', { name: 'Late' }).evaluate(tap))
  }
  await schedule.getByText(`Late: ${EMPLOYEES}`).waitFor()
  // This menu belongs to the shell's page and not to the schedule's frame, so it is looked up on
  // the page itself.
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByText('Select several').click()
  await schedule.getByText('0 selected').waitFor()
  for (const cell of cells) times['selecting a cell'].push(await cell.evaluate(tap))
  await schedule.getByText(`${EMPLOYEES} selected`).waitFor()
  return mediansOf(times)
}

/** From the tap until a page is of use, at the speed of a phone, compared with a bare page there. */
async function realPages(bare) {
  async function measure(what, ...opening) {
    const times = await timesOfPage(page, opening, { times: REAL_OPENINGS, slowDown, rate: PHONE })
    // The number in brackets is the ratio to the bare page: 300 ms against 200 ms gives 1.50.
    return `${what} ${ms(median(times))} (${(median(times) / bare).toFixed(2)})`
  }
  const ask = await signIn(accounts.salon.owner)
  const members = await ask('App_V2AllMember', { start: 0, length: 30 })
  // The card rows get the member's name added, because the card till is opened with it.
  const cardsOf = async ({ MemberID, UserName }) =>
    (await ask('APP_MemberDebitCard', { MemberID })).map((card) => ({ ...card, UserName }))
  const cards = (await Promise.all(members.map(cardsOf))).flat()
  // Takes the first card with more than 50 on it. The demo data must have one among the first 30
  // members, or this line throws.
  const { MemberID, UserName, CardID, CardIdx } = cards.find(({ Amount }) => Amount > 50)
  const card = { MemberID, UserName, CardID, CardIdx }
  const results = [
    await measure('member hub', 'member_detail_index', { MemberID }, '.tabs .panel > *'),
    await measure('card till', 'order_debitcard_consume_v2_index', card, '[role=checkbox]'),
    await measure('appointment board', 'worker_role1_reserve_v2_index', {}, '.board-columns'),
    await measure('payment report', 'report_store_receive_index', {}, 'tbody tr, .van-empty'),
  ]
  // The table map is measured with the bistro's account, so the caller has to sign in again before
  // it goes on with the salon's pages.
  await signIn(accounts.bistro.owner)
  results.push(await measure('table map', 'order_catering_table_index', {}, 'button.table'))
  return results.join(', ')
}

/**
 * Finds the built file by the start of its name, since the rest of it varies. The size is that on
 * disk, in units of 1000 bytes.
 */
const sizeOf = (name) => {
  const file = readdirSync(join(FOLDER, 'app')).find((file) => file.startsWith(`${name}-`) && file.endsWith('.js'))
  return statSync(join(FOLDER, 'app', file)).size / 1000
}

await signIn(accounts.beauty.owner)
const starts = []
for (let index = 0; index < 5; index++) starts.push(await startToHome())
await page.waitForTimeout(1500)
const devtools = await context.newCDPSession(page)
/**
 * Functions above use this constant, so they can only be called from here on. The rate is a
 * factor: 4 makes the processor four times slower and 1 restores it.
 */
const slowDown = (rate) => devtools.send('Emulation.setCPUThrottlingRate', { rate })
const here = await openings()
await slowDown(PHONE)
const phone = await openings()
await slowDown(1)

console.log(`Start to a readable home: ${ms(median(starts))}`)
// The aims are only printed beside the results, and a ratio above them doesn't stop the run.
for (const [where, { shell, bare }, aim] of [
  ['here', here, '0.50'],
  ['at the speed of a phone', phone, '0.55'],
]) {
  const ratio = (median(shell) / median(bare)).toFixed(2)
  console.log(
    `Opening a page ${where}: ${ms(median(shell))}, a bare one ${ms(median(bare))}; ratio ${ratio}, at most ${aim}`,
  )
}
console.log(
  `Real pages at the speed of a phone, and as parts of the bare page: ${await realPages(median(phone.bare))}; at most 2`,
)
// The last measurement has left the bistro signed in. The next two need a home page that is open
// and at rest, as they don't load one themselves.
await signIn(accounts.beauty.owner)
await startToHome()
await page.waitForTimeout(1500)
console.log(`Texts of one language: ${ms(await localeTime())}`)
console.log(`Memory per open page: ${((await memoryPerPage()) / 1e6).toFixed(1)} MB`)
console.log(`Typing in a large order: ${ms(await typingTime())} to the next paint, at most 16 ms`)
console.log(`Adding a dish from a menu of ${DISHES}: ${ms(await addingTime())} to the next paint, at most 16 ms`)
console.log(`Stock-take of ${STOCK_LINES} lines: ${await countingTimes()} to the next paint, at most 16 ms each`)
console.log(`Scrolling ${APPOINTMENTS} appointments at the speed of a phone: ${await boardFrames()}`)
console.log(`Schedule of ${EMPLOYEES} employees: ${await schedulingTimes()} to the next paint, at most 16 ms each`)
await stockManyGoods()
console.log(`Goods list with ${GOODS} goods: ${await longListTimes('data_setting_goods_goods_list')}`)
console.log(`Batch editor with ${GOODS} goods: ${await longListTimes('data_setting_goods_goods_batch_cate_index')}`)
// The prepared answers would otherwise still serve the windows whose memory is measured next.
await page.unrouteAll()
await startToHome()
const leftBehind = (await memoryLeftBehind(page, devtools, MANY_WINDOWS)) / 1e6
console.log(`Left in memory by ${MANY_WINDOWS} more windows: ${leftBehind.toFixed(1)} MB`)
console.log(`What all pages load: ${(sizeOf('core') + sizeOf('vue')).toFixed(0)} kB, at most 210 kB`)

await browser.close()
// An open server would keep the script from ending.
await server.close()

// For `npm run bench`: how soon real pages are of use after the tap.

const HOME = 'iframe[title="homeTabs2_index"]'

/**
 * Runs in the shell's document: from the tap until what is looked for has been painted, less the time in which the page
 * only waits for the backend.
 */
const openPage = ([home, url, pageParam, wanted]) =>
  new Promise((resolve) => {
    const now = () => performance.timeOrigin + performance.now()
    const documents = () =>
      [...document.querySelectorAll('iframe:not(.gone, .hidden)')].map((one) => one.contentDocument)

    function waitedBetween(start, end) {
      const waits = documents().flatMap(({ defaultView: { performance } }) =>
        performance
          .getEntriesByType('resource')
          .filter(({ name }) => name.includes('Api/'))
          .map((entry) => [entry.requestStart, entry.responseStart].map((time) => time + performance.timeOrigin)),
      )
      let last = start
      let sum = 0
      for (const [from, to] of waits.sort(([one], [other]) => one - other)) {
        sum += Math.max(0, Math.min(to, end) - Math.max(from, last))
        last = Math.max(last, to)
      }
      return sum
    }

    const start = now()
    const { windows } = window.shellOf(document.querySelector(home).contentWindow)
    windows.openWithBar({ name: url, url, title: url, pageParam, navigationBar: {} })
    const look = () =>
      requestAnimationFrame(() => {
        if (!documents().some((page) => page?.querySelector(wanted))) return look()
        setTimeout(() => {
          const end = now()
          resolve(end - start - waitedBetween(start, end))
        })
      })
    look()
  })

const closePage = ([home, url]) => window.shellOf(document.querySelector(home).contentWindow).windows.close(url)

/** In this time the shell starts both reserve documents again. */
const REST = 1500

/** Opens a page once to fill the cache, and then measures it. */
export async function timesOfPage(page, [url, pageParam, wanted], { times, slowDown, rate }) {
  const results = []
  for (let index = 0; index <= times; index++) {
    await slowDown(rate)
    results.push(await page.evaluate(openPage, [HOME, url, pageParam, wanted]))
    await slowDown(1)
    await page.waitForTimeout(REST)
    await page.evaluate(closePage, [HOME, url])
    await page.waitForTimeout(REST)
  }
  return results.slice(1)
}

/** What is kept in memory after so many windows were opened and closed, compared with after the first ones, in bytes. */
export async function memoryLeftBehind(page, devtools, windows) {
  const URLS = ['data_setting_goods_goods_list', 'report_store_receive_index', 'order_outsider_add_index']
  const FIRST = 80
  async function used() {
    await page.waitForTimeout(1500)
    await devtools.send('HeapProfiler.collectGarbage')
    return (await devtools.send('Runtime.getHeapUsage')).usedSize
  }
  let before
  for (let index = 0; index < FIRST + windows; index++) {
    if (index === FIRST) before = await used()
    const url = URLS[index % URLS.length]
    await page.evaluate(openPage, [HOME, url, {}, '#app > *'])
    await page.waitForTimeout(450)
    await page.evaluate(closePage, [HOME, url])
    await page.waitForTimeout(150)
  }
  return (await used()) - before
}

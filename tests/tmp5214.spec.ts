/*
 * Measures how smoothly a member picker scrolls through 2000 generated rows. The list query is
 * answered inside the test, the picker opens over a signed-in test window, and a loop in its frame
 * scrolls a little on each animation frame while it records the time since the frame before. The
 * figures are printed and not asserted, so slow scrolling alone doesn't fail the test.
 */
import { test } from '@playwright/test'
import { inPage, openTestWindow } from './inPage'
import { signIn } from './signIn'
test('scroll', async ({ page }) => {
  test.setTimeout(200_000)
  page.on('pageerror', (e) => console.log('pageerror', e.message))
  const rows = Array.from({ length: 2000 }, (_, i) => ({ MemberID: `M${i}`, UserName: `王小明${i}`, Mobile: `1380000${i}`, Mobile2: `138****${i}`, MemberNO: `VIP${i}`, Birth: '1990-01-01', Total_PayAmount: i * 3.5, Day_Number: i, DebitCard_Balance: i, LastDay_CreateDate: '2025-01-01 10:00:00', PlateNum: i % 3 ? '' : '京A12345', Pets: '' }))
  await page.route('**/App_V2AllMember*', (route) => {
    const q = new URL(route.request().url()).searchParams
    const start = Number(q.get('start'))
    // Serves the page that the query asks for: a start of 20 and a length of 20 give M20 to M39.
    // RowsCount stays at 2000 throughout.
    return route.fulfill({ json: { success: true, data: { StdQuery: rows.slice(start, start + Number(q.get('length'))), StdQuerySum: { RowsCount: 2000 } } } })
  })
  await openTestWindow(page, 'till')
  await signIn(page, 'till')
  const name = process.env.PICKER ?? 'cutsom_member_select_index'
  await inPage(page, 'till', (shell, name) => shell.windows.open({ name, url: name }), name)
  await page.waitForTimeout(2500)
  await page.screenshot({ path: `/tmp/s-${name}.png` })
  const frame = (await (await page.locator(`iframe.sheet[title="${name}"]`).elementHandle())!.contentFrame())!
  const result = await frame.evaluate(async () => {
    const gaps: { gap: number; rows: number }[] = []
    const long: number[] = []
    new PerformanceObserver((l) => l.getEntries().forEach((e) => long.push(Math.round(e.duration)))).observe({ entryTypes: ['longtask'] })
    const scroller = document.scrollingElement!
    let last = performance.now()
    const start = last
    let atEnd = 0
    // Stops after two minutes at the latest, within the test's 200 seconds, or sooner when "No
    // more" is shown and the scroll position no longer moves.
    while (performance.now() - start < 120_000) {
      await new Promise((r) => requestAnimationFrame(r))
      const now = performance.now()
      gaps.push({ gap: now - last, rows: document.querySelectorAll('.member').length })
      last = now
      const before = scroller.scrollTop
      scroller.scrollTop += 60
      if (scroller.scrollTop === before) atEnd++
      if (document.body.textContent!.includes('No more')) { if (scroller.scrollTop === before) break }
    }
    // Sums up the frames drawn while the row count lay in a range, its end excluded. Of 200 sorted
    // gaps, the median is at index 100 and p95 at 190.
    const part = (from: number, to: number) => { const g = gaps.filter((x) => x.rows >= from && x.rows < to).map((x) => x.gap).sort((a, b) => a - b); return { n: g.length, median: g[g.length >> 1], p95: g[Math.floor(g.length * 0.95)], max: g.at(-1) } }
    return { rows: document.querySelectorAll('.member').length, time: last - start, atEnd, long: long.length, longMax: Math.max(0, ...long), early: part(0, 300), middle: part(900, 1200), late: part(1700, 2001), text: document.querySelector('.member')!.textContent }
  })
  console.log(JSON.stringify(result))
})

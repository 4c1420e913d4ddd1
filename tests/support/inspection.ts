import type { BrowserContext, Frame, Page, Request } from '@playwright/test'
import axe from 'axe-core'

const WCAG = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa']

/** What axe-core finds in one document, not counting the documents inside it. */
async function accessibilityFaults(frame: Frame) {
  if (!(await frame.evaluate(() => 'axe' in window))) await frame.evaluate(`${axe.source};0`)
  return frame.evaluate(async (tags) => {
    const { axe: ownAxe } = window as unknown as { axe: typeof axe }
    const { violations } = await ownAxe.run({ runOnly: tags, iframes: false, resultTypes: ['violations'] })

    // What has only scrolled under a bar is not too small: look at it again in the middle of the screen.
    const small = violations.find(({ id }) => id === 'target-size')
    for (const node of small?.nodes.splice(0) ?? []) {
      const element = document.querySelector(String(node.target))
      element?.scrollIntoView({ block: 'center' })
      const again = element && (await ownAxe.run(element, { runOnly: ['target-size'], iframes: false }))
      if (again?.violations.length) small?.nodes.push(node)
    }

    return violations
      .filter(({ nodes }) => nodes.length)
      .map(({ id, nodes }) => {
        const places = nodes.slice(0, 3).map(({ target, html }) => `${target.join(' ')} ${html.slice(0, 120)}`)
        const advice = nodes[0]?.failureSummary?.split('\n')[1]?.trim()
        return `${id} (${nodes.length}): ${advice} At ${places.join(' | ')}`
      })
  }, WCAG)
}

/** Like `common.save`, but not a part of an e-mail address or a link. */
const MESSAGE_KEY = /(?<![\w@/.-])[a-z]\w{2,}(?:\.[a-zA-Z]\w+)+(?![\w@/-]|\.\w)/g
const HOST_OR_FILE = /\.(com|cn|net|org|example|png|jpg|svg)$/
const LEFTOVER = /\bundefined\b|\bNaN\b|\[object \w+\]|Invalid Date|\{[a-zA-Z]\w*\}/g

/** Message keys, unfilled placeholders and missing values that a user would read or hear. */
export async function rawTexts(frame: Frame) {
  const text = await frame.evaluate(() => {
    const attributes = ['placeholder', 'aria-label', 'alt'].flatMap((name) =>
      Array.from(document.querySelectorAll(`[${name}]`), (element) => element.getAttribute(name)),
    )
    // One demo member has a placeholder in the name on purpose.
    return [document.body.innerText, ...attributes].join('\n').replace(/\$& ?\{name\}/g, '')
  })
  const keys = (text.match(MESSAGE_KEY) ?? []).filter((key) => !HOST_OR_FILE.test(key))
  return [...new Set([...keys, ...(text.match(LEFTOVER) ?? [])])].map((found) => `Raw text: ${found}`)
}

/**
 * Looks at the document and at whatever scrolls up and down in it. A strip of tabs, a table and the columns of the
 * appointment board may scroll sideways.
 */
const sidewaysScroll = (frame: Frame) =>
  frame.evaluate(() => {
    const isPane = (element: Element) =>
      element.clientHeight > innerHeight / 2 &&
      /auto|scroll/.test(getComputedStyle(element).overflowX) &&
      !element.matches('.board-columns') &&
      !element.querySelector(':scope > table')
    return [document.documentElement, ...Array.from(document.body.querySelectorAll('*')).filter(isPane)]
      .filter(({ scrollWidth, clientWidth }) => scrollWidth > clientWidth + 1)
      .map(({ localName, className, scrollWidth }) => `Scrolls sideways: ${localName}.${className}, ${scrollWidth} px`)
  })

async function faultsOfDocument(frame: Frame) {
  const faults = [...(await rawTexts(frame)), ...(await sidewaysScroll(frame)), ...(await accessibilityFaults(frame))]
  return frame.parentFrame() ? faults : faults.map((fault) => `In the shell: ${fault}`)
}

/** The documents of the window in front and its frames. */
export async function screensInFront(page: Page) {
  const sheets = await page.locator('iframe.sheet.front:not(.hidden)').elementHandles()
  const frames = await Promise.all(sheets.map((sheet) => sheet.contentFrame()))
  return frames.filter((frame) => frame !== null)
}

/** Inspects the shell's document, and those of the window in front with its frames. */
export async function faultsInFront(page: Page) {
  const documents = [page.mainFrame(), ...(await screensInFront(page))]
  return (await Promise.all(documents.map(faultsOfDocument))).flat()
}

async function faultOf(request: Request) {
  const response = await request.response()
  if (!response) return // its page has closed
  const { pathname } = new URL(request.url())
  if (response.status() >= 400) return `${pathname} answered ${response.status()}`
  if (request.resourceType() !== 'fetch') return
  if (response.headers()['content-type']?.includes('html')) return `The demo backend does not answer ${pathname}`
  const reply = await response.json().catch(() => undefined) // a file, or its page has closed
  if (reply?.success === false) return `${pathname} was refused: ${reply.message}`
}

/** Collects the requests that get no proper answer, and tells when the network is quiet. */
export function watchRequests(context: BrowserContext) {
  const faults: string[] = []
  const pending = new Set<Request>()
  let lastChange = 0
  function end(request: Request) {
    pending.delete(request)
    lastChange = Date.now()
  }
  context.on('request', (request) => pending.add(request))
  context.on('requestfailed', end)
  context.on('requestfinished', async (request) => {
    const fault = await faultOf(request).catch(() => undefined) // the browser is closing
    if (fault) faults.push(fault)
    end(request)
  })
  const isBusy = () => [...pending].some((request) => !request.frame().isDetached())
  return { faults, isQuietFor: (milliseconds: number) => !isBusy() && Date.now() - lastChange >= milliseconds }
}

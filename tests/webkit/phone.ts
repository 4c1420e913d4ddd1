import { test as base, expect } from '@playwright/test'
import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'

/** The name that WebDriver gives to elements in its answers. */
const ELEMENT = 'element-6066-11e4-a52e-4f735466cecf'

type Found = Record<typeof ELEMENT, string>

/** The pages that the user sees, beside the shell's own document. */
const SCREENS = 'iframe.sheet:not(.gone, .covered, .hidden)'

const button = (name: string) =>
  `//*[self::button or @role = "button" or @role = "tab" or @role = "checkbox"]` +
  `[normalize-space() = "${name}" or @aria-label = "${name}"]`

/** Runs in the page. Returns whether a finger would reach the middle of the element, which has come to rest. */
async function isInReach(element: HTMLElement) {
  const frame = window.frameElement
  const placeOf = (element: Element | null) => element?.getBoundingClientRect() ?? { x: 0, y: 0, width: 0, height: 0 }
  const middle = () => {
    const { x, y, width, height } = placeOf(element)
    return [x + width / 2, y + height / 2, placeOf(frame).x, placeOf(frame).y] as const
  }
  element.scrollIntoView({ block: 'center', behavior: 'instant' })
  const before = middle()
  await new Promise((resolve) => setTimeout(resolve, 50))
  const [x, y, left, top] = middle()
  const isStill = String(before) === String([x, y, left, top])
  const isFree = !frame || frame.ownerDocument.elementFromPoint(left + x, top + y) === frame
  return isStill && isFree && element.contains(document.elementFromPoint(x, y))
}

/** The system's WebKit, driven by plain WebDriver calls. */
class Phone {
  constructor(private readonly session: string) {}

  async ask<Answer>(path: string, body?: object): Promise<Answer> {
    const response = await fetch(`${this.session}/${path}`, body && { method: 'POST', body: JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok) throw new Error(`${value.error}: ${value.message}`)
    return value
  }

  /** Waits until one of these elements is to be seen, in whichever document, and does something with it there. */
  private async find(xpath: string, act = async (_element: Found) => {}) {
    await expect(async () => {
      await this.ask('frame', { id: null })
      const screens = await this.ask<Found[]>('elements', { using: 'css selector', value: SCREENS })
      for (const id of [null, ...screens]) {
        await this.ask('frame', { id: null })
        await this.ask('frame', { id })
        for (const element of await this.ask<Found[]>('elements', { using: 'xpath', value: xpath })) {
          if (await this.ask(`element/${element[ELEMENT]}/displayed`)) return act(element)
        }
      }
      throw new Error(`This is not there: ${xpath}`)
    }).toPass()
  }

  see = (text: string) => this.find(`//*[contains(text(), "${text}")]`)

  tap = (name: string) =>
    this.find(button(name), async (element) => {
      const script = `return (${isInReach})(arguments[0])`
      expect(await this.ask('execute/sync', { script, args: [element] }), `${name} is in reach`).toBe(true)
      await this.ask(`element/${element[ELEMENT]}/click`, {})
    })

  type = (field: string, text: string) =>
    this.find(`//input[@placeholder = "${field}"]`, (element) =>
      this.ask(`element/${element[ELEMENT]}/value`, { text }),
    )

  /** Waits until the first field of the page holds this. */
  seeTyped = (text: string) =>
    this.find('//input', async (element) => {
      expect(await this.ask(`element/${element[ELEMENT]}/property/value`)).toBe(text)
    })

  /** Taps a button that opens the phone's file chooser, and chooses this file. */
  async chooseFile(name: string, file: string) {
    await this.ask('frame', { id: null })
    // The driver closes the chooser at once, as if the user had cancelled.
    const script = `addEventListener('cancel', (event) => event.stopImmediatePropagation(), { capture: true, once: true })`
    await this.ask('execute/sync', { script, args: [] })
    await this.tap(name)
    await expect(async () => {
      await this.ask('frame', { id: null })
      const field = await this.ask<Found>('element', { using: 'css selector', value: 'input[type=file]' })
      await this.ask(`element/${field[ELEMENT]}/value`, { text: file })
    }, 'a field for the file').toPass({ timeout: 15_000 })
  }

  async signIn() {
    await this.tap('Email login')
    await this.type('Enter email address', accounts.salon.owner)
    await this.type('Enter password', DEMO_PASSWORD)
    await this.tap('I have read and agree to')
    await this.tap('Agree')
    await this.tap('Log in')
  }
}

export const test = base.extend<{ phone: Phone }>({
  phone: async ({ baseURL }, use) => {
    const { driver } = base.info().config.metadata
    const response = await fetch(`${driver}/session`, { method: 'POST', body: '{ "capabilities": {} }' })
    const { value } = await response.json()
    const phone = new Phone(`${driver}/session/${value.sessionId}`)
    await phone.ask('window/rect', { width: 390, height: 844 })
    await phone.ask('url', { url: baseURL })
    await use(phone)
  },
})

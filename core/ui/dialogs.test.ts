import { beforeEach, expect, it, vi } from 'vitest'
import { confirm, hasCamera, popupPlace } from './dialogs'

const { shell } = vi.hoisted(() => ({
  shell: { ui: { confirm: vi.fn(), toast: vi.fn() }, permissions: { check: vi.fn(), request: vi.fn() } },
}))
vi.mock('../shell/shell', () => ({ getShell: () => shell }))

beforeEach(() => void vi.resetAllMocks())

/** How a dialog's promise has settled by the time that everything has run. */
function outcomeOf(promise: Promise<unknown>) {
  const waited = new Promise((resolve) => setTimeout(() => resolve('nothing')))
  return Promise.race([promise.then(() => 'agreed', () => 'declined'), waited]) // prettier-ignore
}

it.each([
  { options: 'Delete it?', button: 2, outcome: 'agreed' },
  { options: 'Delete it?', button: 1, outcome: 'nothing' },
  { options: { cancelCb: true }, button: 1, outcome: 'declined' },
  { options: { confirmIndex: 1 }, button: 1, outcome: 'agreed' },
])('confirm with $options, button $button: $outcome', async ({ options, button, outcome }) => {
  shell.ui.confirm.mockResolvedValue({ button })
  expect(await outcomeOf(confirm(options))).toBe(outcome)
})

it.each([
  { granted: true, outcome: 'agreed' },
  { granted: false, button: 1, outcome: 'declined' },
  { granted: false, button: 2, answers: [{ granted: true }], outcome: 'agreed' },
  { granted: false, button: 2, answers: [{ granted: true }, { granted: false }], outcome: 'nothing' },
])('camera granted $granted, button $button, then $answers: $outcome', async ({ outcome, granted, ...asked }) => {
  shell.permissions.check.mockResolvedValue(granted)
  shell.ui.confirm.mockResolvedValue({ button: asked.button })
  shell.permissions.request.mockResolvedValue(asked.answers)
  expect(await outcomeOf(hasCamera())).toBe(outcome)
})

it('sizes the pop-up menu by its longest title', () => {
  const screen = { windowWidth: 390, safeAreaTop: 47 }
  expect(popupPlace(['Tag', '1234567890'], screen)).toEqual({ x: 360, y: 82, width: 140, height: 82 })
  expect(popupPlace(['Tag'], screen)).toMatchObject({ width: 100, height: 41 })
})

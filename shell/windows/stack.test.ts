import { beforeEach, expect, it, vi } from 'vitest'
import { closeGroup, findFrame, hideFrame, openFrame, openGroup, raiseFrame, selectTab } from './frames'
import {
  backTo,
  closeAll,
  closeWindow,
  findWindow,
  frontPage,
  frontWindow,
  mainPage,
  openWindow,
  pages,
  pagesOf,
  restart,
  windows,
} from './stack'

const open = (name: string, more: object = {}) => {
  openWindow({ name, url: name, ...more }, true)
  return findWindow(name)!
}
const stacked = () =>
  windows
    .filter(({ closed }) => !closed)
    .sort((a, b) => a.level - b.level)
    .map(({ name }) => name)

vi.useFakeTimers()
beforeEach(() => {
  closeAll()
  vi.runAllTimers()
  restart()
})

it.each([
  { again: {}, loads: false },
  { again: { url: 'order.html' }, loads: false },
  { again: { pageParam: { id: 2 } }, loads: true },
  { again: { url: 'receipt' }, loads: true },
  { again: { reload: true }, loads: true },
])('raises an open window of the same name; with $again it loads: $loads', ({ again, loads }) => {
  const order = open('order', { pageParam: { id: 1 } })
  const page = mainPage(order)
  openFrame(order, { name: 'calendar', url: 'calendar' })
  open('member')

  open('order', { pageParam: { id: 1 }, ...again })

  expect(stacked()).toEqual(['root', 'member', 'order'])
  expect(mainPage(order) === page).toBe(!loads)
  expect(!!findFrame(order, 'calendar')).toBe(!loads)
})

it('closes windows from below, by name and back to one, but never the root', () => {
  const [order] = [open('order'), open('pay'), open('receipt'), open('print')]
  closeWindow(order)
  closeWindow(order)
  expect(stacked()).toEqual(['root', 'pay', 'receipt', 'print'])
  backTo('gone')
  backTo('pay')
  expect(stacked()).toEqual(['root', 'pay'])
  backTo('root')
  closeWindow(frontWindow.value!)
  expect(stacked()).toEqual(['root'])
})

it('lets a closed page finish before its document goes', () => {
  closeWindow(open('order'))
  expect(pages.map(({ address, closed }) => [address, closed])).toContainEqual(['order', true])
  vi.runAllTimers()
  expect(pages.map(({ address }) => address)).toEqual(['homeTabs2_index'])
  expect(windows.map(({ name }) => name)).toEqual(['root'])
})

it('shows an open frame again without loading it, above the others', () => {
  const window = open('order')
  openFrame(window, { name: 'calendar', url: 'calendar', pageParam: { day: 1 } })
  const calendar = findFrame(window, 'calendar')!
  openFrame(window, { name: 'filter', url: 'filter' })
  hideFrame(calendar, { type: 'push', subType: 'from_bottom' })
  expect(frontPage.value?.frameName).toBe('filter')

  openFrame(window, { name: 'calendar', url: 'other', pageParam: { day: 2 } })
  expect(frontPage.value).toBe(calendar)
  expect(calendar).toMatchObject({ address: 'calendar', pageParam: '{"day":1}', hidden: false })

  raiseFrame(findFrame(window, 'filter')!)
  expect(frontPage.value?.frameName).toBe('filter')
  open('member')
  openFrame(window, { name: 'login', url: 'login' })
  expect(frontPage.value?.address).toBe('member')
})

it('loads a tab when it is first selected, and again when asked to', () => {
  const root = findWindow('root')!
  const tabs = () => pagesOf(root).filter(({ frameName }) => frameName.startsWith('frame'))
  const shown = () => tabs().flatMap(({ address, hidden }) => (hidden ? [] : address))
  const frames = ['home', 'orders', 'mine'].map((url, index) => ({ name: `frame${index}`, url }))
  const group = { name: 'tabs', rect: { x: 0, y: 0, w: 0, h: 0 }, swipe: false, preload: 0, frames }

  const home = openGroup(root, group)
  const orders = selectTab(root, 'tabs', 1, { reload: true })
  expect(tabs()).toEqual([home, orders])
  expect(shown()).toEqual(['orders'])

  expect(selectTab(root, 'tabs', 0)).toBe(home)
  expect(selectTab(root, 'tabs', 1)).toBe(orders)
  expect(selectTab(root, 'tabs', 1, { reload: true })).not.toBe(orders)
  selectTab(root, 'tabs', 0, { url: 'employee.html' })
  expect(shown()).toEqual(['employee'])

  openGroup(root, group)
  expect(shown()).toEqual(['home'])
  closeGroup(root, 'tabs')
  closeGroup(root, 'tabs')
  expect(tabs()).toEqual([])
  expect(() => openGroup(root, { ...group, frames: [] })).toThrow('has no frames')
})

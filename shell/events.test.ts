// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import type { Caller } from './caller'
import { eventsOf, tell } from './events'

vi.useFakeTimers()

const closings: Array<() => void> = []
afterEach(() => closings.splice(0).forEach((close) => close()))

function openPage(windowName: string) {
  let close = () => {}
  const caller: Caller = {
    iframe: document.createElement('iframe'),
    document,
    window,
    windowName,
    frameName: '',
    onClose: (fn) => (close = fn),
    emit: () => {},
  }
  const events = eventsOf(caller)
  closings.push(close)
  return { ...events, close }
}

it('delivers later, in order, a copy of its own to every listener', () => {
  const [order, member] = [openPage('order'), openPage('member')]
  const heard: unknown[] = []
  const spoil = ({ name, value }: { name: string; value?: { day: unknown } }) => {
    heard.push([name, value?.day])
    if (value) value.day = 'spoilt'
  }
  order.on('saved', spoil)
  order.on('saved', spoil)
  member.on('saved', spoil)
  member.on('closed', (event) => heard.push(event))

  const value = { day: new Date(0) }
  order.send('saved', value)
  order.send('closed')
  value.day = new Date(1)
  expect(heard).toEqual([])
  vi.runAllTimers()
  const text = '1970-01-01T00:00:00.000Z'
  expect(heard).toEqual([['saved', text], ['saved', text], ['saved', text], { name: 'closed' }])
})

it('ends one listener, all of a name in the page, or all of a closed page', () => {
  const [order, member] = [openPage('order'), openPage('member')]
  const heard: string[] = []
  const first = () => heard.push('first')
  order.on('resume', first)
  order.on('resume', () => heard.push('second'))
  const end = order.on('resume', () => heard.push('third'))
  member.on('resume', () => heard.push('member'))
  const resume = () => {
    heard.length = 0
    const isHeard = tell({ name: 'resume' })
    vi.runAllTimers()
    return isHeard && heard
  }

  expect(resume()).toEqual(['first', 'second', 'third', 'member'])
  order.off('resume', first)
  end()
  expect(resume()).toEqual(['second', 'member'])
  order.off('resume')
  expect(resume()).toEqual(['member'])
  member.send('resume')
  member.close()
  vi.runAllTimers()
  expect(resume()).toBe(false)
})

import { beforeEach, expect, it, vi } from 'vitest'
import type { BarWindowOptions, ShellEvent } from '@/shell/types'
import { closeApp, openTabLayout } from './windows'

const { shell, listeners } = vi.hoisted(() => {
  const listeners = new Map<string, (event: ShellEvent) => void>()
  const shell = {
    windows: { openWithBar: vi.fn<(options: BarWindowOptions) => void>() },
    events: { on: (name: string, fn: (event: ShellEvent) => void) => listeners.set(name, fn) },
    ui: { toast: vi.fn(), endToast: vi.fn() },
    device: { exit: vi.fn() },
  }
  return { shell, listeners }
})
vi.mock('../shell/shell', () => ({ getShell: () => shell }))

beforeEach(() => void vi.clearAllMocks())

it('opens the page of the name, with the usual bar but for what the caller changes', () => {
  openTabLayout({
    name: 'member_detail_index',
    title: 'An',
    pageParam: { MemberID: '7' },
    navigationBar: { color: '#000', rightButtons: [{ text: 'Edit' }] },
  })
  expect(shell.windows.openWithBar).toHaveBeenCalledWith(
    expect.objectContaining({
      url: 'member_detail_index',
      title: 'An',
      pageParam: { MemberID: '7' },
      navigationBar: {
        background: '#8945c3',
        shadow: '#8945c3',
        color: '#000',
        leftButtons: [{ iconPath: 'widget://assets/images/toolbar/toolbar-return.png' }],
        rightButtons: [{ text: 'Edit' }],
      },
    }),
  )
})

it('ends the app at the second press of the back key within 1.5 seconds', () => {
  vi.useFakeTimers()
  closeApp()
  const pressAfter = (pause: number) => {
    vi.advanceTimersByTime(pause)
    listeners.get('keyback')!({ name: 'keyback' })
  }
  pressAfter(0)
  pressAfter(2000)
  expect(shell.ui.toast).toHaveBeenCalledTimes(2)
  expect(shell.device.exit).not.toHaveBeenCalled()
  pressAfter(1000)
  expect(shell.device.exit).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})

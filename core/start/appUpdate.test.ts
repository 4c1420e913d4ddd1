import { beforeEach, expect, it, vi } from 'vitest'
import { appUpdater } from './appUpdate'

const { shell, updates } = vi.hoisted(() => {
  const updates = { checkUpdate: vi.fn(), checkSmartUpdate: vi.fn(), startSmartUpdate: vi.fn() }
  const shell = {
    modules: { get: () => updates },
    ui: { alert: vi.fn(), confirm: vi.fn(), toast: vi.fn() },
    device: { systemType: 'android' },
    files: { install: vi.fn(), download: vi.fn() },
  }
  return { shell, updates }
})
vi.mock('../shell/shell', () => ({ getShell: () => shell }))

beforeEach(() => void vi.resetAllMocks())

it.each([
  { systemType: 'iOS', source: 'https://a.example/app', installs: 'https://a.example/app' },
  { systemType: 'android', source: 'https://a.example/app', installs: '/cache/app' },
  { systemType: 'android', source: 'http://a.example/app', installs: undefined },
])('installs from $source on $systemType: $installs', async ({ systemType, source, installs }) => {
  shell.device.systemType = systemType
  shell.ui.confirm.mockResolvedValue({ button: 1 })
  shell.files.download.mockImplementation((_options, report) => report({ state: 1, path: '/cache/app' }))
  updates.checkUpdate.mockImplementation((_options, done) => done({ update: true, closed: false, source }))
  appUpdater.checkUpdate()
  if (installs) await vi.waitFor(() => expect(shell.files.install).toHaveBeenCalledExactlyOnceWith(installs))
  else await vi.waitFor(() => expect(shell.ui.alert).toHaveBeenCalled())
  expect(shell.files.install).toHaveBeenCalledTimes(installs ? 1 : 0)
})

it('starts one small update at a time, and another after a failure', () => {
  updates.checkSmartUpdate.mockImplementation((_options, done) => done({ packages: ['pages'] }))
  appUpdater.updateApplication()
  appUpdater.updateApplication()
  expect(updates.startSmartUpdate).toHaveBeenCalledTimes(1)

  const report = updates.startSmartUpdate.mock.lastCall![1]
  report(undefined, { msg: 'No space' })
  appUpdater.updateApplication()
  expect(updates.startSmartUpdate).toHaveBeenCalledTimes(2)
})

import { beforeEach, expect, it, vi } from 'vitest'
import type { Session } from '@/core/backend/session'
import { createHomeStart } from './homeStart'

vi.mock('@/core/ui/toast')

const consent = vi.hoisted(() => ({ given: true }))
vi.mock('@/core/shell/privacyConsent', () => ({ isPrivacyAgreed: () => consent.given }))

/** A home whose steps are noted; `fail` and `wait` change the next opening. */
function setUp() {
  const steps: string[] = []
  const home = { signedIn: true, fail: false, wait: Promise.resolve() }
  const start = createHomeStart({
    getSession: async () => (home.signedIn ? ({ token: 't' } as Session) : undefined),
    launch: async () => steps.push('launch'),
    async open(_session, force) {
      steps.push(force ? 'open anew' : 'open')
      await home.wait
      if (home.fail) throw new Error('no stores')
    },
    welcomeBack: async () => steps.push('welcome'),
    holdTaps: () => steps.push('hold'),
    releaseTaps: () => steps.push('release'),
  })
  return { ...start, home, take: () => steps.splice(0) }
}

beforeEach(() => {
  consent.given = true
  vi.spyOn(console, 'info').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it('opens once, and anew when that is asked for, with one launch in all', async () => {
  const { initializeHome, take } = setUp()
  await Promise.all([initializeHome(), initializeHome(true)])
  expect(take()).toEqual(['hold', 'launch', 'open', 'release'])
  await initializeHome()
  expect(take()).toEqual([])
  await initializeHome(true)
  expect(take()).toEqual(['hold', 'open anew', 'release'])
})

it('waits for the consent and the sign-in', async () => {
  const { initializeHome, home, take } = setUp()
  consent.given = false
  await initializeHome(true)
  consent.given = true
  home.signedIn = false
  await initializeHome(true)
  expect(take()).toEqual(['hold', 'hold'])
  home.signedIn = true
  await initializeHome()
  expect(take()).toEqual(['hold', 'launch', 'open', 'release'])
})

it('keeps tapped notices through a failure, until the next attempt succeeds', async () => {
  const { initializeHome, resumePushNavigation, home, take } = setUp()
  home.fail = true
  await initializeHome()
  await resumePushNavigation()
  expect(take()).toEqual(['hold', 'launch', 'open'])
  home.fail = false
  await initializeHome(true)
  expect(take()).toEqual(['hold', 'launch', 'open anew', 'release'])
})

it('follows tapped notices after the welcome, unless the home is being opened', async () => {
  const { initializeHome, resumePushNavigation, home, take } = setUp()
  await initializeHome()
  take()
  await Promise.all([resumePushNavigation(), resumePushNavigation()])
  expect(take()).toEqual(['hold', 'welcome', 'release'])

  let open = () => {}
  home.wait = new Promise((resolve) => (open = resolve))
  const back = resumePushNavigation()
  const again = initializeHome(true)
  await back
  expect(take()).toEqual(['hold', 'welcome', 'hold', 'open anew'])
  open()
  await again
  expect(take()).toEqual(['release'])
})

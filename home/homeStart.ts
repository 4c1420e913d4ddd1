import { isPrivacyAgreed } from '@/core/shell/privacyConsent'
import type { Session } from '@/core/backend/session'
import { reportFailure } from '@/core/ui/failures'

interface Steps {
  /** Who is signed in, if anybody. */
  getSession: () => Promise<Session | undefined>
  /** What comes before the home opens for the first time. */
  launch: () => Promise<unknown>
  open: (session: Session, force: boolean) => Promise<unknown>
  /** What the user sees on coming back to the app. */
  welcomeBack: () => Promise<unknown>
  /** Tapped notices wait from the first to the second. */
  holdTaps: () => void
  releaseTaps: () => void
}

/**
 * Brings the home up once somebody has signed in and has accepted the privacy policy, and opens it anew when that is
 * asked for. Only one of its roads runs at a time.
 */
export function createHomeStart({ getSession, launch, open, welcomeBack, holdTaps, releaseTaps }: Steps) {
  let homeInitialized = false
  let initialization: Promise<void> | undefined
  let resuming: Promise<void> | undefined

  const releaseWhenReady = () => {
    if (homeInitialized && !initialization) releaseTaps()
  }

  async function build(force: boolean) {
    if (!isPrivacyAgreed()) return
    const session = await getSession()
    if (!session) return
    if (!homeInitialized) await launch()
    await open(session, force)
    homeInitialized = true
    console.info('push_home_ready')
  }

  async function run(force: boolean) {
    holdTaps()
    try {
      await build(force)
    } catch (error) {
      homeInitialized = false
      reportFailure(error)
    }
    initialization = undefined
    releaseWhenReady()
  }

  async function comeBack() {
    holdTaps()
    await welcomeBack()
    resuming = undefined
    releaseWhenReady()
  }

  return {
    /** With `force`, also when the home is there already. Who calls while one runs waits for that one. */
    async initializeHome(force = false) {
      if (!initialization && homeInitialized && !force) return
      await (initialization ??= run(force))
    },

    async resumePushNavigation() {
      if (!homeInitialized || initialization) return
      await (resuming ??= comeBack())
    },
  }
}

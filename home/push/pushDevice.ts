/*
 * Registers the phone with the backend for push notices, and passes on to the pages the notices
 * that arrive or are tapped. `registerPushSafely` goes through consent, receiver, registration id
 * and POST in that order, and gives up with false when a step yields nothing or fails. The
 * receiver hands its events to `receive`, which drops repeated arrivals and gives taps to
 * `pushTaps`, where they wait until the home is ready. The receiver flag and the remembered ids
 * belong to the module, so repeated registrations share them.
 */
import { httpClient } from '@/core/backend/http'
import { i18nState } from '@/core/language/language'
import { getShell, sendEvent } from '@/core/shell/shell'
import type { ShellModules } from '@/shell/types'
import { logFailure } from '@/core/ui/failures'
import { isCode } from '@/core/values/codes'
import {
  ARRIVED,
  buildMobRegistration,
  createClickScriptDispatcher,
  getClickedPushPayload,
  getMobPushPayload,
  performClickAction,
  shouldUseMobPush,
  type PushContext,
} from './pushHelpers'

type PushModule = ShellModules['tsrMobPush']

const ATTEMPTS = 5
const ANSWER_LIMIT = 10_000
const PAUSE = 2000
const REMEMBERED = 200

/** Taps on notices, in the order in which they came. The home says when it can follow them. */
export const pushTaps = createClickScriptDispatcher((payload, context: PushContext) => {
  // An error must not leave this handler: `markReady` empties its queue before it replays the
  // taps, so a throw at one tap would lose those behind it.
  try {
    return performClickAction(payload, context)
  } catch (error) {
    logFailure(error)
    return false
  }
})

/** The phone's system may deliver a notice twice. */
const recentIDs = new Set<string>()

/**
 * A notice with a blank or missing id counts as new each time, so it is shown twice rather than
 * lost.
 */
function isNew(messageId: unknown) {
  const id = String(messageId ?? '').trim()
  if (!id) return true
  if (recentIDs.has(id)) return false
  recentIDs.add(id)
  // A Set iterates in the order of insertion, so its first value is the oldest id. The 201st id
  // pushes out the first.
  if (recentIDs.size > REMEMBERED) recentIDs.delete(recentIDs.values().next().value!)
  return true
}

function receive(event: { action: number }) {
  if (isCode(event?.action, ARRIVED)) {
    const payload = getMobPushPayload(event, ARRIVED)
    if (payload && isNew(payload.messageId)) sendEvent('push_message_received', payload)
    return
  }
  const payload = getClickedPushPayload(event)
  if (!payload) return
  pushTaps.dispatch(payload)
  sendEvent('push_message_clicked', payload)
}

/**
 * Stays false when the module has no `addpushReceiver` or when it throws, so that a later
 * registration tries again.
 */
let receiving = false

function installReceiver(push: PushModule) {
  if (receiving) return
  try {
    if (getShell()?.device.systemType.toLowerCase() === 'ios') push.setAPNsForProduction?.({ isPro: true })
    if (!push.addpushReceiver) return
    push.addpushReceiver({}, receive)
    receiving = true
  } catch (error) {
    logFailure(error)
  }
}

const reportConsent = (push: PushModule) =>
  new Promise<void>((resolve, reject) => {
    // A throw inside the executor rejects the promise, so it reaches the `catch` of
    // `registerPushSafely` like a refused consent.
    if (!push.submitPolicyGrantResult) throw new Error('The push module cannot be told of the consent.')
    push.submitPolicyGrantResult({ granted: true }, (_answer, error) => (error ? reject(error) : resolve()))
  })

/** The module's name for this phone: empty when it has none yet, nothing when it does not answer. */
const askRegistrationID = (push: PushModule) =>
  new Promise<string | undefined>((resolve) => {
    // Only the first `resolve` counts. The timer resolves with `undefined`, which differs from the
    // empty string of a module that answers without an id.
    setTimeout(resolve, ANSWER_LIMIT)
    push.getRegistrationID!({}, (answer) => resolve(String(answer?.regId ?? '').trim()))
  })

async function findRegistrationID(push: PushModule) {
  for (let attempt = 1; ; attempt++) {
    const id = await askRegistrationID(push)
    // Only an empty answer is worth another attempt. Silence has already cost ten seconds and ends
    // the search at once.
    if (id !== '' || attempt === ATTEMPTS) return id
    await new Promise((resolve) => setTimeout(resolve, PAUSE))
  }
}

/** Tells the backend how notices reach this phone; false when they cannot. */
export async function registerPushSafely() {
  const shell = getShell()
  if (!shell || !shouldUseMobPush(shell.device.systemType)) return false
  try {
    const push = shell.modules.get('tsrMobPush')
    if (!push) return false
    await reportConsent(push)
    if (!push.getRegistrationID) return false
    // Installed before the search for the id, so the receiver stays in place even when no id is
    // found.
    installReceiver(push)
    const id = await findRegistrationID(push)
    if (!id) return false
    const { timeZone } = Intl.DateTimeFormat().resolvedOptions()
    const data = buildMobRegistration(shell.device, id, i18nState.locale, timeZone)
    await httpClient({ url: '/push/device/register', method: 'POST', data, hideRequestLog: true })
    return true
  } catch (error) {
    logFailure(error)
    return false
  }
}

import { getShell } from './shell'

let agreed = false

/** Whether this page knows that the user has accepted the privacy policy. Each page finds out for itself. */
export const isPrivacyAgreed = () => agreed

export function markPrivacyAgreed() {
  agreed = true
  return true
}

/** The user accepts the privacy policy: the shell records it, and every page hears of it. */
export async function agreePrivacy() {
  const shell = getShell()
  if (!shell) throw new Error('Privacy API is unavailable')
  await shell.device.recordConsent()
  markPrivacyAgreed()
  shell.events.send('privacy_consent_granted', { agreed: true })
  return true
}

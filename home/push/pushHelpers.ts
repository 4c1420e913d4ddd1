import { parseJsonObject } from '@/core/shell/preferences'
import { openTabLayout } from '@/core/ui/windows'
import type { Device } from '@/shell/types'
import { uncheckedPageName } from '@/core/shell/pages'

// What the backend and the push module call a phone's system, and the way that notices take.
const PLATFORMS: Record<string, number | undefined> = { ios: 1, android: 2 }
const MOB = 1
const OTHER_PROVIDER = 2

export const ARRIVED = 1
const TAPPED = 2

const clean = (text: unknown) => String(text ?? '').trim()

const resolveMobPlatform = (systemType: string) => PLATFORMS[clean(systemType).toLowerCase()] ?? 0
export const shouldUseMobPush = (systemType: string) => resolveMobPlatform(systemType) !== 0

type PhoneFacts = Pick<Device, 'systemType' | 'deviceId' | 'appVersion' | 'systemVersion'>

/** What the backend has to know to send notices to this phone. Throws where something that it needs is missing. */
export function buildPushRegistration(
  device: PhoneFacts,
  provider: number,
  registrationId: string,
  locale: string,
  timeZone: string,
) {
  const platform = resolveMobPlatform(device.systemType)
  const isKnownWay = provider === MOB || (provider === OTHER_PROVIDER && platform === PLATFORMS.android)
  if (!platform || !isKnownWay) throw new Error(`No notices for ${device.systemType} by provider ${provider}.`)
  const needed = {
    installId: clean(device.deviceId),
    registrationId: clean(registrationId),
    locale: clean(locale),
    timeZone: clean(timeZone),
  }
  const missing = Object.entries(needed).find(([, value]) => !value)
  if (missing) throw new Error(`The push registration lacks its ${missing[0]}.`)
  const { VITE_APP_ID_IOS, VITE_APP_ID_ANDROID } = import.meta.env
  return {
    ...needed,
    platform,
    provider,
    appId: clean(platform === PLATFORMS.ios ? VITE_APP_ID_IOS : VITE_APP_ID_ANDROID),
    appVersion: clean(device.appVersion),
    osVersion: clean(device.systemVersion),
  }
}

export const buildMobRegistration = (device: PhoneFacts, registrationId: string, locale: string, timeZone: string) =>
  buildPushRegistration(device, MOB, registrationId, locale, timeZone)

const FIELDS = ['messageId', 'type', 'businessId', 'clickScript', 'title', 'content'] as const

/** What a notice says. A field without a value is left out. */
export type PushPayload = Partial<Record<(typeof FIELDS)[number], unknown>>

const asRecord = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Record<string, unknown>) : undefined

/** The notice in an event of the push module, if it is one of the given kind. */
export function getMobPushPayload(event: unknown, action: number): PushPayload | undefined {
  const report = asRecord(event)
  if (!report || Number(report.action) !== action) return
  const own = action === ARRIVED ? report.onNotifyMessageReceive : report.onNotifyMessageOpenedReceive
  const message = asRecord(own || report.result)
  if (!message) return
  const extras = asRecord(message.extrasMap) ?? {}
  const fields = FIELDS.map((name) => [name, extras[name] ?? message[name]]).filter(([, value]) => clean(value))
  return fields.length ? Object.fromEntries(fields) : undefined
}

export const getClickedPushPayload = (event: unknown) => getMobPushPayload(event, TAPPED)

/** Taps on notices wait here until the home can follow them. */
export function createClickScriptDispatcher<Context>(handler: (payload: PushPayload, context: Context) => boolean) {
  let ready: { context: Context } | undefined
  const waiting: PushPayload[] = []
  return {
    markNotReady() {
      ready = undefined
    },
    dispatch(payload: PushPayload) {
      if (ready) return handler(payload, ready.context)
      waiting.push(payload)
      return false
    },
    markReady(context: Context) {
      ready = { context }
      for (const payload of waiting.splice(0)) handler(payload, context)
    },
  }
}

/** What a tapped notice can move. */
export interface PushContext {
  switchTab: (href: string) => void
}

/** Follows a tapped notice. It comes from outside, so it can name a page or a tab, and nothing else. */
export function performClickAction({ clickScript }: PushPayload, { switchTab }: PushContext) {
  const script = clean(clickScript)
  if (!script) return false
  const { action, name, title, pageParam = {}, href } = asRecord(parseJsonObject(script)) ?? {}
  if (action === 'openPage' && typeof name === 'string' && /^\w+$/.test(name) && asRecord(pageParam)) {
    openTabLayout({ name: uncheckedPageName(name), title: clean(title), pageParam: pageParam as object })
    return true
  }
  if (action === 'switchTab' && typeof href === 'string' && href) {
    switchTab(href)
    return true
  }
  console.error('A tapped notice names no action that the app knows.')
  return false
}

/**
 * Turns the phone's report, whatever its shape, into the cards and counts for the settings page.
 * Entries that are objects become cards through cardOf, then cards without an id and those that do
 * not apply are dropped. The counts come from the cards that are left, so they agree with what is
 * shown.
 */
const STATUSES = ['enabled', 'disabled', 'recommended', 'notApplicable'] as const

const asText = (value: unknown) => String(value ?? '')
const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

function cardOf(item: Record<string, unknown>, text: (key: string) => string) {
  const id = asText(item.id).trim()
  const action = asText(item.action).trim()
  // An unknown status counts as 'recommended', so a setting reported as 'odd' still gets a card.
  const status = STATUSES.find((known) => known === item.status) ?? 'recommended'
  return {
    id,
    status,
    statusText: text(`status.${status}`),
    title: text(`item.${id}.title`),
    description: text(`item.${id}.description`),
    /** The phone could tell the setting for certain. */
    exact: Boolean(item.detectable),
    action,
    canOpen: action !== '',
  }
}

/** What the page shows of the phone's report, which may be anything. */
export function buildNotificationSettingsViewModel(report: unknown, text: (key: string) => string) {
  const { platform, manufacturer, vendor, items } = isRecord(report) ? report : {}
  // The check for objects has to come before cardOf, which would throw on null. The id is tested
  // after trimming, so one of spaces only is dropped too.
  const cards = (Array.isArray(items) ? items : [])
    .filter(isRecord)
    .map((item) => cardOf(item, text))
    .filter(({ id, status }) => id && status !== 'notApplicable')
  const count = (wanted: string) => cards.filter(({ status }) => status === wanted).length
  return {
    platform: asText(platform).toLowerCase(),
    manufacturer: asText(manufacturer),
    vendor: asText(vendor),
    items: cards,
    issueCount: count('disabled'),
    recommendationCount: count('recommended'),
  }
}

import { localizeMerchantBrand } from '../region/merchantBrandRules'
import { fillPlaceholders, findTextIn } from './language'

// The phone decides which settings it reports, so these keys are only known at run time.
const findText = (language: string, key: string) => findTextIn(language, `notification-settings.${key}`)

/** A setting without texts of its own gets the general ones. */
export function notificationSettingsText(language: string, key: string, merchantCountry: string) {
  const text = findText(language, key) ?? findText(language, key.replace(/^item\..+\./, 'item.other.')) ?? key
  return localizeMerchantBrand(text, merchantCountry)
}

export const formatNotificationSettingsText = (
  language: string,
  key: string,
  parameters: Record<string, unknown>,
  merchantCountry: string,
) => fillPlaceholders(notificationSettingsText(language, key, merchantCountry), parameters, language)

/** Prefers the platform's own description: browsers keep the setting in another place than phones. */
export function notificationSettingsDescription(
  language: string,
  id: string,
  { platform }: { platform: string },
  merchantCountry: string,
) {
  const ownKey = `item.${id}.${platform}Description`
  const key = findText(language, ownKey) ? ownKey : `item.${id}.description`
  return notificationSettingsText(language, key, merchantCountry)
}

import { isChinaMerchant, normalizeMerchantCountry } from '@/core/region/regionRules'

/** A merchant whose country is not known counts as one in mainland China. */
export const isAbroad = (country: unknown) => !!normalizeMerchantCountry(country) && !isChinaMerchant(country)

export const withoutBlanks = (text: string) => text.replace(/\s/g, '')

/** Returns the name to save. Chinese names have no blanks, others keep the inner ones. An unedited name stays as it is. */
export function nameToSave(typed: string, { abroad, stored }: { abroad: boolean; stored?: string }) {
  if (typed === stored) return typed
  return abroad ? typed.trim() : withoutBlanks(typed)
}

export const MAIL_LENGTH = 100

/** The address is optional, so an empty one is valid. */
export const isValidMail = (mail: string) =>
  !mail || (mail.length <= MAIL_LENGTH && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(mail))

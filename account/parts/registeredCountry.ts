import { readPreference, writePreference } from '@/core/shell/preferences'
import { sendEvent } from '@/core/shell/shell'
import { logFailure } from '@/core/ui/failures'

const KEY = 'registered_country'

/** Whose calling code belongs to the number that was last registered on this phone. The login page starts with it. */
export const registeredCountry = {
  read: () => readPreference(KEY),

  async note(countryCode: string) {
    await writePreference(KEY, countryCode).catch(logFailure)
    sendEvent('merchant_registered')
  },
}

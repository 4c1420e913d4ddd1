import { httpClient } from '@/core/http'
import { i18nState } from '@/core/language'
import { createRegistrationCountryLoader, type RegistrationCountry } from '@/core/registrationCountryLoader'

/** The countries where merchants can register, named in the page's language. */
export const createCountryLoader = () =>
  createRegistrationCountryLoader(
    ({ timeout }) =>
      httpClient<RegistrationCountry[], { detectedCountryCode?: string }>({
        url: '/userApi/registrationCountries',
        timeout,
      }),
    () => i18nState.locale,
  )

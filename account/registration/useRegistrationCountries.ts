import { ref, shallowRef, watch } from 'vue'
import { httpClient } from '@/core/backend/http'
import { i18nState } from '@/core/language/language'
import { createRegistrationCountryLoader, type RegistrationCountry } from '@/core/backend/registrationCountryLoader'

/** The countries where merchants can register, in the page's language. A failed load leaves those that were there. */
export function useRegistrationCountries(
  onLoad: (countries: RegistrationCountry[], detectedCountryCode?: string) => void,
) {
  const countries = shallowRef<RegistrationCountry[]>([])
  const countryLoading = ref(false)
  const countryLoadFailed = ref(false)

  const loader = createRegistrationCountryLoader(
    ({ timeout }) =>
      httpClient<RegistrationCountry[], { detectedCountryCode?: string }>({
        url: '/userApi/registrationCountries',
        timeout,
      }),
    () => i18nState.locale,
  )

  async function loadCountries() {
    countryLoading.value = true
    countryLoadFailed.value = false
    const result = await loader.load(countries.value)
    if (result.stale) return
    countryLoading.value = false
    countryLoadFailed.value = result.failed
    countries.value = result.countries
    if (!result.failed) onLoad(result.countries, result.detectedCountryCode)
  }

  watch(() => i18nState.locale, loadCountries, { immediate: true })

  return { countries, countryLoading, countryLoadFailed, loadCountries }
}

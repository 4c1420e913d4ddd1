import { until } from '@vueuse/core'
import { isValidPhoneNumber } from 'libphonenumber-js/mobile'
import { computed, type Ref } from 'vue'
import { buildLoginAccount, resolveLoginCallingCountry } from '@/core/region/loginAccountRules'
import { useShellEvent } from '@/core/shell/shell'
import { ShownFailure } from '@/core/ui/failures'
import { useRegistrationCountries } from '../registration/useRegistrationCountries'
import { findCallingCountry } from './callingCodes'
import { registeredCountry } from './registeredCountry'

/**
 * For `<AccountField>`: the countries to choose from. Without a choice, the one of the last registration counts, or else
 * the one where the user is.
 */
export function useCallingCountry(callingCountryCode: Ref<string>) {
  const { countries, countryLoading, loadCountries } = useRegistrationCountries((list, detected) => {
    if (callingCountry.value) return
    callingCountryCode.value = resolveLoginCallingCountry(list, registeredCountry.read() ?? detected)
  })
  useShellEvent('merchant_registered', () => (callingCountryCode.value = registeredCountry.read() ?? ''))
  const callingCountry = computed(() => findCallingCountry(countries.value, callingCountryCode.value))

  /**
   * The account of a number as it was typed. Abroad, it is another one without its calling code, so a quick user waits for
   * the countries, and they are asked for again if they could not be had. Without them, only numbers in mainland China and
   * those with "+" are complete: any other would be called unknown, or its password wrong.
   */
  async function accountOf(number: string) {
    if (countryLoading.value) await until(countryLoading).toBe(false)
    if (!countries.value.length) await loadCountries()
    if (!countries.value.length && /^[\d\s()./-]+$/.test(number) && !isValidPhoneNumber(number, 'CN')) {
      throw new ShownFailure('The countries could not be loaded.')
    }
    return buildLoginAccount(callingCountry.value?.countryCode, callingCountry.value?.callingCode, number)
  }

  return { countries, countryLoading, loadCountries, accountOf }
}

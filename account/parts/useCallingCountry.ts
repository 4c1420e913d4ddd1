import { until } from '@vueuse/core'
import { isValidPhoneNumber } from 'libphonenumber-js/mobile'
import { computed, type Ref } from 'vue'
import { buildLoginAccount, resolveLoginCallingCountry } from '@/core/region/loginAccountRules'
import { ShownFailure } from '@/core/ui/failures'
import { useRegistrationCountries } from '../registration/useRegistrationCountries'
import { findCallingCountry } from './callingCodes'

/** For `<AccountField>`: the countries to choose from. Without a choice, the one where the user is counts. */
export function useCallingCountry(callingCountryCode: Ref<string>) {
  const { countries, countryLoading, loadCountries } = useRegistrationCountries((list, detected) => {
    if (!callingCountry.value) callingCountryCode.value = resolveLoginCallingCountry(list, detected)
  })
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

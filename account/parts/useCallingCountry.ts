import { computed, type Ref } from 'vue'
import { buildLoginAccount, resolveLoginCallingCountry } from '@/core/region/loginAccountRules'
import { useRegistrationCountries } from '../registration/useRegistrationCountries'
import { findCallingCountry } from './callingCodes'

/** For `<AccountField>`: the countries to choose from. Without a choice, the one where the user is counts. */
export function useCallingCountry(callingCountryCode: Ref<string>) {
  const { countries, countryLoading, loadCountries } = useRegistrationCountries((list, detected) => {
    if (!callingCountry.value) callingCountryCode.value = resolveLoginCallingCountry(list, detected)
  })
  const callingCountry = computed(() => findCallingCountry(countries.value, callingCountryCode.value))

  /** The account of a number as it was typed. */
  const accountOf = (number: string) =>
    buildLoginAccount(callingCountry.value?.countryCode, callingCountry.value?.callingCode, number)

  return { countries, countryLoading, loadCountries, accountOf }
}

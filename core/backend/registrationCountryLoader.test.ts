import { expect, it } from 'vitest'
import {
  createRegistrationCountryLoader,
  normalizeChinaRegionNames,
  type RegistrationCountries,
  type RegistrationCountry,
} from './registrationCountryLoader'

const country = (countryCode: string, countryName: string): RegistrationCountry => ({
  countryCode,
  countryName,
  callingCode: '1',
  smsRegistrationEnabled: true,
  timeZones: [],
})
const countries = [country('hk', 'Hong Kong'), country('TW', 'Taiwan'), country('US', 'United States')]

it.each([
  ['zh-CN', ['中国香港', '中国台湾', 'United States']],
  ['zh-Hant', ['中国香港', '中国台湾', 'United States']],
  ['zh-TW-x', ['中國香港', '中國台灣', 'United States']],
  ['zh-mo', ['中國香港', '中國台灣', 'United States']],
  ['en-US', ['Hong Kong', 'Taiwan', 'United States']],
  ['zhx', ['Hong Kong', 'Taiwan', 'United States']],
])('names the regions in %s', (locale, names) => {
  expect(normalizeChinaRegionNames(countries, locale).map(({ countryName }) => countryName)).toEqual(names)
})

it('delivers only the newest of overlapping loads', async () => {
  const answers: Array<(reply: RegistrationCountries) => void> = []
  const loader = createRegistrationCountryLoader(
    () => new Promise((resolve) => answers.push(resolve)),
    () => 'zh-CN',
  )
  const [first, second] = [loader.load(), loader.load()]
  answers[1]!({ data: [countries[0]!], detectedCountryCode: 'HK' })
  answers[0]!({ data: countries })
  expect(await first).toEqual({ stale: true })
  expect(await second).toEqual({
    stale: false,
    failed: false,
    countries: [country('hk', '中国香港')],
    detectedCountryCode: 'HK',
  })
})

it('falls back to what is shown already when a load fails', async () => {
  const loader = createRegistrationCountryLoader(() => Promise.reject(new Error('no network')))
  expect(await loader.load(countries)).toEqual({ stale: false, failed: true, countries })
  expect(await loader.load()).toEqual({ stale: false, failed: true, countries: [] })
})

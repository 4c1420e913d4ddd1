import { expect, it } from 'vitest'
import { isChinaMerchant, normalizeMerchantCountry, normalizeRegionCode, resolveRegionApiBase } from './regionRules'

it.each([
  [' cn ', 'CN', 'CN'],
  ['hk', 'HK', 'HK'],
  ['US', 'US', ''],
  ['CHN', '', ''],
  ['C1', '', ''],
  [null, '', ''],
])('reads %o as country "%s" and region "%s"', (value, country, region) => {
  expect(normalizeMerchantCountry(value)).toBe(country)
  expect(normalizeRegionCode(value)).toBe(region)
  expect(isChinaMerchant(value)).toBe(country === 'CN')
})

it.each([
  [' https://Api-1.example.com:8443// ', 'https://Api-1.example.com:8443'],
  ['http://api.example.com', 'fallback'],
  ['https://api.example.com/v2', 'fallback'],
  ['https://api.example.com?x', 'fallback'],
  ['https://user@api.example.com', 'fallback'],
  ['https://my_api.example.com', 'fallback'],
  [undefined, 'fallback'],
])('calls the backend of %o at %s', (value, address) => {
  expect(resolveRegionApiBase(value, 'fallback')).toBe(address)
})

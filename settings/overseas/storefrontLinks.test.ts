/*
 * Covers the building of storefront URLs, the choice of pages by trade and the shortening of
 * links. `shorten` and `translate` are passed in, so the tests need no backend or language files,
 * and `String` as translator simply returns the key.
 */
import { expect, it, vi } from 'vitest'
import { buildStorefrontLinkRows, buildStorefrontUrl, getStorefrontPagesForIndustry } from './storefrontLinks'

const baseUrl = 'https://shop.example'

it.each([
  { path: 'a/b', merchantNO: 'M17', storeID: 5, tail: 'a/b?MerchantNO=M17&StoreID=5' },
  { path: '//a?Type=1', merchantNO: ' M17 ', storeID: ' 5', tail: 'a?Type=1&MerchantNO=M17&StoreID=5' },
  { path: 'a', merchantNO: 'M 1&7', storeID: -1, tail: 'a?MerchantNO=M%201%267' },
  { path: 'a', merchantNO: 17, storeID: ' ', tail: 'a?MerchantNO=17' },
  { path: 'a', merchantNO: 17, storeID: 0, tail: 'a?MerchantNO=17&StoreID=0' },
])('builds $tail', ({ tail, ...page }) => {
  expect(buildStorefrontUrl({ ...page, baseUrl })).toBe(`${baseUrl}/#/${tail}`)
})

it.each([
  { trade: ' CanYin ', last: ['promoter', 'takeoutPickup', 'dineIn', 'wifiMarketing'] },
  { trade: 'mei', last: ['promoter', 'wifiMarketing'] },
  { trade: undefined, last: ['promoter', 'wifiMarketing'] },
])('offers the pages of "$trade"', ({ trade, last }) => {
  // The first eight pages are common to every trade, so only the rest is compared.
  expect(
    getStorefrontPagesForIndustry(trade)
      .slice(8)
      .map(({ id }) => id),
  ).toEqual(last)
})

it('asks for all short links at once, and keeps their order', async () => {
  const replies: Array<() => void> = []
  // `unshift` puts the latest request first, so the replies arrive in reverse. Rows in the right
  // order then cannot be a result of the timing.
  const shorten = (url: string) => new Promise<string>((resolve) => replies.unshift(() => resolve(`short ${url}`)))
  const rows = buildStorefrontLinkRows({ merchantNO: 'M17', baseUrl, translate: String, shorten })
  // Ten is the twelve pages less the two for `canyin`. Nothing has been answered yet, so requests
  // sent one after another would show only 1 here.
  expect(replies).toHaveLength(10)
  for (const reply of replies) reply()
  expect((await rows)[0]).toEqual({
    id: 'storeHome',
    title: 'overseasWorkbench.onlineStore.links.storeHome',
    url: `short ${baseUrl}/#/pages/index/index?MerchantNO=M17`,
  })
})

it('asks for nothing without a merchant number, and fails as a whole with one', async () => {
  // Only the first call rejects. The blank merchant number must not use it up, so that the last
  // expectation still meets the failure.
  const shorten = vi.fn().mockResolvedValue('short').mockRejectedValueOnce(new Error('down'))
  const rows = await buildStorefrontLinkRows({ merchantNO: ' ', translate: String, shorten })
  expect(rows.map(({ url }) => url)).toEqual(Array(10).fill(''))
  expect(shorten).not.toHaveBeenCalled()
  await expect(buildStorefrontLinkRows({ merchantNO: 'M17', translate: String, shorten })).rejects.toThrow('down')
})

/*
 * Pins down the rules for picture addresses: which storage a country gets, which host counts as
 * abroad, how a small version is asked for and which key an address stands for. Every table feeds
 * one function, with no network involved.
 */
import { expect, it, vi } from 'vitest'

// The module reads the host once, while it loads. The stub therefore comes first and the import is
// dynamic; a static import would run before the stub.
vi.stubEnv('VITE_AWS_IMAGE_HOST', 'img.example.com')
const { buildThumbnailUrl, extractObjectKey, isAwsImageUrl, resolveStorageProvider } = await import('./imageUrlRules')

it.each([
  { country: undefined, provider: 'qiniu' },
  { country: ' cn ', provider: 'qiniu' },
  { country: 'HK', provider: 'aws' },
])('stores pictures of $country with $provider', ({ country, provider }) => {
  expect(resolveStorageProvider(country)).toBe(provider)
})

// Parsing lowercases the host, which is then compared whole, so a longer host with the same
// beginning fails. Without a scheme the text doesn't parse at all.
it.each([
  { address: 'https://IMG.example.com/a.jpg', isAws: true },
  { address: 'https://img.example.com.evil.com/a.jpg', isAws: false },
  { address: 'img.example.com/a.jpg', isAws: false },
])('$address is from abroad: $isAws', ({ address, isAws }) => {
  expect(isAwsImageUrl(address)).toBe(isAws)
})

// Height -5 and quality 0.5 aren't whole positive numbers, so 200 and 55 take their place. Abroad,
// an existing width is replaced where it stands and v=2 survives.
it.each([
  { address: ' ', small: '' },
  { address: 'https://q.cn/a.jpg', small: 'https://q.cn/a.jpg?imageView2/1/w/200/h/200/q/55' },
  { address: 'https://q.cn/a.jpg?x=1', small: 'https://q.cn/a.jpg?x=1&imageView2/1/w/200/h/200/q/55' },
  { address: 'https://q.cn/a.jpg?imageView2/1/w/9', small: 'https://q.cn/a.jpg?imageView2/1/w/9' },
  {
    address: 'https://q.cn/a.jpg',
    options: { width: '80', height: -5, quality: 0.5 },
    small: 'https://q.cn/a.jpg?imageView2/1/w/80/h/200/q/55',
  },
  {
    address: 'https://img.example.com/a.jpg?width=800&v=2',
    small: 'https://img.example.com/a.jpg?width=200&v=2&height=200&fit=cover&format=webp',
  },
])('makes $address small', ({ address, options, small }) => {
  expect(buildThumbnailUrl(address, options)).toBe(small)
})

// A lone "%" can't be decoded, so that key comes back as it was written.
it.each([
  { address: 'https://q.cn/shop/a%20b.jpg?imageView2/1', key: 'a b.jpg' },
  { address: 'https://q.cn/shop/', key: 'shop' },
  { address: 'shop/a.jpg?x=1', key: 'a.jpg' },
  { address: 'a.jpg', key: 'a.jpg' },
  { address: 'https://q.cn/50%.jpg', key: '50%.jpg' },
  { address: ' ', key: '' },
])('$address is stored under "$key"', ({ address, key }) => {
  expect(extractObjectKey(address)).toBe(key)
})

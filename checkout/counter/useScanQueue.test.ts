// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { useSideQueue } from './useScanQueue'

/** Scans all codes in one go, and returns what got into the cart. "new…" has to be looked up, and "off…" fails there. */
async function scan(codes: string) {
  const { queue, stepAside, queuePayment, codesAside, finishReading } = useSideQueue()
  const cart: string[] = []
  async function lookUp(code: string) {
    await new Promise((resolve) => setTimeout(resolve, 5))
    if (code.startsWith('off')) throw new Error('No network')
    queue(() => cart.push(code))
  }
  for (const code of codes.split(' ')) {
    if (code === 'pay') queuePayment((hadToWait) => cart.push(hadToWait ? 'pay late' : 'pay'))
    else queue(() => (/^(new|off)/.test(code) ? stepAside(code, () => lookUp(code)) : cart.push(code)))
  }
  await finishReading(() => {})
  expect(codesAside).toEqual([])
  return cart.join(' ')
}

it.each([
  ['tea soup tea', 'tea soup tea'],
  ['new1 tea new2 soup', 'tea soup new1 new2'],
  ['off tea new', 'tea new'],
  ['tea pay soup', 'tea pay soup'],
  ['new1 pay tea new2', 'tea new1 new2 pay late'],
])('%s: %s', async (codes, cart) => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await scan(codes)).toBe(cart)
})

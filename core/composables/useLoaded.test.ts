import { expect, it, vi } from 'vitest'
import { ShownFailure } from '../ui/failures'
import { $toast } from '../ui/toast'
import { useLoaded } from './useLoaded'

it.each([
  { what: 'a quick answer needs no notice', answer: 150, notice: { text: 'Loading' }, shown: [] },
  { what: 'a slow one shows it for the rest of the time', answer: 900, notice: { text: 'Loading' }, shown: [200, 900] },
  { what: 'taps are blocked at once', answer: 150, notice: { text: 'Loading', blocksTaps: true }, shown: [0, 150] },
])('$what', async ({ answer, notice, shown }) => {
  vi.useFakeTimers()
  const start = Date.now()
  const moments: number[] = []
  const note = () => void moments.push(Date.now() - start)
  vi.spyOn($toast, 'loading').mockImplementation(() => (note(), note))
  const { load } = useLoaded(
    () => new Promise((resolve) => setTimeout(resolve, answer)),
    () => notice,
  )
  void load()
  await vi.advanceTimersByTimeAsync(2000)
  expect(moments).toEqual(shown)
})

it('keeps what was loaded if another look fails, but not while a known change is missing', async () => {
  const fetch = vi.fn<() => Promise<number>>()
  const { loaded, failed, load, lookAgain } = useLoaded(fetch)
  const fail = () => fetch.mockRejectedValueOnce(new ShownFailure())
  fetch.mockResolvedValueOnce(550)
  await load()
  fail()
  await lookAgain()
  expect([loaded.value, failed.value]).toEqual([550, false])

  fail()
  await load()
  fail()
  await lookAgain()
  expect(failed.value).toBe(true)
  fetch.mockResolvedValueOnce(451)
  await lookAgain()
  expect([loaded.value, failed.value]).toEqual([451, false])
})

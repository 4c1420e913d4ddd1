import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useListPage } from './useListPage'

vi.mock('../shell/shell', () => ({ getShell: () => undefined, useShellEvent: () => {} }))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** An endless list that records its requests as "tab/keywords/start". */
async function openList(search: 'typing' | 'enter') {
  const asked: string[] = []
  const list = useListPage({
    filter: { Tag: 0 },
    search,
    length: 1,
    rowKey: (row: number) => row,
    async fetch({ Tag, start }, keywords) {
      asked.push(`${Tag}/${keywords}/${start}`)
      return [start]
    },
  })
  await vi.runAllTimersAsync()
  return { list, asked }
}

it('searches once after a pause in typing, and a change of filter takes the typed text along', async () => {
  const { list, asked } = await openList('typing')
  for (const text of ['a', 'an', 'ann ']) {
    list.keywords.value = text
    await vi.advanceTimersByTimeAsync(400)
  }
  await vi.runAllTimersAsync()
  list.keywords.value = 'bo'
  list.filter.Tag = 1
  await vi.runAllTimersAsync()
  expect(asked).toEqual(['0//0', '0/ann/0', '1/bo/0'])
})

it('keeps later pages on the first query until Enter is pressed or the field is cleared', async () => {
  const { list, asked } = await openList('enter')
  list.keywords.value = 'ann'
  await vi.runAllTimersAsync()
  await list.loadMore()
  list.searchNow()
  await vi.runAllTimersAsync()
  list.keywords.value = ''
  await vi.runAllTimersAsync()
  expect(asked).toEqual(['0//0', '0//1', '0/ann/0', '0//0'])
})

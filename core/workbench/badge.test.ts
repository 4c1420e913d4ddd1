// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { $bagde } from './badge'
import { fakeBackend, fakeShell } from '../testing/fakes'

const query = (name: string) => `/fastApi/apiGet/query/${name}`

it('loads once for all who ask at a time, and sends what could be counted', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { callsOf } = fakeShell({ session: { token: 't', storeID: 1 } })
  const paths = fakeBackend({
    '/fastApi/apiGet/dataObject/App_V2Bagde': { ArrearCount: 3 },
    [query('APP_StockWarningStd')]: { StdQuery: [], StdQuerySum: { RowsCount: 5 } },
    [query('APP_StockExpireWarningStd')]: new Error('No right'),
  })
  // The failing query counts as 0 and does not spoil the other two counters.
  const counts = { ArrearCount: 3, StockWarningCount: 5, StockExpireWarningCount: 0 }
  expect(await Promise.all([$bagde.getBagde(), $bagde.getBagde()])).toEqual([counts, counts])
  // One load makes three requests, so the second, overlapping call has added none.
  expect(paths).toHaveLength(3)
  expect(callsOf('send')).toEqual(
    ['home', 'frame4', 'frame3'].map((page) => `send event_bagde_${page} ${JSON.stringify(counts)}`),
  )

  await $bagde.getBagde()
  // The shared promise is dropped once it settles, so a later call loads afresh: three more
  // requests make six.
  expect(paths).toHaveLength(6)
})

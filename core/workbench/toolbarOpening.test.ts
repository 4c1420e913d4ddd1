// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { openToolbarEntry } from './toolbarOpening'

vi.mock('../scanning/plateRecognition', () => ({ recognizePlateFromPhoto: async () => '沪A12345' }))

it.each([
  {
    owner: { CardsUsableTotal: 1, LastTimesID: 'S01_C7', LastDebitCardID: 'D3_2' },
    opens: 'order_times_consume_index {"PaperNO":"S01","CardID":"C7","MemberID":"M1","UserName":"An"}',
  },
  {
    owner: { CardsUsableTotal: '1', LastDebitCardID: 'D3_2' },
    opens: 'order_debitcard_consume_index {"CardID":"D3","CardIdx":"2","MemberID":"M1","UserName":"An"}',
  },
  { owner: { CardsUsableTotal: 1 }, opens: undefined },
  {
    owner: { CardsUsableTotal: 2, LastTimesID: 'S01_C7' },
    opens: 'order_card_consume_select_index {"MemberID":"M1","UserName":"An"}',
  },
])('a plate whose owner has $owner opens $opens', async ({ owner, opens }) => {
  const { callsOf } = fakeShell({ session: { token: 't' } })
  const row = { MemberID: 'M1', UserName: 'An', ...owner }
  fakeBackend({ '/fastApi/apiGet/query/APP_CarInfo': { StdQuery: [row], StdQuerySum: { RowsCount: 1 } } })
  await openToolbarEntry('platenum_consume', '')
  expect(callsOf('open')).toEqual(opens ? [`open ${opens}`] : [])
})

it('says so when nobody owns the plate', async () => {
  const { callsOf } = fakeShell({ session: { token: 't' } })
  fakeBackend({ '/fastApi/apiGet/query/APP_CarInfo': { StdQuery: [], StdQuerySum: { RowsCount: 0 } } })
  await openToolbarEntry('platenum_member', '')
  expect(callsOf('toast')).toHaveLength(1)
  expect(callsOf('open')).toEqual([])
})

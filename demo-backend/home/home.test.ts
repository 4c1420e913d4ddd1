import { expect, it } from 'vitest'
import { TestClient } from '../testClient'

const range = { BegDate: '2000-01-01', EndDate: '2999-12-31' }

it.each(['13800001001', '13800002001', '13800003001', '13800004001', 'owner@harborlane.example'])(
  'gives %s a home page whose figures fit together',
  async (account) => {
    const client = new TestClient()
    const { StoreID } = (await client.signIn(account)).data
    const { data: store } = await client.object('APP_V2DataStore', { StoreID, ...range })
    const parts = [
      store.CashDebitCardAmount,
      store.CashCardAmount,
      store.CashNonMemberTotalAmount,
      store.CashMemberTotalAmount,
      store.CashMemberSuppTotalAmount,
    ]
    expect(parts.reduce((total, part) => total + part)).toBeCloseTo(store.CashTotalAmount)
    expect(store.CashTotalAmount).toBeGreaterThan(1000)

    const { data: work } = await client.object('APP_V2DataEmployee', { StoreID, ...range })
    const top = await client.rows('App_V2Top', { StoreID, beginDate: range.BegDate, endDate: range.EndDate })
    const performance = top.reduce((total, { WorkCommission3_4 }) => total + WorkCommission3_4, 0)
    expect(performance).toBeCloseTo(work.WorkCommissionTotalAmount3_4)

    const { data: badges } = await client.object('App_V2Bagde')
    expect(badges.ArrearCount).toBeGreaterThan(0)
    expect(badges.$1).toHaveLength(3)
  },
)

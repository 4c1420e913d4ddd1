// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { fakeShell } from '../testing/fakes'
import { $pay } from './pay'

// The lower-case `cn` shows that the country's case doesn't matter; an unknown country counts as
// outside mainland China.
it.each([
  { country: 'cn', opens: true },
  { country: 'HK', opens: false },
  { country: undefined, opens: false },
])('collects by QR code for a merchant in $country: $opens', async ({ country, opens }) => {
  const { callsOf } = fakeShell({ session: { token: 't', registerCountry: country } })
  await expect($pay.openReverseScanPage('S1', true, 1)).resolves.toBe(opens)
  // The fake shell records a call as text with its parameters in JSON, so their order matters in
  // this comparison.
  const page = 'open order_qrcode_pay_reverseScan {"PaperNO":"S1","isPrint":true,"printGoods":1}'
  expect(callsOf('open')).toEqual(opens ? [page] : [])
})

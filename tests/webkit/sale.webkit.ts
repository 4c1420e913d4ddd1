import { accounts, DEMO_PASSWORD } from '@/demo-backend/accounts'
import { test } from './phone'

test('a cashier signs in and sells to a walk-in customer', async ({ phone }) => {
  await phone.tap('Email login')
  await phone.type('Enter email address', accounts.salon.owner)
  await phone.type('Enter password', DEMO_PASSWORD)
  await phone.tap('I have read and agree to')
  await phone.tap('Agree')
  await phone.tap('Log in')

  await phone.tap('Walk-in sale')
  await phone.type('Name', 'Li Lei')
  await phone.type('Mobile number', '2125550123')
  await phone.tap('Next')
  await phone.tap('+')
  await phone.tap('Next')
  await phone.tap('Next')
  await phone.tap('Submit')
  await phone.tap('Confirm')
  await phone.see('Walk-in order created')
  await phone.tap('Confirm')
  await phone.tap('Orders')
  await phone.see('Li Lei')
})

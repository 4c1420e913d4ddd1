/*
 * Sells to a walk-in customer from sign-in to the list of orders, and leaves the app twice on the
 * way to check that the unfinished sale survives.
 */
import { test } from './phone'

test('a cashier signs in and sells to a walk-in customer, with a look at another website in between', async ({
  phone,
}) => {
  await phone.signIn()

  await phone.tap('Walk-in sale')
  await phone.type('Name', 'Li Lei')
  await phone.type('Mobile number', '2125550123')
  await phone.tap('Next')
  await phone.tap('+')

  // The driver's own address serves as the other website.
  await phone.ask('url', { url: test.info().config.metadata.driver })
  await phone.ask('back', {})

  await phone.tap('Next')
  await phone.see('Unit price')
  await phone.ask('back', {}) // from the app's own page, which closes
  await phone.tap('Next')
  await phone.tap('Next')

  // The same amount must stand in the field before and after the second absence.
  await phone.seeTyped('85')
  await phone.ask('url', { url: test.info().config.metadata.driver })
  await phone.ask('back', {})
  await phone.seeTyped('85')

  await phone.tap('Submit')
  await phone.tap('Confirm')
  await phone.see('Walk-in order created')
  await phone.tap('Confirm')
  await phone.tap('Orders')
  await phone.see('Li Lei')
})

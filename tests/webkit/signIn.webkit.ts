/*
 * Changes the stored session from another page, then goes back and expects the home screen in
 * place of the unfinished sale.
 */
import { test } from './phone'

test('the app starts anew if somebody has signed in before the Back button shows it again', async ({
  phone,
  baseURL,
}) => {
  await phone.signIn()
  await phone.tap('Walk-in sale')
  await phone.type('Name', 'Li Lei')
  await phone.ask('url', { url: `${baseURL}/test_window.html` })
  // The added space makes the stored text differ, yet it still parses as the same JSON.
  await phone.ask('execute/sync', { script: `localStorage.session += ' '`, args: [] })
  await phone.ask('back', {})
  await phone.see('Store revenue')
})

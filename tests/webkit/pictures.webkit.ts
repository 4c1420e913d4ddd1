/*
 * Signs in, deletes a brand image, uploads another through the phone's file chooser and waits
 * until its preview can be tapped.
 */
import { join } from 'node:path'
import { test } from './phone'

test('a picture from the phone is uploaded', async ({ phone }) => {
  await phone.signIn()
  await phone.tap('Me')
  await phone.tap('Data settings')
  await phone.tap('Brand')
  await phone.tap('Delete 1')
  await phone.tap('Add image')
  await phone.chooseFile('Photo library', join(import.meta.dirname, '../../docs/app.png'))
  await phone.tap('Preview image 1')
})

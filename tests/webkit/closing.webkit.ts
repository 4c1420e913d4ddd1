/*
 * Removes a frame as soon as its document has loaded, then types and taps on the sign-in page to
 * show that the app still responds.
 */
import { test } from './phone'

test('the app goes on when a document is closed while it starts', async ({ phone }) => {
  await phone.tap('Email login')
  const script = `
    const frame = Object.assign(document.createElement('iframe'), { src: '/reserve.html' })
    document.body.append(frame)
    return new Promise((resolve) => (frame.onload = () => resolve(frame.remove())))`
  // Selects the top document, to which the script adds its frame.
  await phone.ask('frame', { id: null })
  await phone.ask('execute/sync', { script, args: [] })
  await phone.type('Enter email address', 'owner')
  await phone.tap('Mobile login')
})

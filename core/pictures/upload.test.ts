// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { fakeBackend, fakeShell } from '../testing/fakes'
import type { FileRequest, sendFile } from './sendFile'
import { $upload } from './upload'

/**
 * Mock factories are lifted above the imports, so the function they use has to be lifted too.
 */
const send = vi.hoisted(() => vi.fn<typeof sendFile>())
vi.mock('./sendFile', () => ({ sendFile: send }))

const PNG = `data:image/png;base64,${btoa('a small picture')}`
/**
 * Answers like Qiniu, repeating the key from the form. A PUT carries a bare Blob, so its answer
 * has no key; that route looks at the status alone.
 */
const stored = ({ body }: FileRequest) => {
  const key = body instanceof FormData ? body.get('key') : undefined
  return Promise.resolve({ status: 200, text: JSON.stringify({ key }) })
}

/**
 * Fakes the backend answers of both routes, so the country alone decides which one is used. The
 * session needs its token, since without one the user isn't asked to try again.
 */
function signIn(registerCountry?: string) {
  fakeBackend({
    '/qiniu/getUploadToken': { token: 'permit', url: 'https://q.cn' },
    '/aws/presignedUpload': {
      uploadUrl: 'https://aws/put?sign=1',
      objectKey: 'shop/1.png',
      name: '1.png',
      url: 'https://i/1.png',
    },
  })
  return fakeShell({ session: { token: 't', registerCountry } })
}

beforeEach(() => {
  // Resetting also drops one-time answers that a failed test left in the queue.
  send.mockReset().mockImplementation(stored)
})

it('sends a picture from mainland China with a token', async () => {
  signIn('CN')
  const { key, name, url, provider } = await $upload.uploadBase64(PNG)
  // The name is a UUID without its dashes, 32 hexadecimal digits, plus the ending for PNG.
  expect(key).toMatch(/^[\da-f]{32}\.png$/)
  expect([name, url, provider]).toEqual([key, `https://q.cn/${key}`, 'qiniu'])
  const { method, body } = send.mock.lastCall![0]
  expect([method, (body as FormData).get('token')]).toEqual(['POST', 'permit'])
})

it('sends a picture from abroad to the address made for it', async () => {
  signIn('DE')
  const url = 'https://i/1.png'
  await expect($upload.uploadBase64(PNG)).resolves.toEqual({ key: 'shop/1.png', name: '1.png', url, provider: 'aws' })
  const { method, url: address, headers } = send.mock.lastCall![0]
  // The signed address gets the content type and no other header.
  expect([method, address, headers]).toEqual(['PUT', 'https://aws/put?sign=1', { 'Content-Type': 'image/png' }])
})

it.each([
  { what: 'nothing', picture: 'data:image/png;base64, ', told: 'empty' },
  { what: 'a drawing with scripts', picture: `data:image/svg+xml;base64,${btoa('<svg/>')}`, told: 'wrongKind' },
  { what: 'a huge picture', picture: 'A'.repeat(15 * 1024 * 1024), told: 'tooLarge' },
])('refuses $what in words', async ({ picture, told }) => {
  const { calls } = signIn()
  await expect($upload.uploadBase64(picture)).rejects.toThrow(`globalCore010.upload.${told}`)
  expect(calls).toEqual([`toast globalCore010.upload.${told}`])
  // The refusal comes before any storage is chosen, so nothing is sent and no retry is offered.
  expect(send).not.toHaveBeenCalled()
})

// The same 503 gives different messages. The Qiniu route finds no key in "Busy" and reports
// "failed", while the other route looks at the status and reports "refused".
it.each([
  { country: 'CN', broken: 'failed' },
  { country: 'DE', broken: 'refused' },
])('lets the user send a picture from $country again after a failure', async ({ country, broken }) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { answers, callsOf } = signIn(country)
  send.mockResolvedValueOnce({ status: 503, text: 'Busy' })
  // Picks the second button, "try again". The loop then sends once more and gets the usual good
  // answer.
  answers.push(2)
  await expect($upload.uploadBase64(PNG)).resolves.toHaveProperty('url')
  expect(callsOf('confirm')).toEqual([`confirm globalCore010.upload.${broken}`])

  send.mockResolvedValueOnce({ status: 503, text: 'Busy' })
  answers.push(1)
  await expect($upload.uploadBase64(PNG)).rejects.toThrow(broken)
  // Two sends for the first upload, which was repeated, and one for the second, which was given
  // up.
  expect(send).toHaveBeenCalledTimes(3)
})

it('leaves a failure to callers that show everything themselves', async () => {
  const { calls } = signIn('DE')
  send.mockRejectedValue(new Error())
  await expect($upload.uploadBase64(PNG, { showToast: false })).rejects.toThrow('globalCore010.upload.noConnection')
  // Neither a toast nor a question may appear.
  expect(calls).toEqual([])
})

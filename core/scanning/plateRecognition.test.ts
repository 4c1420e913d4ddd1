// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { recognizePlateFromPhoto } from './plateRecognition'

const TAKE = 1
const CANCEL = 2
const CHOOSE = 3

it.each([
  { answer: TAKE, reply: { errcode: 0, number: '京A12345' }, source: 'camera', plate: '京A12345' },
  { answer: CHOOSE, reply: { errcode: 0, number: '京A12345' }, source: 'album', plate: '京A12345' },
  { answer: TAKE, reply: { errcode: 101 }, source: 'camera', told: 'globalCore010.plate.notFound' },
  { answer: CANCEL, reply: {} },
])('finds $plate on a picture from $source', async ({ answer, reply, source, plate, told }) => {
  const { answers, callsOf } = fakeShell({ session: { token: 't' } })
  const paths = fakeBackend({ '/wxOpen/getPlatenum': reply })
  answers.push(answer)
  await expect(recognizePlateFromPhoto().catch(() => undefined)).resolves.toBe(plate)
  expect(callsOf('picture')).toEqual(source ? [`picture from ${source}`] : [])
  expect(callsOf('toast')).toEqual(told ? [`toast ${told}`] : [])
  expect(paths).toHaveLength(source ? 1 : 0)
})

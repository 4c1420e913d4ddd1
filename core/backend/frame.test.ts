// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { nextTick, reactive, watch } from 'vue'
import { fakeBackend, fakeShell } from '../testing/fakes'
import { $frame } from './frame'

const LIST = '/fastApi/apiGet/query/App_Rows'

// Page 3 of 10 rows starts at (3 - 1) * 10 = 20. Page 0 is falsy, so the given `start` and
// `length` go out untouched. Of the empty values only the empty string is sent: the JSON copy
// drops `undefined`, and the address builder drops `null`.
it.each([
  { given: { pageNo: 3, pageSize: 10 }, sent: 'pageNo=3&pageSize=10&start=20&length=10' },
  { given: { pageNo: 0, start: 5, length: 7 }, sent: 'pageNo=0&start=5&length=7' },
  { given: { a: undefined, b: null, c: '', d: new Date(0) }, sent: 'c=&d=1970-01-01T00%3A00%3A00.000Z' },
])('asks for $given with $sent', async ({ given, sent }) => {
  fakeShell({ session: { token: 't' } })
  const fetched = vi.fn(async () => new Response('{"success":true,"data":{}}'))
  vi.stubGlobal('fetch', fetched)
  await $frame.getStdQueryData('App_Rows', given)
  expect(fetched).toHaveBeenCalledWith(`${LIST}?${sent}`, expect.anything())
})

it('writes the rows of a page into the filter without waking a list that watches it', async () => {
  fakeShell({ session: { token: 't' } })
  const paths = fakeBackend({ [LIST]: { StdQuery: [] } })
  const filter = reactive({ name: '', pageNo: 2, pageSize: 10 })
  watch(filter, () => void $frame.getStdQueryData('App_Rows', filter), { immediate: true })
  // Gives a watcher woken by the first request the chance to run before the name changes.
  await nextTick()
  filter.name = 'x'
  await vi.waitFor(() => expect(paths).toHaveLength(2))
  await nextTick()
  // One request from `immediate` and one from the new name. A third would mean that writing
  // `start` and `length` had woken the watcher.
  expect(paths).toHaveLength(2)
  expect(filter).toMatchObject({ start: 10, length: 10 })
})

it('fills an editor but for its nested forms', async () => {
  fakeShell({ session: { token: 't' } })
  fakeBackend({ '/fastApi/apiGet/dataObject/App_Card': { name: 'Gold', rows: [1], commission: { rate: 1 } } })
  // `rows` is an array and gets replaced; `commission` is a record in the editor and keeps its
  // rate of 5.
  const editor = { name: '', rows: [], commission: { rate: 5 } }
  await $frame.getDataObjectData('App_Card', {}, editor)
  expect(editor).toEqual({ name: 'Gold', rows: [1], commission: { rate: 5 } })
})

it('gives a new record the same number again only right after a lost answer', async () => {
  fakeShell({ session: { token: 't' } })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const fetched = vi.fn<typeof fetch>()
  vi.stubGlobal('fetch', fetched)
  // This is no JSON, so the outcome is unknown and the number is kept. The refusal below is an
  // envelope, so its number is not.
  const LOST = 'Bad gateway'
  const REFUSED = '{"success":false,"msg":"No"}'
  async function numberOf(form: object, answer = '{"success":true}') {
    fetched.mockImplementationOnce(async () => new Response(answer))
    await $frame.postBusiness('App_PetModify', form).catch(() => {})
    return JSON.parse(String(fetched.mock.lastCall![1]!.body)).SubmitNO
  }
  const rex = { UpdateFlag: 'I', name: 'Rex' }
  const coco = { UpdateFlag: 'I', name: 'Coco' }

  const first = await numberOf(rex, LOST)
  expect(first).toHaveLength(36)
  expect(await numberOf(rex, LOST)).toBe(first)
  // The refused record leaves Rex's kept number in place, which the next line relies on.
  expect(await numberOf(coco, REFUSED)).not.toBe(first)
  expect(await numberOf(rex)).toBe(first)
  expect(await numberOf(rex, LOST)).not.toBe(first)

  const lost = await numberOf(coco, LOST)
  // Another kind of post under the same name carries no number, but its success clears the kept
  // one, so Coco then gets a new number.
  expect(await numberOf({ UpdateFlag: 'D', name: 'Coco' })).toBeUndefined()
  expect(await numberOf(coco)).not.toBe(lost)
})

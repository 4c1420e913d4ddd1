// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { RequestFailure } from '../backend/http'
import { useSubmit } from './useSubmit'

const { answer } = vi.hoisted(() => ({ answer: vi.fn<() => Promise<{ button: number }>>() }))
vi.mock('../shell/shell', () => ({
  getShell: () => ({ ui: { confirm: answer, toast() {}, endToast() {} }, events: { on() {} } }),
}))

const AGREE = { button: 2 }
const CANCEL = { button: 1 }

beforeEach(() => {
  answer.mockReset().mockResolvedValue(AGREE)
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

/** A post that the test lets through or refuses. */
function heldPost() {
  const replies: Array<{ resolve: (orderNO: string) => void; reject: (refusal: Error) => void }> = []
  const post = vi.fn(() => new Promise<string>((resolve, reject) => replies.push({ resolve, reject })))
  return { post, replies }
}

it('posts once however often the user taps, until the announcement is over', async () => {
  const { post, replies } = heldPost()
  let closed = () => {}
  const done = vi.fn(() => new Promise<void>((resolve) => (closed = resolve)))
  const { submit, submitting } = useSubmit({ ask: () => 'Sure?', post, done })

  const taps = [submit(), submit()]
  await vi.waitFor(() => expect(submitting.value).toBe(true))
  expect(answer).toHaveBeenCalledOnce()
  await submit()
  replies[0]!.resolve('S1')
  await vi.waitFor(() => expect(done).toHaveBeenCalledExactlyOnceWith('S1'))
  await submit()
  expect(post).toHaveBeenCalledTimes(1)

  closed()
  await Promise.all(taps)
  expect(submitting.value).toBe(false)
})

it('can be tried again after a refusal, and announces nothing before it succeeds', async () => {
  const { post, replies } = heldPost()
  const done = vi.fn()
  const { submit, submitting } = useSubmit({ post, done })

  const first = submit()
  await vi.waitFor(() => expect(post).toHaveBeenCalled())
  replies[0]!.reject(new Error('The stock is too low.'))
  await first
  expect(submitting.value).toBe(false)
  expect(done).not.toHaveBeenCalled()

  const second = submit()
  await vi.waitFor(() => expect(post).toHaveBeenCalledTimes(2))
  replies[1]!.resolve('S2')
  await second
  expect(done).toHaveBeenCalledExactlyOnceWith('S2')
})

it('posts nothing if what was to be saved has gone while the question was open', async () => {
  const { post } = heldPost()
  const loaded = ref(true)
  answer.mockImplementation(async () => {
    loaded.value = false
    return AGREE
  })
  await useSubmit({ loaded, ask: () => 'Sure?', post }).submit()
  await useSubmit({ ask: () => 'Sure?', lastCheck: () => false, post }).submit()
  expect(answer).toHaveBeenCalledTimes(2)
  expect(post).not.toHaveBeenCalled()
})

it('posts nothing before the record is loaded, when a check fails or when the user declines', async () => {
  const { post } = heldPost()
  const loaded = ref(false)
  const check = vi.fn(() => false)
  const { submit, submitting } = useSubmit({ loaded, check, ask: () => 'Sure?', post })

  await submit()
  expect(check).not.toHaveBeenCalled()

  loaded.value = true
  await submit()
  expect(answer).not.toHaveBeenCalled()

  check.mockReturnValue(true)
  answer.mockResolvedValue(CANCEL)
  void submit()
  await vi.waitFor(() => expect(answer).toHaveBeenCalled())
  await new Promise((resolve) => setTimeout(resolve))
  expect(post).not.toHaveBeenCalled()
  expect(submitting.value).toBe(false)
})

it('announces what may be stored after a lost answer, and nothing after a refusal', async () => {
  const [announce, done] = [vi.fn(), vi.fn()]
  const post = vi.fn<(PaperNO: string) => Promise<unknown>>()
  const { submit } = useSubmit({ post, announce, done })
  post.mockRejectedValueOnce(new RequestFailure('Gone already.', { success: false }))
  await submit('S1')
  expect(announce).not.toHaveBeenCalled()
  post.mockRejectedValueOnce(new RequestFailure('Network error'))
  await submit('S2')
  expect(announce).toHaveBeenCalledExactlyOnceWith('S2')
  expect(done).not.toHaveBeenCalled()
})

it('ignores taps from the answer to the question until the post has ended', async () => {
  const { post, replies } = heldPost()
  const takesTaps = () => document.body.style.pointerEvents !== 'none'
  const seen: boolean[] = []
  const { submit } = useSubmit({
    ask: () => 'Sure?',
    lastCheck: () => void seen.push(takesTaps()),
    post,
    done: () => void seen.push(takesTaps()),
  })
  const tap = submit()
  await vi.waitFor(() => expect(post).toHaveBeenCalled())
  seen.push(takesTaps())
  replies[0]!.resolve('S1')
  await tap
  expect(seen).toEqual([false, false, true])
})

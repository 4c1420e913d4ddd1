// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeShell } from '../testing/fakes'
import { httpClient, RequestFailure, type HttpRequest } from './http'
import { i18nState } from '../language/language'

const envelope = (fields: object) => ({ success: true, message: '', data: null, tokenTimeout: false, ...fields })
/**
 * Builds a new `Response` each time, since a body can be read only once.
 */
const json = (reply: unknown, init?: ResponseInit) => new Response(JSON.stringify(reply), init)

const fetched = vi.fn<typeof fetch>()
/**
 * Wrapping the headers in `Headers` makes their names independent of case and gives `null` for one
 * that is absent.
 */
const lastRequest = () => {
  const [address, init] = fetched.mock.lastCall!
  return { address: String(address), headers: new Headers(init!.headers), body: init!.body, keepalive: init!.keepalive }
}

beforeEach(() => {
  // The mock is shared by all tests here, so calls and answers of the test before must go first.
  // By default every request succeeds.
  vi.stubGlobal(
    'fetch',
    fetched.mockReset().mockImplementation(async () => json(envelope({}))),
  )
  // Failing requests write to the console. The spy keeps the output quiet and lets a test below
  // read what was written.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => vi.restoreAllMocks())

// `base` is the region address in the session, and a header expected as `null` must be absent. The
// bases without https or with a path are not used, so those requests go to the default address. A
// sign-in path counts as anonymous only when it matches exactly, which is why the one with `?x=1`
// still carries the token.
it.each<{ title: string; request: HttpRequest; base?: string; address: string; headers?: object }>([
  {
    title: 'a list',
    request: { url: '/a', params: { name: '', from: null, to: undefined, start: 0, text: 'a&b=ü' } },
    address: '/a?name=&start=0&text=a%26b%3D%C3%BC',
    headers: { 'content-type': 'application/x-www-form-urlencoded;charset=UTF-8', authorization: 'secret' },
  },
  {
    title: 'a post to the merchant’s own region',
    request: { url: '/a', method: 'POST', data: { x: 1 } },
    base: 'https://hk.example.com:8443/',
    address: 'https://hk.example.com:8443/a',
    headers: { 'content-type': 'application/json;charset=UTF-8', 'accept-language': 'de-DE' },
  },
  { title: 'a region without https', request: { url: '/a' }, base: 'http://hk.example.com', address: '/a' },
  { title: 'a region with a path', request: { url: '/a' }, base: 'https://hk.example.com/x', address: '/a' },
  {
    title: 'a content type of the caller’s own',
    request: { url: '/a', method: 'POST', data: {}, headers: { 'content-type': 'text/plain' } },
    address: '/a',
    headers: { 'content-type': 'text/plain' },
  },
  {
    title: 'a form',
    request: { url: '/a', method: 'POST', data: new FormData(), headers: { 'Content-Type': 'multipart/form-data' } },
    address: '/a',
    headers: { 'content-type': null },
  },
  {
    title: 'a sign-in',
    request: { url: '/userApi/loginMerchantApp', method: 'POST', data: { mobile: '1' } },
    address: '/userApi/loginMerchantApp',
    headers: { authorization: null },
  },
  {
    title: 'a sign-in path with parameters written into it',
    request: { url: '/userApi/loginMerchantApp?x=1', method: 'POST' },
    address: '/userApi/loginMerchantApp?x=1',
    headers: { authorization: 'secret' },
  },
  {
    title: 'the wish to hide refusals, from the body into the address too',
    request: { url: '/a', method: 'POST', data: { hideErrorMsg: true } },
    address: '/a?hideErrorMsg=true',
  },
])('builds $title', async ({ request, base, address, headers = {} }) => {
  fakeShell({ session: { token: 'secret', apiBaseUrl: base } })
  // The locale is shared state that each request reads when it builds its headers.
  i18nState.locale = 'de-DE'
  await httpClient(request)
  expect(lastRequest().address).toBe(address)
  for (const [name, value] of Object.entries(headers)) expect(lastRequest().headers.get(name)).toBe(value)
})

it('keeps posts alive beyond their page, as far as browsers allow', async () => {
  fakeShell({ session: { token: 'secret' } })
  const post = (text: string) => httpClient({ url: '/a', method: 'POST', data: { text } })
  const half = 'x'.repeat(40_000)
  // All four start before any ends, against a limit of 65,536 bytes. The first body has 40,011
  // bytes and fits. The second would bring the sum to 80,022, so it is sent without `keepalive`
  // and not counted. The third has 80,011 bytes, as each ü takes two. The last adds only 12 to the
  // first and fits.
  const underWay = [post(half), post(half), post('ü'.repeat(40_000)), post('x')]
  await Promise.all(underWay)
  expect(fetched.mock.calls.map(([, init]) => init!.keepalive)).toEqual([true, false, false, true])
  // The finished requests have given their bytes back, so a body of this size fits again.
  await post(half)
  expect(lastRequest().keepalive).toBe(true)
  await httpClient({ url: '/a' })
  // A GET counts as infinitely large and so stays without `keepalive`.
  expect(lastRequest().keepalive).toBe(false)
})

// Most expected texts are translation keys. Which one appears depends on whether the signal was
// aborted, whether a response had come and, for time-outs, whether it was a post. The answers are
// functions because `never` is declared further down and needs the request that is under way.
it.each<{ title: string; answer: () => Promise<Response>; method?: 'POST'; told: string }>([
  {
    title: 'a refusal',
    answer: async () => json(envelope({ success: false, message: 'Sold out', data: 7 })),
    told: 'Sold out',
  },
  {
    title: 'a refusal without a word',
    answer: async () => json(envelope({ success: false })),
    told: 'common.operationFail',
  },
  { title: 'no network', answer: () => Promise.reject(new TypeError()), told: 'common.networkError' },
  {
    title: 'a broken server',
    answer: async () => json(envelope({}), { status: 502 }),
    told: 'globalCore010.http.unavailable',
  },
  {
    title: 'a page of HTML',
    answer: async () => new Response('<h1>Sign in to the guest network</h1>'),
    told: 'globalCore010.http.unavailable',
  },
  { title: 'JSON of another kind', answer: async () => json([]), told: 'globalCore010.http.unavailable' },
  { title: 'a slow answer', answer: () => never(), told: 'globalCore010.http.timeout' },
  { title: 'a slow save', answer: () => never(), method: 'POST', told: 'globalCore010.http.timeoutSaving' },
])('tells the user of $title, and rejects', async ({ answer, method, told }) => {
  const { callsOf } = fakeShell({ session: { token: 'secret' } })
  fetched.mockImplementation(answer)
  const params = { phone: '13800000000' }
  // The limit of 20 ms matters only to the answers that never come; the others settle by
  // themselves.
  await expect(httpClient({ url: '/a', method, params, timeout: 20 })).rejects.toThrow(told)
  expect(callsOf('toast')).toEqual([`toast ${told}`])
  expect(callsOf('refresh done')).toHaveLength(1)
  // The log may name the path, the status and the message, but not the token, the phone number
  // from the parameters or the text of the page received.
  expect(JSON.stringify(vi.mocked(console.error).mock.calls)).not.toMatch(/secret|138000|guest/)
})

/** Ends only when the request is given up. */
const never = () =>
  new Promise<Response>((_, reject) => {
    // The mock has already recorded the call when its implementation runs, so the last call is
    // this very request.
    const { signal } = fetched.mock.lastCall![1]!
    signal!.addEventListener('abort', () => reject(signal!.reason))
  })

it('gives up what was under way when the Back button shows the page again', async () => {
  fakeShell({ session: { token: 'secret' } })
  vi.useFakeTimers()
  try {
    // This fetch ignores even its abort signal, so only the handler for `pageshow` can end the
    // request.
    fetched.mockImplementation(() => new Promise(() => {}))
    // The expectation is attached before the clock moves, so the rejection finds a handler when it
    // comes.
    const failure = expect(httpClient({ url: '/a', method: 'POST' })).rejects.toMatchObject({ outcome: 'unknown' })
    // A plain `Event` has no `persisted`, and without it the handler would do nothing.
    dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
    // More than the 2000 ms of grace that late answers are given.
    await vi.advanceTimersByTimeAsync(5000)
    await failure
  } finally {
    // Restoring the mocks after each test does not bring back the real clock, so it is done here,
    // even after a failure.
    vi.useRealTimers()
  }
})

it('hands the data of a refusal to the caller', async () => {
  fakeShell({ session: { token: 'secret' } })
  fetched.mockImplementation(async () => json(envelope({ success: false, message: 'No', data: { errcode: 3 } })))
  await expect(httpClient({ url: '/a' })).rejects.toMatchObject({ data: { errcode: 3 }, tokenTimeout: false })
})

it('answers refusals and expired sign-ins as they are when the caller hides them', async () => {
  const { calls } = fakeShell({ session: { token: 'secret' } })
  // Refused and expired at once, so that either path could show itself if the flag did not come
  // first.
  const refusal = envelope({ success: false, message: 'No', tokenTimeout: true })
  fetched.mockImplementation(async () => json(refusal))
  await expect(httpClient({ url: '/a', params: { hideErrorMsg: true } })).resolves.toEqual(refusal)
  // No toast, no end of the refresh and no sign-out: the reply is returned before any of them.
  expect(calls).toEqual([])
})

it('signs out once when five requests find the sign-in expired', async () => {
  const { calls, callsOf, prefs } = fakeShell({ session: { token: 'old' } })
  fetched.mockImplementation(async () => json(envelope({ success: false, message: 'Expired', tokenTimeout: true })))
  // All five leave with the old token before an answer arrives. Each failure is caught and
  // returned as a value, because `Promise.all` would otherwise stop at the first.
  const failures = await Promise.all(
    ['/a', '/b', '/c', '/d', '/e'].map((url) => httpClient({ url, method: 'POST' }).catch((failure) => failure)),
  )
  // The requests do not wait for the sign-out, so the restart may come after their failures.
  await vi.waitFor(() => expect(calls).toContain('restart'))
  for (const failure of failures) {
    expect(failure).toBeInstanceOf(RequestFailure)
    expect(failure).toMatchObject({ tokenTimeout: true, message: 'Expired' })
  }
  expect(prefs.get('session')).toBe('')
  expect(fetched).toHaveBeenCalledTimes(5)
  // The first failure removes the token from the session. The other four no longer find theirs
  // there and leave the sign-out alone.
  for (const once of ['restart', 'back to root', 'send init_root_frameGroup']) expect(callsOf(once)).toHaveLength(1)
  // The expired sign-in takes the place of the usual toast.
  expect(callsOf('toast')).toEqual([])
})

it('keeps a new sign-in when an answer to the old one comes late', async () => {
  const { prefs, calls } = fakeShell({ session: { token: 'old' } })
  fetched.mockImplementation(async () => {
    // Replaces the session while the request is under way, so its token no longer matches the
    // stored one when the refusal is read.
    prefs.set('session', JSON.stringify({ token: 'new' }))
    return json(envelope({ success: false, tokenTimeout: true }))
  })
  await expect(httpClient({ url: '/a' })).rejects.toMatchObject({ tokenTimeout: true })
  expect(prefs.get('session')).toContain('new')
  // The waiting signs end as after any failure, but nothing of a sign-out follows.
  expect(calls).toEqual(['refresh done'])
})

it('opens the login page instead of sending when nobody is signed in', async () => {
  const { callsOf } = fakeShell()
  // The missing session is noticed before the request is built, and the failure takes the same
  // path to the toast as others.
  await expect(httpClient({ url: '/a' })).rejects.toThrow('globalCore010.session.notLoggedIn')
  expect(callsOf('frame')).toEqual(['frame login login_index'])
  expect(callsOf('toast')).toHaveLength(1)
  expect(fetched).not.toHaveBeenCalled()
})

it('answers a file as it is, and a refusal to make one as a failure', async () => {
  fakeShell({ session: { token: 'secret' } })
  // `as const` keeps `blob` a literal type, which selects the overload that returns a `Blob`.
  const request = { url: '/export/slstd/a/b', responseType: 'blob' } as const
  fetched.mockImplementation(async () => new Response('a;b', { headers: { 'Content-Type': 'text/csv' } }))
  await expect((await httpClient(request)).text()).resolves.toBe('a;b')
  // The type must be given: a `Response` made from a string is `text/plain` by default, and the
  // client recognises an envelope among files by `json` in the type.
  const headers = { 'Content-Type': 'application/json' }
  fetched.mockImplementation(async () => json(envelope({ success: false, message: 'Too long' }), { headers }))
  await expect(httpClient(request)).rejects.toThrow('Too long')
})

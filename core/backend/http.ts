import { i18nState, translate } from '../language/language'
import { resolveRegionApiBase } from '../region/regionRules'
import { currentSession, forgetSession, loggedOut, readSession } from './storedSession'
import { getShell, sendEvent } from '../shell/shell'
import { $refreshHeader } from '../ui/shellServices'
import { $toast } from '../ui/toast'
import { reportFailure, ShownFailure } from '../ui/failures'

export interface HttpRequest {
  /** Below the base address; parameters go into `params`, never into the path. */
  url: string
  method?: 'GET' | 'POST'
  /** Sent in the address. With `hideErrorMsg` here or in the body, the caller gets refusals as plain replies. */
  params?: object
  /** Sent as JSON, a form as multipart. */
  data?: object
  headers?: Record<string, string>
  /** `blob` asks for a file instead of an envelope. */
  responseType?: 'json' | 'blob'
  timeout?: number
  hideRequestLog?: boolean
  /** Rejects as usual, but leaves it to the caller to tell the user: always, or only if no answer came. */
  quiet?: boolean | 'unanswered'
}

/** What the backend answers. Some paths have further fields beside `data`. */
export interface Envelope<Data = unknown> {
  success: boolean
  message: string
  data: Data
  tokenTimeout?: boolean
}

/** Why a request failed. The user has been told, unless the sign-in had expired: then the app is starting anew. */
export class RequestFailure extends ShownFailure {
  /** `unknown` when no envelope came: after a time-out, a broken connection or an error page, a post may be saved. */
  readonly outcome: 'refused' | 'unknown'
  readonly data: unknown
  readonly tokenTimeout: boolean

  constructor(message: string, refusal?: Partial<Envelope>) {
    super(message)
    this.name = 'RequestFailure'
    this.outcome = refusal ? 'refused' : 'unknown'
    this.data = refusal?.data
    this.tokenTimeout = !!refusal?.tokenTimeout
  }
}

/** Whether a post may be saved although it failed. */
export const isUnanswered = (failure: unknown) => failure instanceof RequestFailure && failure.outcome === 'unknown'

/** Whether the backend has refused something for what it says, and not because the login has ended. */
export const isRefused = (failure: unknown): failure is RequestFailure =>
  failure instanceof RequestFailure && failure.outcome === 'refused' && !failure.tokenTimeout

const DEFAULT_BASE = String(import.meta.env.VITE_API_BASE ?? '').replace(/\/+$/, '')
const TIMEOUT = 60_000

/** Paths that need no sign-in, in lower case. */
const ANONYMOUS_PATHS = new Set([
  '/userapi/loginmerchantapp',
  '/userapi/loginmerchantapp2',
  '/userapi/forgetmerchantapp',
  '/userapi/existsmerchantapp',
  '/sms/sendvalidatecode',
  '/sms/validatecode',
  '/mail/sendvalidatecode',
  '/mail/validatecode',
  '/apiutils/getcaptcha',
  '/apiutils/checkcaptcha',
  '/userapi/existsmobile',
  '/userapi/existsmail',
  '/userapi/regmerchant',
  '/userapi/regmerchantmail',
  '/userapi/registrationcountries',
])

// Posts outlive a page that prints and closes at once. Browsers refuse more than this under way at a time.
const KEPT_ALIVE_LIMIT = 64 * 1024
let keptAlive = 0

/** How to give up each request that is under way. */
const underWay = new Set<() => void>()

/** For answers that still come, in milliseconds. */
const GRACE = 2000

// After another website and the Back button, Safari goes on without ever settling the requests of before.
globalThis.addEventListener?.('pageshow', ({ persisted }) => {
  if (persisted) for (const giveUp of underWay) setTimeout(giveUp, GRACE)
})

function addressOf(path: string, query: Record<string, unknown>) {
  const given = Object.entries(query).filter(([, value]) => value !== undefined && value !== null)
  const values = new URLSearchParams(given.map(([name, value]) => [name, String(value)]))
  const address = resolveRegionApiBase(readSession()?.apiBaseUrl, DEFAULT_BASE) + path
  return given.length ? `${address}?${values}` : address
}

function headersOf({ headers: given, method, data }: HttpRequest, token: string | undefined) {
  const headers = new Headers(given)
  // The browser alone knows the boundary of a form's parts.
  if (data instanceof FormData) headers.delete('Content-Type')
  else if (!headers.has('Content-Type')) {
    const type = method === 'POST' ? 'application/json' : 'application/x-www-form-urlencoded'
    headers.set('Content-Type', `${type};charset=UTF-8`)
  }
  if (token !== undefined) headers.set('Authorization', token)
  headers.set('Accept-Language', i18nState.locale)
  return headers
}

function parseEnvelope(text: string): Envelope {
  const reply: unknown = JSON.parse(text)
  if (typeof reply === 'object' && reply !== null && 'success' in reply) return reply as Envelope
  throw new SyntaxError('The reply is no envelope.')
}

/** Sends the request and reads the reply; whatever comes in its place is put into words. */
async function exchange(request: HttpRequest, query: Record<string, unknown>, token: string | undefined) {
  const { url, method = 'GET', data, timeout = TIMEOUT } = request
  const body = method === 'GET' || !data ? undefined : data instanceof FormData ? data : JSON.stringify(data)
  const address = addressOf(url, query)
  const headers = headersOf(request, token)
  const size = method === 'GET' || body instanceof FormData ? Infinity : new TextEncoder().encode(body).length
  const keepalive = keptAlive + size <= KEPT_ALIVE_LIMIT
  if (keepalive) keptAlive += size
  const signal = AbortSignal.timeout(timeout)
  let response: Response | undefined
  async function receive() {
    // The next person at this phone must not get answers that were meant for the last one.
    response = await fetch(address, { method, headers, body, keepalive, signal, cache: 'no-store' })
    if (!response.ok) throw new Error('The status tells of a failure.')
    if (request.responseType !== 'blob') return parseEnvelope(await response.text())
    const file = await response.blob()
    // A refusal comes as an envelope also where a file was asked for.
    return file.type.includes('json') ? parseEnvelope(await file.text()) : file
  }
  let giveUp = () => {}
  const givenUp = new Promise<never>((_, reject) => (giveUp = reject))
  underWay.add(giveUp)
  try {
    return await Promise.race([receive(), givenUp])
  } catch {
    const late = method === 'GET' ? 'globalCore010.http.timeout' : 'globalCore010.http.timeoutSaving'
    const broken = response ? 'globalCore010.http.unavailable' : 'common.networkError'
    const message = translate(signal.aborted ? late : broken)
    if (!request.hideRequestLog) {
      console.error(`${method} ${url.split('?')[0]}: ${response?.status ?? 'no reply'}, ${message}`)
    }
    throw new RequestFailure(message)
  } finally {
    underWay.delete(giveUp)
    if (keepalive) keptAlive -= size
  }
}

/** Ends what may still tell the user that the page is busy. */
function endWaiting() {
  $toast.clear()
  $refreshHeader.done()
}

/** Many requests may learn at once that their token has expired; the first one still finds it in the session. */
function endExpiredSession(token: string) {
  if (readSession()?.token !== token) return
  loggedOut.note().catch(reportFailure)
  forgetSession({ reboot: true }).catch(reportFailure)
  sendEvent('init_root_frameGroup', {})
  getShell()?.windows.backTo('root')
}

/** Every call to the merchant's backend. A failure is shown to the user and then rejects. */
export function httpClient(request: HttpRequest & { responseType: 'blob' }): Promise<Blob>
export function httpClient<Data = unknown, More = unknown>(request: HttpRequest): Promise<Envelope<Data> & More>
export async function httpClient(request: HttpRequest): Promise<unknown> {
  const { hideErrorMsg }: { hideErrorMsg?: unknown } = { ...request.data }
  const query: Record<string, unknown> = { ...request.params, ...(hideErrorMsg ? { hideErrorMsg } : {}) }
  let token: string | undefined
  let reply: Envelope | Blob
  try {
    if (!ANONYMOUS_PATHS.has(request.url.toLowerCase())) token = currentSession().token
    reply = await exchange(request, query, token)
  } catch (failure) {
    endWaiting()
    const message = failure instanceof Error ? failure.message : String(failure)
    if (!(request.quiet && failure instanceof RequestFailure)) $toast.text(message, { duration: 5000 })
    throw failure
  }

  if (reply instanceof Blob || reply.success || query.hideErrorMsg) return reply
  endWaiting()
  const message = reply.message || translate('common.operationFail')
  if (reply.tokenTimeout && token !== undefined) endExpiredSession(token)
  else if (request.quiet !== true) $toast.text(message, { duration: 5000 })
  throw new RequestFailure(message, reply)
}

import type { IncomingMessage, ServerResponse } from 'node:http'
import { requireAccess, type Access } from './access'
import { byClockOf } from './clock'
import { requireRealDates } from './forms'
import type { Employee, MerchantData, Store } from './model'
import { Gone, inLanguage, Refusal } from './refusal'
import { onlyOnce } from './repeats'
import { worldOf, type World } from './world'

export { Gone, Refusal }

/** Query parameters are texts, posted values keep their JSON types. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any -- what peers send is checked where it is used
export type Parameters = Record<string, any>

/** Who asks, as the token tells. */
export interface Caller {
  employee: Employee
  /** The employee's own store. The one that the app shows now comes as `StoreID`, where it matters. */
  store: Store
  token: string
  world: World
}

type Answer<Result, Sent = Parameters> = (
  parameters: Sent,
  data: MerchantData,
  caller: Caller,
) => Result | Promise<Result>
type Rows<Row> = Row[] | { rows: Row[]; totals: Record<string, unknown> }

export interface OpenRequest {
  parameters: Parameters
  body: Parameters
  raw: Buffer
  headers: IncomingMessage['headers']
  /** The address that the connection comes from. Headers that name one can be forged. */
  sender: string
  /** The last part of the path, for a handler of all paths below one: "/demo/pictures/*". */
  file: string
  world: World
}
export interface PathRequest extends OpenRequest {
  caller: Caller
  data: MerchantData
}

/** A whole envelope, for the paths whose reply has fields beside `data`; `RawReply` replaces the envelope itself. */
export class Envelope {
  constructor(readonly fields: Record<string, unknown>) {}
}
export class RawReply {
  constructor(
    readonly content: string | Buffer,
    readonly type: string,
    readonly headers: Record<string, string> = {},
  ) {}
}

class ExpiredToken extends Refusal {
  constructor() {
    super('Please sign in again.')
  }
}

const handlers = new Map<string, Answer<unknown>>()
const paths = new Map<string, (request: OpenRequest, caller?: Caller) => unknown>()

/** All names are taken once every file is loaded; from then on, a file that was edited replaces its handlers. */
let complete = false
export function allLoaded() {
  complete = true
}

function register<Entry>(table: Map<string, Entry>, name: string, entry: Entry) {
  if (table.has(name) && !complete) throw new Error(`Two handlers answer ${name}.`)
  table.set(name, entry)
}

function registerNamed(name: string, access: Access, answer: Answer<unknown>) {
  register(handlers, name, (parameters, data, caller) => {
    requireAccess(caller, access, parameters)
    return answer(parameters, data, caller)
  })
}

/**
 * A list: the server cuts the page that was asked for and counts all rows. Name the app's own record as `Row`, with a
 * type-only import, so that a field which the two sides spell differently does not compile.
 */
export function answerQuery<Row>(name: string, access: Access, answer: Answer<Rows<Row>>) {
  registerNamed(`query/${name}`, access, async (parameters, data, caller) => {
    const found = await answer(parameters, data, caller)
    const { rows, totals } = Array.isArray(found) ? { rows: found, totals: {} } : found
    const start = Number(parameters.start) || 0
    const length = parameters.length === undefined ? rows.length : Number(parameters.length)
    return { StdQuery: rows.slice(start, start + length), StdQuerySum: { RowsCount: rows.length, ...totals } }
  })
}

/** One record, or several result sets named `$1`, `$2` and so on. */
export function answerObject<Result extends object>(name: string, access: Access, answer: Answer<Result | undefined>) {
  registerNamed(`dataObject/${name}`, access, answer)
}

const deletes = (path: string, { UpdateFlag }: Parameters) => UpdateFlag === 'D' || /Del$|\/delete_/.test(path)

/**
 * Books a post that carries a `SubmitNO` once, and says in the envelope whether this was a repeat. Deleting what is gone
 * succeeds: it is the retry after a lost answer.
 */
async function answerOnce(path: string, form: Parameters, caller: Caller, book: () => unknown) {
  const bookOrSkip = async () => {
    try {
      return await book()
    } catch (error) {
      if (error instanceof Gone && deletes(path, form)) return null
      throw error
    }
  }
  const { reply, isRepeat } = await onlyOnce({ path, form, data: merchantOf(caller), world: caller.world }, bookOrSkip)
  if (isRepeat === undefined) return reply
  return new Envelope({ ...(reply instanceof Envelope ? reply.fields : { data: reply ?? null }), isRepeat })
}

/** `Form` is what the app posts. The type only catches misspelt fields: values are still checked where they are used. */
export function answerPost<Form extends object = Parameters, Reply = unknown>(
  name: string,
  access: Access,
  answer: Answer<Reply, Form>,
) {
  registerNamed(`post/${name}`, access, (form, data, caller) => {
    requireRealDates(form)
    return answerOnce(name, form, caller, () => answer(form as Form, data, caller))
  })
}

type Method = 'GET' | 'POST' | 'PUT'

/** A path of its own beside the named entry points. Upper and lower case are alike, as for the app. */
export function answerPath(method: Method, path: string, access: Access, answer: (request: PathRequest) => unknown) {
  register(paths, `${method} ${path.toLowerCase()}`, (request, caller) => {
    if (!caller) throw new ExpiredToken()
    const form = { ...request.parameters, ...request.body }
    requireAccess(caller, access, form)
    return answerOnce(path, form, caller, () => answer({ ...request, caller, data: merchantOf(caller) }))
  })
}

/** The same for a path that needs no sign-in. */
export function answerOpenPath(method: Method, path: string, answer: (request: OpenRequest) => unknown) {
  register(paths, `${method} ${path.toLowerCase()}`, answer)
}

/** Below these the backend lives. Of all other addresses it answers only those that a handler names. */
const BACKEND =
  /^\/(fastApi|userApi|sms|mail|apiUtils|push|aws|qiniu|frameVue|export|cloudPrint|suixingpay|renewal_m|ai_goods|ai_miniapp_page|aliyun|douyin|meituan|myt|miniApp|miniAppCateringApi|razod_api|sl_utils|lianlu_sms|wxMp|wxOpen|wxOrder|demo)\//i

const NAMED = /^\/fastApi\/(?:apiGet\/(query|dataObject)|api(?:Post))\/([^/]+)$/

async function readBody(request: IncomingMessage) {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  return Buffer.concat(chunks)
}

const merchantOf = ({ employee, world }: Caller) => world.merchants.get(employee.MerchantNO)!

function identify(world: World, token = ''): Caller | undefined {
  const signedIn = world.signIns.get(token)
  const data = signedIn && world.merchants.get(signedIn.MerchantNO)
  const employee = data?.employees.find(({ EmployeeID }) => EmployeeID === signedIn?.EmployeeID)
  const store = data?.stores.find(({ StoreID }) => StoreID === employee?.StoreID)
  return employee && store && { employee, store, token, world }
}

async function find(method: string, path: string, request: OpenRequest) {
  const caller = identify(request.world, request.headers.authorization)
  const named = NAMED.exec(path)
  if (named) {
    const [, kind = 'post', name = ''] = named
    if (!caller) throw new ExpiredToken()
    const handler = handlers.get(`${kind}/${name}`)
    if (!handler) throw new Refusal(`The demo backend does not answer ${kind} ${name} yet.`)
    return handler(kind === 'post' ? request.body : request.parameters, merchantOf(caller), caller)
  }
  const key = `${method} ${path.toLowerCase()}`
  const handler = paths.get(key) ?? paths.get(key.replace(/[^/]+$/, '*'))
  if (!handler) throw new Refusal(`The demo backend does not answer ${method} ${path} yet.`)
  return handler(request, caller)
}

/** Answers the request if it is for the backend; false leaves it to the app's own files. */
export const answer = (request: IncomingMessage, response: ServerResponse) =>
  byClockOf(request.headers.cookie, () => answerNow(request, response))

async function answerNow(request: IncomingMessage, response: ServerResponse) {
  const { pathname, searchParams } = new URL(request.url ?? '/', 'http://localhost')
  const method = request.method ?? 'GET'
  if (!BACKEND.test(pathname) && !paths.has(`${method} ${pathname.toLowerCase()}`)) return false
  const { headers } = request
  const raw = await readBody(request)
  let reply: unknown
  try {
    reply = await find(method, pathname, {
      parameters: Object.fromEntries(searchParams),
      body: raw.length && headers['content-type']?.includes('json') ? JSON.parse(raw.toString()) : {},
      raw,
      headers,
      sender: request.socket.remoteAddress ?? '',
      file: decodeURIComponent(pathname.slice(pathname.lastIndexOf('/') + 1)),
      world: worldOf(headers.cookie),
    })
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal
    reply = new Envelope({
      success: false,
      message: inLanguage(headers['accept-language'], refusal.message),
      tokenTimeout: refusal instanceof ExpiredToken,
      data: refusal.data ?? null,
    })
  }
  if (reply instanceof RawReply) {
    response
      .writeHead(200, { 'Content-Type': reply.type, 'X-Content-Type-Options': 'nosniff', ...reply.headers })
      .end(reply.content)
  } else {
    const fields = reply instanceof Envelope ? reply.fields : { data: reply ?? null }
    response
      .writeHead(200, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' })
      .end(JSON.stringify({ success: true, message: '', tokenTimeout: false, ...fields }))
  }
  return true
}

import { toRaw } from 'vue'
import { httpClient, isUnanswered, type Envelope } from './http'
import { translate } from '../language/language'
import { $toast } from '../ui/toast'
import { uuid } from '../values/records'

/** Rows of a list, with the count of all rows that match and the totals of their columns. */
export interface QueryResult<Row, Totals = unknown> {
  StdQuery: Row[]
  StdQuerySum: { RowsCount: number } & Totals
}

/**
 * What is sent: a copy that later changes cannot reach. A page number becomes the `start` and `length` of its rows,
 * also in the caller's own object, without waking the watchers of a filter that lists itself.
 */
function prepare(params: object): object {
  const own: { pageNo?: number; pageSize?: number; start?: number; length?: number } = toRaw(params)
  const { pageNo, pageSize } = own
  if (pageNo && pageSize) Object.assign(own, { start: (pageNo - 1) * pageSize, length: pageSize })
  return JSON.parse(JSON.stringify(own))
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Takes the fields over, but for nested records: editors keep their sub-forms there. */
function fill(target: object, data: object) {
  const kept: Record<string, unknown> = { ...target }
  for (const [name, value] of Object.entries(data)) {
    if (!isRecord(kept[name])) Object.assign(target, { [name]: value })
  }
}

const post = <Result>(name: string, data?: object) =>
  httpClient<Result>({ url: `/fastApi/apiPost/${name}`, method: 'POST', data })

/** The last new record of each name whose answer was lost, until another post of that name succeeds. */
const unanswered = new Map<string, { content: string; SubmitNO: string }>()

/** The same record again after a lost answer has the same number, so that it is added once. */
async function addRecord<Result>(name: string, data: object) {
  const content = JSON.stringify(data)
  const last = unanswered.get(name)
  const SubmitNO = last?.content === content ? last.SubmitNO : uuid()
  try {
    return await post<Result>(name, { ...data, SubmitNO })
  } catch (failure) {
    if (isUnanswered(failure)) unanswered.set(name, { content, SubmitNO })
    throw failure
  }
}

const isNewRecord = (data: object) => 'UpdateFlag' in data && data.UpdateFlag === 'I'

/** The backend's named entry points: lists, records and operations. */
export const $frame = {
  async getStdQueryData<Row, Totals = unknown>(name: string, params: object = {}) {
    const url = `/fastApi/apiGet/query/${name}`
    const { data } = await httpClient<QueryResult<Row, Totals>>({ url, params: prepare(params) })
    return data
  },

  /** One record, or result sets named `$1`, `$2` and so on; a target is filled with it too. */
  async getDataObjectData<Result extends object>(name: string, params: object = {}, target?: object) {
    const url = `/fastApi/apiGet/dataObject/${name}`
    const { data } = await httpClient<Result>({ url, params: prepare(params) })
    if (target && data) fill(target, data)
    return data
  },

  getDataObjectScript: <Result>(name: string) => httpClient<Result>({ url: `/fastApi/apiGet/dataObject/${name}` }),

  /** With `UpdateFlag` "I" it adds a record, and a retry after a lost answer adds no second one. */
  async postBusiness<Result = unknown>(name: string, data?: object, showToast = true): Promise<Envelope<Result>> {
    const reply = await (data && isNewRecord(data) ? addRecord<Result>(name, data) : post<Result>(name, data))
    unanswered.delete(name)
    if (reply.success && showToast) $toast.success(translate('globalCore010.frame.operationSuccess'))
    return reply
  },

  uploadFile: <Result = unknown>(form: FormData) =>
    httpClient<Result>({ url: '/frameVue/uploadFile', method: 'POST', data: form }),

  exportStdQueryData: (first: string, second: string, params: object, reportName: string, fileName: string) =>
    httpClient({
      url: `/export/slstd/${first}/${second}`,
      params: { ...params, _ReportName: reportName, _ExportFileName: fileName },
      responseType: 'blob',
    }),

  existsMobile: (mobile: string) =>
    httpClient<unknown, { isExists: boolean }>({ url: '/userApi/existsMobile', method: 'POST', params: { mobile } }),

  existsMail: (mail: string) =>
    httpClient<unknown, { isExists: boolean }>({ url: '/userApi/existsMail', method: 'POST', params: { mail } }),
}

import { $frame } from '@/core/backend/frame'
import { httpClient, type HttpRequest } from '@/core/backend/http'
import { booking, bookingAt } from '@/core/booking/booking'
import { logFailure } from '@/core/ui/failures'
import type { Code } from '@/core/values/codes'
import type { DayRange } from '@/core/values/dateRanges'
import { mergeChoices, mergerOf } from '@/core/values/versions'
import { withRowCount } from '../rowCount'
import { splitRecipients } from './campaignRules'

export interface SmsTask {
  PaperNO: string
  TemplateID?: Code
  TemplateName?: string
  Content?: string
  /** 0 or empty: draft. 2: failed. Anything else: sent. */
  Tag?: Code | null
  TagDesc?: string
  CreateDate?: string
}

export interface SmsTaskDetail extends SmsTask {
  $1?: Array<{ Mobile?: string }>
}

export interface SmsTaskForm {
  UpdateFlag: 'I' | 'U' | 'D'
  PaperNO: string
  TemplateID?: Code
  Mobile?: string[]
  SignDesc?: string
}

export interface SmsTemplate {
  TemplateID: Code
  TemplateName?: string
  Content?: string
  /** 0: approved. 2: rejected. Anything else: under review. */
  Tag?: Code | null
  nTag?: Code | null
  /** The reviewer's remark. */
  Message?: string
  sMessage?: string
}

export const TASKS_PER_PAGE = 20

const writeRecipients = (numbers: string[]) => numbers.join('; ')

/** A task as the editor holds it: the recipients are one text, which wraps between numbers. A new task has no `PaperNO`. */
export const toDraft = (task: SmsTaskDetail) => ({
  PaperNO: task.PaperNO,
  TemplateID: task.TemplateID ?? '',
  TemplateName: task.TemplateName ?? '',
  Content: task.Content ?? '',
  Tag: task.Tag,
  TagDesc: task.TagDesc ?? '',
  CreateDate: task.CreateDate ?? '',
  Mobile: writeRecipients((task.$1 ?? []).flatMap(({ Mobile }) => Mobile || [])),
})
export type TaskDraft = ReturnType<typeof toDraft>

/** A recipient whom a colleague has taken off the list stays off it. */
export const mergeTasks = mergerOf<TaskDraft>({
  Mobile: ({ opened, edited, stored }) =>
    writeRecipients(
      mergeChoices({
        opened: splitRecipients(opened),
        edited: splitRecipients(edited),
        stored: splitRecipients(stored),
      }),
    ),
})

export async function listTasks(range: DayRange, start: number) {
  const page = { pageNo: start / TASKS_PER_PAGE + 1, pageSize: TASKS_PER_PAGE }
  return withRowCount(await $frame.getStdQueryData<SmsTask>('MerchantSMSLianLuStd', { ...range, ...page }))
}

export async function loadTask(PaperNO: string) {
  const task = await $frame.getDataObjectData<SmsTaskDetail>('SMSLianLuTaskDos', { PaperNO })
  // An empty reply has no `Tag`, so it would pass for a draft.
  if (!task) throw new Error('The reply holds no task.')
  return toDraft({ ...task, PaperNO })
}

const modifyTask = (form: SmsTaskForm) =>
  $frame.postBusiness<{ sPaperNO?: string; PaperNO?: string } | null>('SMSLianLuTaskModify', form)

/** Returns the task's number. */
export async function saveTask({ PaperNO, TemplateID, Mobile }: TaskDraft) {
  const UpdateFlag = PaperNO ? 'U' : 'I'
  const { data } = await modifyTask({ UpdateFlag, PaperNO, TemplateID, Mobile: splitRecipients(Mobile) })
  return data?.sPaperNO || data?.PaperNO || PaperNO
}

// The backend wants a signature even to delete, and takes any.
export const deleteTask = ({ PaperNO }: SmsTask) => modifyTask({ UpdateFlag: 'D', PaperNO, SignDesc: '123' })

export const sendTask = ({ PaperNO, TemplateID }: TaskDraft) => booking('SMSLianLuTaskSend', { PaperNO, TemplateID })

/** Has the backend deliver the tasks that wait. It never rejects: what is left over goes out at the next call. */
export const deliverWaitingTasks = (options?: Pick<HttpRequest, 'quiet' | 'timeout'>) =>
  httpClient({ url: '/lianlu_sms/send_task', ...options }).catch(logFailure)

export const listTemplates = async () => (await $frame.getStdQueryData<SmsTemplate>('LianLuTemplate')).StdQuery ?? []

/** A booking, so that a retry after a lost answer submits no second template. */
export const newTemplate = (data: { templateName: string; content: string }) =>
  bookingAt({ url: '/lianlu_sms/create_template', data })

export const deleteTemplate = ({ TemplateID }: SmsTemplate) =>
  httpClient({ url: '/lianlu_sms/delete_template', method: 'POST', data: { templateId: TemplateID } })

export const templateTitle = ({ TemplateName, TemplateID }: SmsTemplate) => TemplateName || String(TemplateID)

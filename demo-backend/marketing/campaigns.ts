/*
 * Runs text message campaigns: templates are reviewed by a provider, drafts copy an approved
 * template and collect recipients, and sending puts a draft in the queue. A queued task is neither
 * logged nor billed until the delivery request finds that the provider has answered. Until then
 * its cost counts as reserved, so several queued tasks cannot spend the same balance. A task can
 * be changed, deleted or sent only as a draft.
 */
import type { SmsTask, SmsTaskDetail, SmsTaskForm, SmsTemplate } from '@/settings/sms/campaigns'
import { maskNumber, mobileFor } from '../access'
import { isSame } from '../filters'
import { SMS_TASK, SMS_TEMPLATE, type MerchantData, type SmsTask as StoredTask } from '../model'
import { newID, newPaperNO } from '../numbers'
import { answerObject, answerPath, answerPost, answerQuery, Gone, Refusal } from '../server'
import { storeTime } from '../storeTime'
import { wordsOf } from '../words'
import { smsBalanceOf } from './credit'
import { endOfJob, providersAnswer, startJob } from './providers'

const MAX_TEMPLATE_LENGTH = 300

answerQuery<SmsTemplate>('LianLuTemplate', 'staff', (_parameters, data, { world }) => {
  // The outcome of a review reaches the template when the list is read. A job without an end
  // leaves the template as it is.
  for (const template of data.smsTemplates) {
    const end = endOfJob(world, template)
    if (end) template.Tag = end === 'done' ? SMS_TEMPLATE.approved : SMS_TEMPLATE.rejected
    if (end === 'refused') template.Message = wordsOf(data)('内容不符合规范', 'The content breaks the rules')
  }
  return data.smsTemplates
})

answerPath('POST', '/lianlu_sms/create_template', 'manager', ({ body, data, caller }) => {
  const TemplateName = String(body.templateName ?? '').trim()
  const Content = String(body.content ?? '').trim()
  if (!TemplateName || !Content) throw new Refusal('A template needs a name and a text.')
  // Spreading the text counts code points, so a character made of two UTF-16 units counts once,
  // unlike in `sizeOf`.
  if ([...Content].length > MAX_TEMPLATE_LENGTH) throw new Refusal('The text is too long.')
  const template = {
    TemplateID: newID(data, 'X'),
    TemplateName,
    Content,
    Tag: SMS_TEMPLATE.inReview,
    Message: '',
    CreateDate: storeTime(caller.store),
  }
  data.smsTemplates.unshift(template)
  startJob(template)
})

function findTemplate({ smsTemplates }: MerchantData, id: unknown) {
  const template = smsTemplates.find(({ TemplateID }) => isSame(TemplateID, id))
  if (!template) throw new Gone('This template no longer exists.')
  return template
}

answerPath('POST', '/lianlu_sms/delete_template', 'manager', ({ body, data }) => {
  // `findTemplate` throws when nothing matches, so `indexOf` cannot give -1 here, with which
  // `splice` would remove the last template.
  data.smsTemplates.splice(data.smsTemplates.indexOf(findTemplate(data, body.templateId)), 1)
})

function approvedTemplate(data: MerchantData, id: unknown) {
  const { TemplateID, TemplateName, Content, Tag } = findTemplate(data, id)
  if (Tag !== SMS_TEMPLATE.approved) throw new Refusal('This template is not approved.')
  // These fields are copied into the task, which therefore keeps its text when the template is
  // deleted.
  return { TemplateID, TemplateName, Content }
}

function findTask({ smsTasks }: MerchantData, PaperNO: unknown) {
  const task = smsTasks.find((task) => isSame(task.PaperNO, PaperNO))
  if (!task) throw new Gone('This task no longer exists.')
  return task
}

function findDraft(data: MerchantData, PaperNO: unknown) {
  const task = findTask(data, PaperNO)
  if (task.Tag !== SMS_TASK.draft) throw new Refusal('This task has been sent already.')
  return task
}

function taskRow(data: MerchantData, task: StoredTask): SmsTask {
  const { PaperNO, TemplateID, TemplateName, Content, Tag, CreateDate } = task
  const TagDesc = Tag === SMS_TASK.waiting ? wordsOf(data)('发送中', 'Sending') : ''
  return { PaperNO, TemplateID, TemplateName, Content, Tag, TagDesc, CreateDate }
}

// Dates are compared as text. Only the first ten characters are held against EndDate, because a
// full time stamp sorts after its own day and the last day would be lost.
answerQuery<SmsTask>('MerchantSMSLianLuStd', 'staff', ({ BegDate, EndDate }, data) =>
  data.smsTasks
    .filter(({ CreateDate }) => CreateDate >= BegDate && CreateDate.slice(0, 10) <= EndDate)
    .toReversed()
    .map((task) => taskRow(data, task)),
)

answerObject<SmsTaskDetail>('SMSLianLuTaskDos', 'staff', ({ PaperNO }, data, { employee }) => {
  const task = findTask(data, PaperNO)
  return { ...taskRow(data, task), $1: task.Mobile.map((mobile) => ({ Mobile: mobileFor(employee, mobile) })) }
})

const isNumber = (mobile: string) => /^\+?\d{7,15}$/.test(mobile.replace(/[\s().-]/g, ''))

/**
 * Someone who sees the numbers masked posts them masked. Each stands for one that the task has already, or else for the
 * only member with such a number.
 */
function recipientsOf({ members }: MerchantData, posted: unknown, stored: string[] = []) {
  if (!Array.isArray(posted) || !posted.length) throw new Refusal('A task needs at least one recipient.')
  // A copy, from which each match is removed: two stored numbers that look alike when masked are
  // both kept, in their order. `stored` itself stays whole for the search further down.
  const unused = [...stored]
  return posted.map(String).flatMap((mobile) => {
    if (isNumber(mobile)) return mobile
    const index = unused.findIndex((number) => maskNumber(number) === mobile)
    if (index >= 0) return unused.splice(index, 1)
    const numbers = [...stored, ...members.map(({ Mobile }) => Mobile)]
    // The set folds repeated numbers, so one number held by the task and by a member is still a
    // single candidate. Two different numbers behind one mask are refused, as nobody could tell
    // which was meant.
    const [known, ...others] = new Set(numbers.filter((number) => maskNumber(number) === mobile))
    if (!known || others.length) throw new Refusal(`"${mobile}" is not a mobile number.`)
    return known
  })
}

answerPost<SmsTaskForm>('SMSLianLuTaskModify', 'manager', (form, data, { store }) => {
  const task = form.UpdateFlag === 'I' ? undefined : findDraft(data, form.PaperNO)
  // Deleting comes before the template is looked up, so a draft whose template is gone can still
  // be removed.
  if (task && form.UpdateFlag === 'D') return void data.smsTasks.splice(data.smsTasks.indexOf(task), 1)

  // Template and recipients are both checked before anything is assigned, so a refused form leaves
  // the draft unchanged.
  const fields = { ...approvedTemplate(data, form.TemplateID), Mobile: recipientsOf(data, form.Mobile, task?.Mobile) }
  if (task) return { sPaperNO: Object.assign(task, fields).PaperNO }
  const CreateDate = storeTime(store)
  const PaperNO = newPaperNO(data, CreateDate)
  data.smsTasks.push({ ...fields, PaperNO, Tag: SMS_TASK.draft, CreateDate })
  return { sPaperNO: PaperNO }
})

/** One message holds 160 Latin characters or 70 others. The parts of a longer one hold a few less. */
function sizeOf(content: string) {
  // A single character outside printable ASCII moves the whole text to the smaller sizes. 160
  // Latin characters are 1 message and 161 are 2; of the others, 70 are 1 and 71 are 2.
  const [whole, part] = /^[ -~]*$/.test(content) ? [160, 153] : [70, 67]
  return content.length <= whole ? 1 : Math.ceil(content.length / part)
}

const costOf = ({ Content, Mobile }: StoredTask) => sizeOf(Content) * Mobile.length
const waitingTasks = ({ smsTasks }: MerchantData) => smsTasks.filter(({ Tag }) => Tag === SMS_TASK.waiting)

answerPost('SMSLianLuTaskSend', 'manager', ({ PaperNO }, data, { world }) => {
  const task = findDraft(data, PaperNO)
  // Called for its refusal alone: the template may have been deleted since the draft was saved.
  approvedTemplate(data, task.TemplateID)
  // With 100 messages left and 80 needed by waiting tasks, a task of 30 is refused, as only 20 are
  // free.
  const left = waitingTasks(data).reduce((left, other) => left - costOf(other), smsBalanceOf(world, data))
  const cost = costOf(task)
  if (cost > left) {
    throw new Refusal(`This task needs ${cost} messages, but only ${left} are left. Please top up first.`)
  }
  task.Tag = SMS_TASK.waiting
})

answerPath('GET', '/lianlu_sms/send_task', 'staff', ({ data, caller, world }) => {
  const answer = providersAnswer(world)
  if (answer === 'waiting') return
  for (const task of waitingTasks(data)) {
    // The Tag changes before anything is billed, so a second delivery request no longer finds the
    // task among the waiting ones. A failed task is neither logged nor billed.
    task.Tag = answer === 'done' ? SMS_TASK.sent : SMS_TASK.failed
    if (task.Tag === SMS_TASK.failed) continue
    const entry = { Content: task.Content, SmsSize: sizeOf(task.Content), CreateDate: storeTime(caller.store) }
    data.smsLog = [...task.Mobile.map((Mobile) => ({ ...entry, Mobile })), ...data.smsLog]
    data.smsBalance -= costOf(task)
  }
})

import { expect, it } from 'vitest'
import { reviewState, searchTemplates, splitRecipients, taskState } from './campaignRules'

it.each([
  { typed: ' 138 ; ;139;', numbers: ['138', '139'] },
  { typed: '139;138;139', numbers: ['139', '138', '139'] },
  { typed: '138；139\r\n137\n', numbers: ['138', '139', '137'] },
  { typed: '138, 139，137، 136、135', numbers: ['138', '139', '137', '136', '135'] },
  { typed: '+1 415 555 0100', numbers: ['+1 415 555 0100'] },
  { typed: ' ; ；\n', numbers: [] },
])('reads the recipients $typed', ({ typed, numbers }) => {
  expect(splitRecipients(typed)).toEqual(numbers)
})

it.each([
  { record: {}, task: 'draft', template: 'reviewing' },
  { record: { Tag: null }, task: 'draft', template: 'reviewing' },
  { record: { Tag: '' }, task: 'draft', template: 'reviewing' },
  { record: { Tag: '0' }, task: 'draft', template: 'approved' },
  { record: { Tag: 0, nTag: 2 }, task: 'draft', template: 'approved' },
  { record: { Tag: null, nTag: 0 }, task: 'draft', template: 'approved' },
  { record: { Tag: '2' }, task: 'sendFail', template: 'rejected' },
  { record: { Tag: 7 }, task: 'sent', template: 'reviewing' },
])('$record is $task as a task and $template as a template', ({ record, task, template }) => {
  expect([taskState(record).name, reviewState(record).name]).toEqual([task, template])
})

it.each([
  { keyword: ' SALE ', found: [0, 1] },
  { keyword: 'summer', found: [0] },
  { keyword: ' ', found: [0, 1, 2] },
])('searches names and contents for "$keyword"', ({ keyword, found }) => {
  const templates = [{ TemplateName: 'Summer sale' }, { Content: 'Sale today' }, {}]
  expect(searchTemplates(templates, keyword)).toEqual(found.map((index) => templates[index]))
})

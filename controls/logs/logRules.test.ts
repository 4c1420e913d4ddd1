import { expect, it } from 'vitest'
import { findLogFault, type ServiceLogDraft } from './logRules'

const demands = { serviceLogMinLen: 4, serviceLogImgBefore: true, serviceLogImgAfter: true }

it.each<[ServiceLogDraft, string | undefined]>([
  [{ Memo: 'Dry   ', before: [], after: [] }, 'minLength'],
  [{ Memo: 'Fine', before: [], after: [] }, 'beforeRequired'],
  [{ Memo: 'Fine', before: ['a'], after: [] }, 'afterRequired'],
  [{ Memo: '😀😀', before: ['a'], after: ['b'] }, undefined],
])('%j: %s', (log, fault) => expect(findLogFault(log, demands)).toBe(fault))

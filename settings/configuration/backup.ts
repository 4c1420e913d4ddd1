/*
 * Turns the stored backup settings into an editable draft and the draft into the form to save. The
 * draft carries the stored record, which supplies an untyped code and serves as the baseline for
 * detecting changes.
 */
import type { Backup } from './merchantSettings'

export interface BackupDraft {
  isOn: boolean
  Email: string
  /** A newly typed code. While it is empty, the stored one stays in force. */
  Code: string
  stored: Backup
}

export const backupDraft = (stored: Backup): BackupDraft => ({
  isOn: !!stored.ExportMail,
  Email: stored.ExportMail,
  Code: '',
  stored,
})

export function backupForm({ isOn, Email, Code, stored }: BackupDraft): Backup {
  if (!isOn) return { ExportMail: '', ExportMailCode: '' }
  return { ExportMail: Email.trim(), ExportMailCode: Code.trim() || stored.ExportMailCode }
}

/**
 * Compares the trimmed form, so spaces typed around an unchanged address don't count as a change.
 */
export function differsFromStored(draft: BackupDraft) {
  const { ExportMail, ExportMailCode } = backupForm(draft)
  return ExportMail !== draft.stored.ExportMail || ExportMailCode !== draft.stored.ExportMailCode
}

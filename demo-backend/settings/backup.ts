import type { Backup } from '@/settings/configuration/merchantSettings'
import { answerObject, answerPath, answerPost, Refusal } from '../server'
import { outsideService, SECRET_MARK } from './outsideService'

const requireMailService = outsideService('/demo/mailbox', 'The mailbox did not accept the authorization code.')

answerObject<Backup>('PC_SaveExportConfig', 'manager', (_parameters, { backup }) => ({
  ExportMail: backup.ExportMail,
  ExportMailCode: backup.ExportMailCode && SECRET_MARK,
}))

// The backup holds all of the merchant's data, so only the owner says where it goes.
answerPost<Backup>('PC_SaveExportConfig', 'owner', (form, data) => {
  const ExportMail = String(form.ExportMail ?? '').trim()
  const code = form.ExportMailCode === SECRET_MARK ? data.backup.ExportMailCode : String(form.ExportMailCode ?? '')
  if (ExportMail && !code) throw new Refusal('The mailbox needs its authorization code.')
  data.backup = { ExportMail, ExportMailCode: ExportMail && code }
})

answerPath('GET', '/export/test_mail', 'manager', ({ data, world }) => {
  if (!data.backup.ExportMail) throw new Refusal('No mailbox is set up for the backup.')
  requireMailService(world)
})

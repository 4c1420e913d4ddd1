import { $frame } from '@/core/backend/frame'
import { httpClient } from '@/core/backend/http'
import type { Code } from '@/core/values/codes'
import type { ConfigurationEntry, ConfigurationForm } from './configuration'

export async function listConfiguration(MerchantNO: Code) {
  return (await $frame.getStdQueryData<ConfigurationEntry>('APP_MerchantConfig', { MerchantNO })).StdQuery
}

export const saveConfiguration = (form: ConfigurationForm) =>
  $frame.postBusiness('APP_MerchantConfigModify', form, false)

export const PAY_METHODS = [1, 2, 3, 4, 5, 6, 7, 8] as const

/** The names of the merchant's own payment methods. A method without a name is not offered. */
export type PayNames = Record<`PayDesc${(typeof PAY_METHODS)[number]}`, string>

/** Returns the eight names only: any other field that was saved with them would show up as a payment method. */
export async function loadPayNames() {
  const { StdQuery: rows } = await $frame.getStdQueryData<Partial<PayNames>>('PC_PayDesc')
  const fields = PAY_METHODS.map((method) => `PayDesc${method}` as const)
  return Object.fromEntries(fields.map((field) => [field, rows[0]?.[field] ?? ''])) as PayNames
}

export const savePayNames = (names: PayNames) => $frame.postBusiness('PC_PayDescModify', names)

/** Both fields are empty while the backup is off. */
export interface Backup {
  ExportMail: string
  /** The mailbox's authorization code, or the backend's placeholder for it. It is never shown. */
  ExportMailCode: string
}

export async function loadBackup(): Promise<Backup> {
  const stored = await $frame.getDataObjectData<Partial<Backup>>('PC_SaveExportConfig')
  const ExportMail = stored?.ExportMail ?? ''
  return { ExportMail, ExportMailCode: (ExportMail && stored.ExportMailCode) || '' }
}

export const saveBackup = (backup: Backup, showToast = true) =>
  $frame.postBusiness('PC_SaveExportConfig', backup, showToast)

/** The backend tests the mailbox that it has stored. */
export const sendTestMail = () => httpClient({ url: '/export/test_mail' })

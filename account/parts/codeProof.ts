import type { Channel } from '@/core/backend/loginAccount'

/** How requests name a contact, and the code that proves it to be the user's own. */
export const contactField = (channel: Channel, contact: string) =>
  channel === 'mail' ? { Mail: contact } : { Mobile: contact }

export const codeProof = (channel: Channel, logNO: string, ValidateCode: string) =>
  channel === 'mail' ? { MailLogNO: logNO, ValidateCode } : { SmsLogNO: logNO, ValidateCode }

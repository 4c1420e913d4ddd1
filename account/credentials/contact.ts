/*
 * Reads the signed-in user's mobile number and mail address, and posts changes of contact or
 * password and the request to cancel the account. In both kinds of change the channel picks the
 * backend method and, through codeProof, the name under which the code's log number is sent.
 */
import { $frame } from '@/core/backend/frame'
import { currentSession, $session } from '@/core/backend/session'
import { codeProof, contactField } from '../parts/codeProof'
import type { Channel } from '@/core/backend/loginAccount'

/** The user's contacts as the backend has them now; the session learns them too. */
export async function refreshContacts() {
  const { userID } = currentSession()
  const { Mobile, Mail } = await $frame.getDataObjectData<{ Mobile?: string; Mail?: string }>('APP_V2MEmployee', {
    EmployeeID: userID,
    UpdateFlag: 'U',
  })
  // A contact missing from the answer becomes '', so callers and the session get strings.
  const contacts = { mobile: Mobile ?? '', mail: Mail ?? '' }
  // Runs only after the backend has answered: if that request fails, the session keeps its old
  // contacts.
  await $session.setSession({ userNO: contacts.mobile, mail: contacts.mail })
  return contacts
}

export interface ContactCode {
  contactLogNO: string
  validateCode: string
}

export const changeContact = (channel: Channel, contact: string, { contactLogNO, validateCode }: ContactCode) =>
  $frame.postBusiness(channel === 'mail' ? 'APP_V2EmployeeModifyMail' : 'APP_V2EmployeeModifyMobile', {
    ...codeProof(channel, contactLogNO, validateCode),
    ...contactField(channel, contact),
  })

/**
 * Sends no contact, only the proof and the new password.
 */
export const changePassword = (channel: Channel, Password: string, { contactLogNO, validateCode }: ContactCode) =>
  $frame.postBusiness(channel === 'mail' ? 'APP_V2EmployeeModifyPasswordMail' : 'APP_V2EmployeeModifyPasswordMobile', {
    ...codeProof(channel, contactLogNO, validateCode),
    Password,
  })

export const requestCancellation = () => $frame.postBusiness('APP_V2EmployeeCancelAccount', {}, false)

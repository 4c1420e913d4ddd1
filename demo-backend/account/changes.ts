/*
 * Lets signed-in staff change their mobile number, mail address or password with a verification
 * code, or ask for the account's cancellation. A new contact is proven by a code sent to it, a new
 * password by one sent to the contact already kept. The input is checked before the code is spent,
 * so a refused entry doesn't use it up.
 */
import { answerPost, type Caller, type Parameters } from '../server'
import { storeTime } from '../storeTime'
import { checkPassword, endSessions, newAccount, refuseTaken } from './accounts'
import { LOG, spendCode } from './codes'
import { hashPassword } from './passwords'

for (const account of ['Mobile', 'Mail'] as const) {
  answerPost(`APP_V2EmployeeModify${account}`, 'staff', (form: Parameters, _data, { employee, world }: Caller) => {
    const contact = newAccount(account, form[account])
    refuseTaken(world, contact, employee)
    spendCode(world, form[LOG[account]], form.ValidateCode, contact)
    employee[account] = contact
  })

  answerPost(
    `APP_V2EmployeeModifyPassword${account}`,
    'staff',
    (form: Parameters, _data, { employee, token, world }: Caller) => {
      checkPassword(form.Password)
      spendCode(world, form[LOG[account]], form.ValidateCode, employee[account])
      employee.PasswordHash = hashPassword(form.Password)
      endSessions(world, employee, token)
    },
  )
}

/** Only takes the request down: the account stays usable until somebody has dealt with it. */
answerPost('APP_V2EmployeeCancelAccount', 'staff', (_form, _data, { employee, store }) => {
  // Asking again keeps the first date.
  employee.CancelDate ||= storeTime(store)
})

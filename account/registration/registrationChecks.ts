/*
 * Finds the first mistake in each step of the registration form. The validators list their checks
 * in the order in which the user should hear of them, and firstMistake turns the first failing one
 * into a field, a message and a step. Undefined means that nothing is wrong. validateAccountStep
 * joins several such lists and includes validateMobile, which can also be called by itself.
 */
import { isChinaMerchant } from '@/core/region/regionRules'
import type { TextKey } from '@/core/language/textKeys'
import {
  registrationAccount,
  resolveRegistrationAccountField,
  type CallingCountry,
  type RegistrationForm,
} from './registrationAccountRules'
import type { Channel } from '@/core/backend/loginAccount'
import { isValidMail } from '@/core/values/mail'

/**
 * These are not all keys of the form: Account stands for mobile, localMobile or mail, and TimeZone
 * for both time zone values.
 */
export type RegistrationField =
  | 'RegisterCountry'
  | 'TimeZone'
  | 'MerchantDesc'
  | 'SysVersion'
  | 'StoreType'
  | 'UserName'
  | 'Account'
  | 'Code'
  | 'Password'
  | 'PasswordConfirm'
  | 'Policies'

export interface Mistake {
  field: RegistrationField
  messageKey: TextKey
  /** Where the field stands: 1 for the store, 2 for the account. */
  step: 1 | 2
}

/**
 * All conditions of a list are worked out before the first is looked at, so each must be able to
 * run on empty fields.
 */
type Check = [isWrong: boolean, field: RegistrationField, messageKey: TextKey]

function firstMistake(step: Mistake['step'], checks: Check[]): Mistake | undefined {
  // When no check fails, the empty array leaves field and messageKey undefined.
  const [, field, messageKey] = checks.find(([isWrong]) => isWrong) ?? []
  return field && messageKey ? { field, messageKey, step } : undefined
}

export const validateStoreStep = (form: RegistrationForm) =>
  firstMistake(1, [
    [!form.RegisterCountry, 'RegisterCountry', 'registrationCountry.required'],
    [!form.TimeZoneIana || !form.TimeZoneMssql, 'TimeZone', 'registrationCountry.timeZoneRequired'],
    [!form.MerchantDesc, 'MerchantDesc', 'authExtra.field.storeName'],
    [!form.SysVersion, 'SysVersion', 'authExtra.field.selectIndustry'],
    [!form.StoreType, 'StoreType', 'authExtra.field.selectStoreType'],
    [!form.UserName, 'UserName', 'authExtra.field.name'],
  ])

/** A number has to be right before a text message goes there. */
export function validateMobile(form: RegistrationForm, calling?: CallingCountry) {
  const { key } = resolveRegistrationAccountField(form.RegisterCountry, 'mobile')
  const required = isChinaMerchant(form.RegisterCountry) ? 'auth.mobile' : 'registrationChannel.mobileRequired'
  // Worked out even without a calling country; the check for that stands first, so its message
  // wins.
  const number = registrationAccount(form, 'mobile', calling)
  // The 8 to 15 digits include the calling code: with 44, '123456' becomes 44123456 and passes,
  // while '12345' gives only seven digits.
  return firstMistake(2, [
    [!calling, 'Account', 'registrationChannel.callingCodeRequired'],
    [!form[key].trim(), 'Account', required],
    [!/^\d{8,15}$/.test(number), 'Account', 'registrationChannel.mobileInvalid'],
  ])
}

const validateMail = ({ mail }: RegistrationForm) =>
  firstMistake(2, [
    [!mail, 'Account', 'registerMail.mailRequired'],
    [!isValidMail(mail), 'Account', 'registerMail.mailInvalid'],
  ])

/**
 * The country is checked again, as a mistake of step 1, because it decides which field holds the
 * number. The calling country matters only for the mobile channel.
 */
export function validateAccountStep(form: RegistrationForm, channel: Channel, calling?: CallingCountry) {
  const byMail = channel === 'mail'
  // Each ?? goes on only if nothing was wrong so far, so the code and the passwords are judged
  // once the account is right.
  return (
    firstMistake(1, [[!form.RegisterCountry, 'RegisterCountry', 'registrationCountry.required']]) ??
    (byMail ? validateMail(form) : validateMobile(form, calling)) ??
    firstMistake(2, [
      [!form.logNO, 'Code', byMail ? 'registerMail.getMailCodeFirst' : 'authExtra.validation.getSmsFirst'],
      [!form.code, 'Code', byMail ? 'registerMail.mailCodePlaceholder' : 'authExtra.field.smsCode'],
      [form.password.length < 6, 'Password', 'authExtra.validation.passwordLength'],
      [form.password !== form.password2, 'PasswordConfirm', 'authExtra.validation.passwordMismatch'],
    ])
  )
}

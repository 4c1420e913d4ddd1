/*
 * Tells the app what the signed-in employee may do and which settings apply to him, from his
 * record and the merchant's settings.
 */
import { rightsOf } from '../access'
import { answerObject } from '../server'
import { settingOf } from '../settings/settings'

answerObject('App_EmpPower', 'staff', (_parameters, _data, { employee }) => rightsOf(employee))

answerObject('App_V2EmployeeConfig', 'staff', (_parameters, data, { employee }) => ({
  SysVersion: settingOf(data, 'SysVersion'),
  OutsiderConsume: employee.OutsiderConsume,
  QMOrder: settingOf(data, 'SysVersion') === 'qmei' ? 1 : 0,
  AppConfig: employee.AppConfig,
}))

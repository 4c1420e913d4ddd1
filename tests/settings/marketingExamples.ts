/*
 * Lists sample states of marketing windows, keyed by window name. An entry is one example or an
 * array of variants, each naming what it needs: an account, parameters, an action on the screen,
 * or nothing. `satisfies Examples` checks the shape and keeps the literal keys in the type.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Example, type Examples } from '../support'

const restaurant = accounts.restaurant.owner
const bistro = accounts.bistro.owner

/**
 * Finds the message by its Tag at run time, so no PaperNO is fixed here. The dates span 2000 to
 * 2999 to keep the period from narrowing the result. Without a match, PaperNO is undefined.
 */
const task = (name: string, Tag: number): Example => ({
  name,
  async params(page) {
    const tasks = await ask(page, 'MerchantSMSLianLuStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
    return { UpdateFlag: 'U', PaperNO: tasks.find((task) => task.Tag === Tag)?.PaperNO }
  },
})

export const marketingExamples = {
  data_setting_miniapp_home_index: { account: restaurant },
  data_setting_miniapp_home_template_select_index: { account: restaurant },
  data_setting_miniapp_home_catering_ai: [
    { account: restaurant },
    { name: 'modules', account: restaurant, act: (screen) => screen.getByRole('switch').first().click() },
  ],
  sms_marketing_index: {},
  sms_marketing_detail_index: [
    task('draft', 0),
    task('sent', 1),
    { name: 'templates', act: (screen) => screen.getByRole('textbox').first().click() },
  ],
  sms_report_index: {},
  sms_pay_index: {},
  overseas_marketing_index: [{ account: bistro }, { name: 'in China', account: restaurant }],
  overseas_marketing_detail: [
    { account: bistro, params: { moduleID: 'groupon' } },
    { name: 'of another trade', account: bistro, params: { moduleID: 'shareholder' } },
  ],
  overseas_online_store_index: { account: bistro },
} satisfies Examples

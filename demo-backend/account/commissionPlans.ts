/*
 * Builds the commission plans that a merchant starts with and picks those that a new employee
 * gets. The plans must be stored in the merchant's data before `startingPlans` is called, since it
 * looks them up there by type.
 */
import type { CommissionPlan, MerchantData } from '../model'
import { newID } from '../numbers'
import { wordsOf } from '../words'

/** What every merchant can choose from. No page makes further plans. */
export function usualPlans(data: MerchantData): CommissionPlan[] {
  const text = wordsOf(data)
  // Turns rates into steps: { 0: 3, 5000: 5 } becomes from 0 at 3, then from 5000 at 5.
  // Whole-number keys come out in ascending order, however they were written.
  const plan = (
    Type: CommissionPlan['Type'],
    BonusDesc: string,
    RuleTypeDesc: string,
    rates: Record<number, number>,
  ) => ({
    BonusNO: newID(data, 'B'),
    BonusDesc,
    Type,
    RuleTypeDesc,
    steps: Object.entries(rates).map(([from, rate]) => ({ from: Number(from), rate })),
  })
  // The order counts: `firstPlan` takes the first of a type, so for type 1 the stepped plan wins
  // over the flat one.
  return [
    plan(1, text('销售阶梯提成', 'Sales in steps'), text('按月业绩阶梯', 'by month, in steps'), {
      0: 3,
      5000: 5,
      20000: 8,
    }),
    plan(1, text('销售固定提成', 'Sales, flat rate'), text('固定比例', 'flat rate'), { 0: 4 }),
    plan(2, text('劳动阶梯提成', 'Service in steps'), text('按月业绩阶梯', 'by month, in steps'), {
      0: 10,
      5000: 12,
      15000: 15,
    }),
    plan(5, text('劳动分档提成', 'Service by level'), text('按技师级别', 'by level'), { 0: 12 }),
    plan(3, text('项目数量奖', 'Item bonus'), text('按次数', 'by count'), { 0: 1, 50: 2 }),
    plan(4, text('门店达标奖', 'Store bonus'), text('按门店业绩', 'by the store’s takings'), { 10000: 1 }),
  ]
}

export const firstPlan = ({ commissionPlans }: MerchantData, Type: CommissionPlan['Type']) =>
  commissionPlans.find((plan) => plan.Type === Type)?.BonusNO ?? ''

/** For a new employee: sales and service count as performance, which earns nothing without a plan. */
export const startingPlans = (data: MerchantData) => ({
  SaleBonusNO: firstPlan(data, 1),
  WorkBonusNO: firstPlan(data, 2),
})

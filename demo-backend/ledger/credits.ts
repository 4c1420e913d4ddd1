import Decimal from 'decimal.js'
import { equalShare } from '@/core/values/money'
import { subtract } from '../amounts'
import { LINE, type CommissionType, type Credit, type Flag, type MerchantData, type OrderLine } from '../model'
import { grantOf } from './uses'

export type Server = Pick<Credit, 'EmployeeID'> & Partial<Credit>

export const nothing = {
  IsAssign: 0 as Flag,
  WorkStationType: 0,
  WorkCommission: 0,
  WorkCommissionType: 3,
  AssignWorkCommission: 0,
  AssignWorkCommissionType: 3,
  ExtWorkCommission: 0,
  GEWorkCommission: 0,
  GEWorkCommissionType: 3,
  WorkCommissionItem: 0,
  SaleCommission: 0,
  SaleCommissionType: 3,
  TipAmount: 0,
} satisfies Omit<Credit, 'EmployeeID'>

/** Types 2 and 4 are a share of the money, 1 and 3 so much for each piece. */
const earned = (rate: number, type: number, money: Decimal.Value, pieces: number) =>
  type % 2 === 0 ? new Decimal(money).times(rate).div(100) : new Decimal(rate).times(pieces)

/** What a line earns in all, as the catalogue has it. */
export function totals(data: MerchantData, line: OrderLine, MemberID: string): Partial<Credit> {
  const { Type, RelContentID, SalePrice, Arrears, CardAmount, Number } = line
  const sale = (rate: number, SaleCommissionType: CommissionType, money: Decimal.Value) => ({
    SaleCommission: earned(rate, SaleCommissionType, money, Number).toNumber(),
    SaleCommissionType,
  })
  const service = data.services.find(({ ProjectID }) => ProjectID === RelContentID)
  const paid = new Decimal(SalePrice).minus(Arrears)

  if (Type === LINE.topUp) {
    const card = data.cardProducts.find(({ CardID }) => CardID === RelContentID)
    const tier = card?.tiers.find(({ CardIdx }) => CardIdx === line.CardIdx)
    return tier ? sale(tier.CardSaleCommission, tier.CardSaleCommissionType, paid) : {}
  }
  if (Type === LINE.package || Type === LINE.cardPackage) {
    const product = data.packageProducts.find(({ CardID }) => CardID === RelContentID)
    return product ? sale(product.SaleCommission, product.SaleCommissionType, paid.minus(CardAmount)) : {}
  }
  if (Type === LINE.giftService || Type === LINE.packageService) {
    const grant = grantOf(data, line, MemberID)
    const type = (grant?.LEWorkCommissionType ?? 3) as CommissionType
    // Types 2 and 4 give the employee the service's own share of what a use is worth.
    const use = (rate = 100) =>
      new Decimal(grant?.LEWorkCommission ?? 0)
        .times(Number)
        .times(type % 2 ? 1 : rate / 100)
        .toNumber()
    return {
      WorkCommission: use(service?.WorkCommission),
      WorkCommissionType: type,
      AssignWorkCommission: use(service?.AssignWorkCommission),
      AssignWorkCommissionType: type,
      ExtWorkCommission: new Decimal(line.Extracharge).times(grant?.ExtWorkCommission ?? 0).toNumber(),
    }
  }
  if (service) {
    const { WorkCommission, WorkCommissionType, AssignWorkCommission, AssignWorkCommissionType } = service
    return {
      WorkCommission: earned(WorkCommission, WorkCommissionType, SalePrice, Number).toNumber(),
      WorkCommissionType,
      AssignWorkCommission: earned(AssignWorkCommission, AssignWorkCommissionType, SalePrice, Number).toNumber(),
      AssignWorkCommissionType,
    }
  }
  const goods = data.goods.find(({ GoodsID }) => GoodsID === RelContentID)
  return goods && SalePrice ? sale(goods.SaleCommission, goods.SaleCommissionType, SalePrice) : {}
}

/** The part of a line's commission that the sale leaves out, since it is a share of money that is still owed. */
export function owedCommission(data: MerchantData, line: OrderLine, MemberID: string) {
  const earnedWith = (Arrears: number) => totals(data, { ...line, Arrears }, MemberID).SaleCommission
  return subtract(earnedWith(0), earnedWith(line.Arrears))
}

/** Credits for a sale that names employees but no figures: equal shares of what the line earns. */
export function creditsOf(data: MerchantData, line: OrderLine, MemberID: string, servers: Server[]): Credit[] {
  const total = { ...nothing, ...totals(data, line, MemberID) }
  const share = (amount: number) => equalShare(amount, servers.length)
  return servers.map((server) => ({
    ...total,
    WorkCommission: share(total.WorkCommission),
    AssignWorkCommission: share(total.AssignWorkCommission),
    ExtWorkCommission: share(total.ExtWorkCommission),
    SaleCommission: share(total.SaleCommission),
    ...server,
  }))
}

import { contentRows } from '@/checkout/content/contentMap'
import { GOODS_FIELDS, lists, SERVICE_FIELDS } from '@/checkout/content/contentPayload'
import { toNumber } from '@/core/values/money'
import { TREES, type CardDraft } from './cardDraft'

/**
 * Returns the whole product as parallel lists. The backend takes the tier number as a number for tiers and gift goods,
 * and as a text for discounts and gift services.
 */
export function cardForm({ CardDesc, FirstConsumeDate, CateNO, tiers }: CardDraft) {
  const benefits = tiers.flatMap(({ CardIdx, benefits }) =>
    TREES.flatMap(({ kind }) => Object.values(benefits[kind])).map(({ id, ContentType, discount }) => ({
      CardIdx: String(CardIdx),
      ContentID: id,
      Type: ContentType,
      Discount: discount.value,
      DiscountType: discount.type,
    })),
  )
  const services = tiers.flatMap(({ CardIdx, gifts }) =>
    contentRows(gifts.service).map((row) => ({ ...row, ProjectID: row.id, CardIdx: String(CardIdx) })),
  )
  const goods = tiers.flatMap(({ CardIdx, gifts }) =>
    contentRows(gifts.goods).map((row) => ({ ...row, GoodsID: row.id, CardIdx })),
  )
  return {
    CardDesc,
    FirstConsumeDate,
    CateNO,
    CardDtl_CardIdx: tiers.map((tier) => tier.CardIdx),
    CardDtl_SalePrice: tiers.map((tier) => toNumber(tier.CardSalePrice)),
    CardDtl_GiveAmount: tiers.map((tier) => toNumber(tier.CardGiveAmount)),
    CardDtl_SaleCommission: tiers.map((tier) => toNumber(tier.commission.SaleCommission)),
    CardDtl_SaleCommissionType: tiers.map((tier) => tier.commission.SaleCommissionType),
    CardDtl_GVWorkCommissionType: tiers.map((tier) => tier.GiveAmountWorkCommissionType),
    ...lists(benefits, 'CardDtlContent_', ['CardIdx', 'ContentID', 'Type', 'Discount', 'DiscountType']),
    ...lists(services, 'GiveProject_', ['CardIdx', 'ProjectID', 'ExtWorkCommission', ...SERVICE_FIELDS]),
    ...lists(goods, 'GiveGoods_', ['CardIdx', 'GoodsID', ...GOODS_FIELDS]),
  }
}

export type CardForm = ReturnType<typeof cardForm>

import type { MerchantData } from '../model'

/** The merchant's settings, with the value that counts while nothing is stored. */
export const SETTINGS = {
  SysVersion: 'mei',
  MiniAppMobile: '1',
  PromoterShareholderRule: '0',
  SeqOrderNOStart: '1',
  DefaultPayType: '0',
  OrderTipEnabled: '1',
  OrderTipChoise: '',
  BirthCount: '14',
  OrderReturnDay: '30',
  ServiceLogModifyDays: '7',
  OrderExtrachargeMemo: '5',
  OutsiderUserInfo: '1',
  StockEnoughOut: '1',
  StockBatchOutStrategy: '1',
  StockBatchSaleManualSelect: '0',
  StockBatchAllowExpiredSale: '0',
  StockBatchAllowExpiredOut: '0',
  StockBatchNearExpireDays: '30',
  EnabledPoints: '0',
  OrderDisplayGoodsImage: '0',
  ATVMultiple: '1.5',
  ATVMultipleDay: '730',
  ReserveTime: '15',
  DebitCardConsumeCalcPercent: '50',
  ModifyTimesContentService: '0',
  ModifyTimesContentGoods: '0',
  ModifyDebitCardGiveService: '0',
  ModifyDebitCardGiveGoods: '0',
  ModifyDebitCardAmount: '0',
  ServiceLogMinLen: '0',
  ServiceLogImgBefore: '0',
  ServiceLogImgAfter: '0',
  /** 1: completing a follow-up takes a picture as evidence. */
  ServiceTrackLogImg: '1',
  ServiceTag: '',
  /** 1: the member forms ask for it, and need it. */
  MemberNOEnabled: '0',
  MemberMobileEnabled: '1',
  /** 1: the merchant records body measurements. */
  BodyDescEnabled: '0',
}

export type Setting = keyof typeof SETTINGS

export const settingOf = ({ settings }: MerchantData, code: Setting) => settings[code] ?? SETTINGS[code]

import type { LoginReply } from './session'
import type { Session } from './storedSession'

/** The session that a login starts, still without the store's time settings. */
export const sessionOf = (reply: LoginReply): Session => ({
  token: reply.Token,
  userID: reply.UserID,
  userNO: reply.UserNO,
  mail: reply.Mail,
  userName: reply.UserName,
  storeID: reply.StoreID,
  attrStoreID: reply.StoreID,
  storeDesc: reply.StoreDesc,
  merchantNO: reply.MerchantNO,
  roleID: reply.RoleID,
  headimgUrl: reply.HeadimgUrl,
  sysVersion: reply.SysVersion,
  createDate: reply.CreateDate,
  regionCode: reply.RegionCode,
  apiBaseUrl: reply.ApiBaseUrl,
  CurrencySymbol: reply.CurrencySymbol,
  CurrencyCode: reply.CurrencyCode,
  registerCountry: reply.RegisterCountry,
})

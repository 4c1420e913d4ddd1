/** The password of every account of the demo merchants. */
export const DEMO_PASSWORD = 'demo1234'

/** A demo merchant and the three people who can sign in there. */
export interface Account {
  MerchantNO: string
  merchant: string
  owner: string
  manager: string
  employee: string
}

const byMail = (domain: string) => ({
  owner: `owner@${domain}.example`,
  manager: `manager@${domain}.example`,
  employee: `employee@${domain}.example`,
})

const byMobile = (block: string) => ({ owner: `${block}1`, manager: `${block}2`, employee: `${block}3` })

/** Staff abroad sign in by e-mail address and have English data; staff in mainland China by mobile number. */
export const accounts = {
  shop: { MerchantNO: '10005', merchant: 'Harbor Lane (shop, United States)', ...byMail('harborlane') },
  salon: { MerchantNO: '10006', merchant: 'Willow & Fern (beauty, United States)', ...byMail('willowfern') },
  bistro: { MerchantNO: '10007', merchant: 'Copper Kettle (restaurant, United States)', ...byMail('copperkettle') },
  clothing: { MerchantNO: '10008', merchant: 'North Thread (clothing, United States)', ...byMail('norththread') },
  training: { MerchantNO: '10009', merchant: 'Bright Notes (training, United States)', ...byMail('brightnotes') },
  beauty: { MerchantNO: '10001', merchant: '花间小筑 (beauty, China)', ...byMobile('1380000100') },
  restaurant: { MerchantNO: '10002', merchant: '巷口小灶 (restaurant, China)', ...byMobile('1380000200') },
  pets: { MerchantNO: '10003', merchant: '毛团乐园 (pets, China)', ...byMobile('1380000300') },
  carCare: { MerchantNO: '10004', merchant: '亮辙洗护 (car care, China)', ...byMobile('1380000400') },
} satisfies Record<string, Account>

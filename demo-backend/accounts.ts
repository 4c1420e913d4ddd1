/** The password of every account of the demo merchants. */
export const DEMO_PASSWORD = 'demo1234'

/** Who can sign in: by mobile number in mainland China, by e-mail address abroad. */
export const accounts = [
  {
    MerchantNO: '10001',
    merchant: '花间小筑 (beauty, China)',
    owner: '13800001001',
    manager: '13800001002',
    employee: '13800001003',
  },
  {
    MerchantNO: '10002',
    merchant: '巷口小灶 (restaurant, China)',
    owner: '13800002001',
    manager: '13800002002',
    employee: '13800002003',
  },
  {
    MerchantNO: '10003',
    merchant: '毛团乐园 (pets, China)',
    owner: '13800003001',
    manager: '13800003002',
    employee: '13800003003',
  },
  {
    MerchantNO: '10004',
    merchant: '亮辙洗护 (car care, China)',
    owner: '13800004001',
    manager: '13800004002',
    employee: '13800004003',
  },
  {
    MerchantNO: '10005',
    merchant: 'Harbor Lane (shop, United States)',
    owner: 'owner@harborlane.example',
    manager: 'manager@harborlane.example',
    employee: 'employee@harborlane.example',
  },
]

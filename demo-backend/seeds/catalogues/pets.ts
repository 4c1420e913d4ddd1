/*
 * Describes a pet shop as plain data, with grooming, boarding and health services beside food,
 * toys and supplies. The prepaid card and the three packages refer to these entries by name. One
 * of the packages mixes services with goods, so names have to be unique across both groups.
 */
import type { CatalogueSeed } from './types'

/**
 * The third number of a service is minutes, so a day of care is 480 and a night 720. Ten small-dog
 * grooms cost 748 instead of 880, the same 85 per cent that the card asks for services. The cat
 * pass shares five visits between short-haired at 128 and long-haired at 168. The starter package
 * is worth 168 + 2 × 90 + 36 = 384 and costs 299; its bowl has no months and so never expires.
 */
export const pets: CatalogueSeed = {
  services: {
    洗护: [
      ['小型犬洗护', 88, 60],
      ['中型犬洗护', 138, 75],
      ['大型犬洗护', 218, 100],
      ['短毛猫洗护', 128, 60],
      ['长毛猫洗护', 168, 80],
      ['药浴', 198, 80],
    ],
    美容造型: [
      ['小型犬全身造型', 198, 120],
      ['贵宾犬泰迪装', 238, 150],
      ['猫咪剃毛', 158, 60],
      ['剪指甲', 25, 10],
      ['耳道清洁', 35, 15],
    ],
    寄养: [
      ['日间托管', 68, 480],
      ['过夜寄养', 98, 720],
    ],
    健康管理: [
      ['体内外驱虫', 90, 15],
      ['基础体检', 168, 30],
    ],
  },
  goods: {
    主粮: [
      ['鸡肉全价犬粮 2kg', 128, 'bag', { unit: '袋', keeps: 540 }],
      ['三文鱼全价猫粮 1.5kg', 148, 'bag', { unit: '袋', keeps: 540 }],
      ['幼猫奶糕粮 1kg', 98, 'bag', { unit: '袋', keeps: 540 }],
      ['无谷老年犬粮 2kg', 168, 'bag', { unit: '袋', keeps: 540 }],
    ],
    零食: [
      ['冻干鸡胸肉 100g', 45, 'bone', { unit: '袋', keeps: 360 }],
      ['牛肉磨牙棒 6支', 32, 'bone', { unit: '袋', keeps: 360 }],
      ['金枪鱼猫条 10支', 29, 'can', { unit: '盒', keeps: 360 }],
      ['白肉猫罐头 85g', 12, 'can', { unit: '罐', keeps: 720 }],
    ],
    玩具: [
      ['橡胶漏食球', 39, 'ball'],
      ['羽毛逗猫棒', 19, 'stick', { unit: '支' }],
      ['棉绳拔河玩具', 25, 'bone'],
    ],
    用品: [
      ['豆腐猫砂 6L', 32, 'bag', { unit: '袋' }],
      ['不锈钢宠物碗', 36, 'bowl'],
      ['反光牵引绳', 69, 'ring', { unit: '条' }],
      ['便携航空箱', 239, 'basket'],
      ['温和宠物香波 500ml', 78, 'pump', { unit: '瓶' }],
      ['吸水毛巾', 0, 'towel', { unit: '条', consumable: true }],
    ],
  },
  cards: [
    {
      name: '毛团储值卡',
      category: '储值卡',
      services: 85,
      goods: 95,
      tiers: [
        { price: 300, bonus: 30 },
        { price: 800, bonus: 100, gifts: [{ of: '剪指甲', times: 4, months: 12 }] },
        { price: 2000, bonus: 400, gifts: [{ of: ['小型犬洗护', '短毛猫洗护'], times: 2, months: 12 }] },
      ],
    },
  ],
  packages: [
    {
      name: '小型犬洗护10次卡',
      category: '洗护卡',
      price: 748,
      contents: [{ of: '小型犬洗护', times: 10, months: 12 }],
    },
    {
      name: '猫咪洗护5次卡',
      category: '洗护卡',
      price: 548,
      contents: [{ of: ['短毛猫洗护', '长毛猫洗护'], times: 5, months: 12 }],
    },
    {
      name: '新手养宠礼包',
      category: '组合套餐',
      price: 299,
      contents: [
        { of: '基础体检', times: 1, months: 3 },
        { of: '体内外驱虫', times: 2, months: 6 },
        { of: '不锈钢宠物碗', times: 1 },
      ],
    },
  ],
}

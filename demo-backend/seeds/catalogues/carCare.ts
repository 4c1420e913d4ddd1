/*
 * Describes a car-care shop as plain data: services, goods, one prepaid card and two packages.
 * Card gifts and package contents point at services and goods by name, so those names work as keys
 * within the object. The CatalogueSeed type checks the shape of the entries, but not that a name
 * in a gift or package exists.
 */
import type { CatalogueSeed } from './types'

/**
 * Renaming an entry means renaming it wherever a gift or package mentions it. The text does not
 * say whether it means a service or goods, so a name must be unique across both. The 20-wash card
 * costs 560, which is 28 a wash instead of 35. The 四季保养套餐 holds four each of items at 80, 368, 45
 * and 88, worth 2324, for 1680.
 */
export const carCare: CatalogueSeed = {
  services: {
    洗车: [
      ['标准洗车', 35, 30],
      ['精致洗车', 88, 60],
      ['内饰深度清洁', 298, 150],
      ['发动机舱清洗', 168, 60],
    ],
    美容: [
      ['漆面打蜡', 158, 60],
      ['漆面封釉', 398, 180],
      ['镀晶护理', 1280, 360],
      ['真皮座椅护理', 328, 120],
    ],
    保养: [
      ['更换机油机滤', 80, 40],
      ['更换刹车片', 120, 60],
      ['四轮定位', 180, 60],
      ['空调系统清洗', 198, 60],
      ['轮胎动平衡', 40, 20],
    ],
    贴膜与钣喷: [
      ['前挡隔热膜', 880, 120],
      ['单面喷漆', 350, 240],
      ['凹陷修复', 260, 90],
    ],
  },
  goods: {
    机油与滤芯: [
      ['全合成机油 5W-30 4L', 368, 'oil', { unit: '桶', keeps: 1800 }],
      ['半合成机油 10W-40 4L', 218, 'oil', { unit: '桶', keeps: 1800 }],
      ['机油滤芯', 45, 'filter'],
      ['空气滤芯', 68, 'filter'],
      ['空调滤芯', 78, 'filter'],
    ],
    轮胎与配件: [
      ['205/55 R16 轮胎', 458, 'tyre', { unit: '条' }],
      ['225/45 R17 轮胎', 598, 'tyre', { unit: '条' }],
      ['前刹车片', 280, 'box', { unit: '套' }],
      ['无骨雨刮 一对', 89, 'stick', { unit: '对' }],
      ['免维护蓄电池 60Ah', 468, 'box'],
    ],
    车品: [
      ['车载香薰', 68, 'diffuser'],
      ['玻璃水 2L', 12, 'bottle', { unit: '桶' }],
      ['镀膜喷雾 500ml', 98, 'pump', { unit: '瓶' }],
      ['防滑方向盘套', 59, 'ring'],
      ['洗车泡沫 5L', 0, 'oil', { unit: '桶', consumable: true }],
    ],
  },
  cards: [
    {
      name: '亮辙储值卡',
      category: '储值卡',
      services: 88,
      goods: 95,
      tiers: [
        { price: 500, bonus: 50 },
        { price: 1000, bonus: 150, gifts: [{ of: '标准洗车', times: 3, months: 12 }] },
        { price: 3000, bonus: 600, gifts: [{ of: ['漆面打蜡', '空调系统清洗'], times: 2, months: 12 }] },
      ],
    },
  ],
  packages: [
    { name: '标准洗车20次卡', category: '洗车卡', price: 560, contents: [{ of: '标准洗车', times: 20, months: 12 }] },
    {
      name: '四季保养套餐',
      category: '保养卡',
      price: 1680,
      contents: [
        { of: '更换机油机滤', times: 4, months: 12 },
        { of: '全合成机油 5W-30 4L', times: 4, months: 12 },
        { of: '机油滤芯', times: 4, months: 12 },
        { of: '精致洗车', times: 4, months: 12 },
      ],
    },
  ],
}

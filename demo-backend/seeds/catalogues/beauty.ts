/*
 * Holds the services, goods, cards and packages of a Chinese beauty shop as plain data for
 * `seedCatalogue`. Cards and packages point to services and goods by their exact names, size
 * included, so a renamed item must be renamed in every `of` as well, or `contentsOf` throws.
 * Numbers are given as the seeding reads them: prices in the merchant's currency, durations in
 * minutes, `keeps` in days and `months` for the validity of contents.
 */
import type { CatalogueSeed } from './types'

/**
 * A service is name, price and minutes; goods have a drawing in third place. At 20 minutes, 卸甲 and
 * 精修眉形 fall below the half hour that a reservation needs. Consumables cost 0 because they are used
 * up in the shop's work and marked off sale. A card's `services: 90` leaves 90 percent to pay. A
 * list in `of` is a choice that shares one count, so the 8 uses of 美甲美睫季卡 are spread over three
 * services, while 卸甲 has no `times` and so no fixed count.
 */
export const beauty: CatalogueSeed = {
  services: {
    面部护理: [
      ['深层清洁护理', 198, 60],
      ['玻尿酸补水护理', 268, 75],
      ['敏感肌舒缓护理', 328, 90],
      ['小气泡清洁', 158, 45],
      ['紧致提拉护理', 588, 90],
      ['夏日晒后修护', 238, 60, { offSale: true }],
    ],
    身体护理: [
      ['肩颈舒缓', 168, 45],
      ['背部精油推拿', 258, 60],
      ['全身芳香护理', 468, 90],
      ['足部热敷护理', 128, 40],
    ],
    美甲美睫: [
      ['纯色美甲', 128, 60],
      ['法式美甲', 188, 75],
      ['日式美睫', 238, 90],
      ['手部嫩肤护理', 98, 40],
      ['卸甲', 39, 20],
    ],
    美发造型: [
      ['洗剪吹', 88, 45],
      ['造型吹发', 58, 30],
      ['植物染发', 398, 120],
      ['纹理烫发', 468, 150],
      ['头皮养护', 198, 50],
    ],
    眉眼护理: [
      ['精修眉形', 39, 20],
      ['眼周淡纹护理', 168, 45],
    ],
  },
  goods: {
    护肤品: [
      ['玫瑰保湿水 150ml', 168, 'bottle', { unit: '瓶', keeps: 1095 }],
      ['氨基酸洁面乳 100g', 128, 'tube', { unit: '支', keeps: 1095 }],
      ['烟酰胺精华 30ml', 298, 'dropper', { unit: '瓶', keeps: 720 }],
      ['神经酰胺面霜 50g', 328, 'jar', { unit: '瓶', keeps: 1095 }],
      ['补水面膜 5片装', 89, 'box', { unit: '盒', keeps: 720 }],
      ['轻薄防晒乳 SPF50 50ml', 158, 'tube', { unit: '支', keeps: 1095 }],
      ['胶原眼霜 20g', 268, 'jar', { unit: '瓶', keeps: 1095 }],
      ['乳木果护手霜 60g', 59, 'tube', { unit: '支' }],
    ],
    洗护用品: [
      ['生姜控油洗发水 400ml', 118, 'pump', { unit: '瓶' }],
      ['山茶花护发精油 80ml', 138, 'dropper', { unit: '瓶' }],
      ['樱花身体乳 300ml', 128, 'pump', { unit: '瓶' }],
      ['发膜 250g', 108, 'jar', { unit: '瓶' }],
    ],
    香氛: [
      ['白茶香薰蜡烛', 158, 'candle'],
      ['薰衣草精油 10ml', 98, 'dropper', { unit: '瓶' }],
      ['藤条扩香 120ml', 188, 'diffuser', { unit: '瓶' }],
    ],
    工具与耗材: [
      ['羊毛散粉刷', 88, 'brush', { unit: '支' }],
      ['美妆蛋 2只装', 39, 'box', { unit: '盒' }],
      ['气垫按摩梳', 69, 'brush', { unit: '把' }],
      ['一次性洁面巾 100抽', 0, 'towel', { unit: '包', consumable: true }],
      ['甲油胶 15ml', 0, 'dropper', { unit: '瓶', consumable: true, keeps: 720 }],
    ],
  },
  cards: [
    {
      name: '花间储值卡',
      category: '储值卡',
      services: 90,
      goods: 95,
      tiers: [
        { price: 500, bonus: 30 },
        { price: 1000, bonus: 100, gifts: [{ of: '小气泡清洁', times: 1, months: 3 }] },
        {
          price: 3000,
          bonus: 400,
          gifts: [
            { of: ['深层清洁护理', '肩颈舒缓'], times: 3, months: 12 },
            { of: '乳木果护手霜 60g', times: 1, months: 6 },
          ],
        },
      ],
    },
    {
      name: '闺蜜共享卡',
      category: '储值卡',
      services: 80,
      goods: 90,
      tiers: [
        { price: 2000, bonus: 200, gifts: [{ of: '纯色美甲', times: 2, months: 12 }] },
        { price: 5000, bonus: 800, gifts: [{ of: '全身芳香护理', times: 2, months: 12 }] },
      ],
    },
    {
      name: '开业纪念卡',
      category: '纪念卡',
      services: 70,
      goods: 80,
      tiers: [{ price: 1888, bonus: 0 }],
      offSale: true,
    },
  ],
  packages: [
    {
      name: '补水护理10次卡',
      category: '疗程卡',
      price: 1980,
      contents: [{ of: '玻尿酸补水护理', times: 10, months: 12 }],
    },
    { name: '肩颈舒缓5次卡', category: '疗程卡', price: 698, contents: [{ of: '肩颈舒缓', times: 5, months: 12 }] },
    {
      name: '美甲美睫季卡',
      category: '疗程卡',
      price: 1280,
      contents: [
        { of: ['纯色美甲', '法式美甲', '日式美睫'], times: 8, months: 3 },
        { of: '卸甲', months: 3 },
      ],
    },
    {
      name: '焕颜礼盒',
      category: '组合套餐',
      price: 899,
      contents: [
        { of: '深层清洁护理', times: 3, months: 6 },
        { of: '补水面膜 5片装', times: 2 },
        { of: '烟酰胺精华 30ml', times: 1 },
      ],
    },
    { name: '吹发月卡', category: '组合套餐', price: 299, contents: [{ of: '造型吹发', months: 1 }] },
  ],
}

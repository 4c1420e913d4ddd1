/*
 * Describes a restaurant as plain data: dishes and drinks as goods, sale options, set meals, a
 * prepaid card and two passes. Three kinds of links run by name: a dish names its options, a set
 * meal names its dishes, and gifts and passes name what they contain. The type accepts any text in
 * these places, so a misspelled name is not found by the compiler.
 */
import type { CatalogueSeed } from './types'

/**
 * Services stay as an empty object because the field is required. A large 牛肉面 at 32 with two 煎蛋 at
 * 3 comes to 38, since 加料 is chosen with quantities, while 辣度, 温度 and 甜度 take exactly one value.
 * In a set meal the prices under choices are surcharges, not the prices of the dishes: 双人小灶套餐
 * costs 128, and 131 if one of its two drinks is 手打柠檬茶. A dish in a choice must also stand among
 * the goods. The 拌面 pass gives ten bowls for 138 instead of 160, and the 豆浆 pass 22 cups for 128
 * instead of 176.
 */
export const restaurant: CatalogueSeed = {
  services: {},
  goods: {
    招牌菜: [
      ['小灶红烧肉', 58, 'plate', { unit: '份' }],
      ['石锅豆花鱼', 88, 'pot', { unit: '份', options: ['辣度'] }],
      ['葱油鸡', 68, 'plate', { unit: '份' }],
      ['蒜香排骨', 62, 'plate', { unit: '份' }],
      ['干锅肥肠', 66, 'pot', { unit: '份', options: ['辣度'] }],
    ],
    凉菜: [
      ['拍黄瓜', 16, 'bowl', { unit: '份' }],
      ['口水鸡', 32, 'plate', { unit: '份', options: ['辣度'] }],
      ['皮蛋豆腐', 18, 'plate', { unit: '份' }],
      ['凉拌木耳', 18, 'bowl', { unit: '份' }],
    ],
    热炒: [
      ['鱼香肉丝', 36, 'plate', { unit: '份' }],
      ['宫保鸡丁', 38, 'plate', { unit: '份', options: ['辣度'] }],
      ['番茄炒蛋', 24, 'plate', { unit: '份' }],
      ['干煸四季豆', 28, 'plate', { unit: '份' }],
      ['清炒时蔬', 22, 'plate', { unit: '份' }],
      ['麻婆豆腐', 22, 'bowl', { unit: '份', options: ['辣度'] }],
    ],
    汤羹: [
      ['菌菇鸡汤', 48, 'pot', { unit: '份' }],
      ['酸辣汤', 22, 'bowl', { unit: '份' }],
      ['紫菜蛋花汤', 16, 'bowl', { unit: '份' }],
    ],
    主食: [
      [
        '牛肉面',
        26,
        'noodles',
        { unit: '碗', variants: { attribute: '份量', prices: { 小碗: 26, 大碗: 32 } }, options: ['加料'] },
      ],
      ['葱油拌面', 16, 'noodles', { unit: '碗', options: ['加料'] }],
      ['扬州炒饭', 22, 'rice', { unit: '份' }],
      ['白米饭', 3, 'rice', { unit: '碗' }],
      ['鲜肉水饺', 24, 'dumplings', { unit: '份' }],
    ],
    小吃: [
      ['鲜肉生煎', 18, 'dumplings', { unit: '份' }],
      ['孜然羊肉串', 5, 'skewers', { unit: '串', options: ['辣度'] }],
      ['糖糍粑', 16, 'plate', { unit: '份' }],
      ['炸春卷', 18, 'plate', { unit: '份', offSale: true }],
    ],
    饮品: [
      ['手打柠檬茶', 15, 'cup', { unit: '杯', options: ['温度', '甜度'] }],
      [
        '珍珠奶茶',
        16,
        'cup',
        { unit: '杯', variants: { attribute: '杯型', prices: { 中杯: 16, 大杯: 19 } }, options: ['温度', '甜度'] },
      ],
      ['酸梅汤', 10, 'cup', { unit: '杯', options: ['温度'] }],
      ['现磨豆浆', 8, 'cup', { unit: '杯', options: ['温度'] }],
      ['瓶装矿泉水', 3, 'bottle', { unit: '瓶', keeps: 540 }],
      ['本地精酿啤酒', 22, 'bottle', { unit: '瓶', keeps: 180 }],
    ],
    餐具与耗材: [
      ['餐具', 2, 'cutlery', { unit: '套' }],
      ['茶位', 5, 'teapot', { unit: '位' }],
      ['外带餐盒', 0, 'box', { unit: '个', consumable: true }],
    ],
  },
  options: [
    { name: '辣度', buyType: 2, prices: { 不辣: 0, 微辣: 0, 中辣: 0, 特辣: 0 } },
    { name: '加料', buyType: 4, prices: { 煎蛋: 3, 牛肉: 12, 青菜: 3, 加面: 4 } },
    { name: '温度', buyType: 2, prices: { 正常冰: 0, 少冰: 0, 去冰: 0, 热饮: 0 } },
    { name: '甜度', buyType: 2, prices: { 全糖: 0, 七分糖: 0, 半糖: 0, 无糖: 0 } },
  ],
  combos: {
    category: '套餐',
    items: [
      {
        name: '双人小灶套餐',
        price: 128,
        always: ['小灶红烧肉', '清炒时蔬', '白米饭'],
        choices: {
          选一道热炒: { count: 1, prices: { 鱼香肉丝: 0, 宫保鸡丁: 0, 干煸四季豆: 0 } },
          选两杯饮品: { count: 2, prices: { 酸梅汤: 0, 现磨豆浆: 0, 手打柠檬茶: 3 } },
        },
      },
      {
        name: '一人食面套餐',
        price: 32,
        always: ['葱油拌面'],
        choices: { 选一份小菜: { count: 1, prices: { 拍黄瓜: 0, 凉拌木耳: 0, 皮蛋豆腐: 2 } } },
      },
    ],
  },
  cards: [
    {
      name: '小灶会员卡',
      category: '储值卡',
      services: 100,
      goods: 90,
      tiers: [
        { price: 300, bonus: 20 },
        { price: 500, bonus: 50, gifts: [{ of: '酸梅汤', times: 2, months: 3 }] },
        { price: 1000, bonus: 150, gifts: [{ of: ['拍黄瓜', '凉拌木耳', '皮蛋豆腐'], times: 5, months: 6 }] },
      ],
    },
  ],
  packages: [
    { name: '工作日拌面10次卡', category: '次卡', price: 138, contents: [{ of: '葱油拌面', times: 10, months: 3 }] },
    { name: '豆浆月卡', category: '次卡', price: 128, contents: [{ of: '现磨豆浆', times: 22, months: 1 }] },
  ],
}

/*
 * Fills in what belongs to running the business rather than to its sales: shifts, printers with
 * their log, text messages, home pages, names of payment ways and, for canyin, fees. seedSettings
 * calls the parts one after another on the same MerchantData. Printing picks from the goods and
 * messages take their numbers from the members, so both must exist beforehand. Within the parts,
 * too, lists that others refer to are made first, such as label templates before the printers.
 */
import { SET_UP_CODES } from '@/home/setUp/setUpCodes'
import { REST, type MerchantData, type Printer, type SmsTemplate } from '../model'
import { newID, newPaperNO } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { addDays, addMinutes } from '../storeTime'
import type { SeedContext } from './context'

function seedShifts(data: MerchantData, { random, today, text }: SeedContext) {
  // Each pair of times is one working segment, so the split shift has two of them under a single
  // number.
  const shift = (ScheduleDesc: string, ...times: [string, string][]) => ({
    ScheduleNO: newID(data, 'D'),
    ScheduleDesc,
    segments: times.map(([BegTime, EndTime]) => ({ BegTime, EndTime })),
  })
  data.shifts = [
    shift(text('早班', 'Early'), ['09:00', '17:00']),
    shift(text('晚班', 'Late'), ['13:00', '21:00']),
    shift(text('两头班', 'Split'), ['09:00', '12:00'], ['17:00', '21:00']),
  ]
  // Copying a schedule reads the month before and the days after.
  for (const { EmployeeID, StoreID, Tag } of data.employees) {
    // Only staff with Tag 0 are scheduled; former employees are skipped.
    if (Tag) continue
    const dayOff = random.int(0, 6)
    // Most working days use this shift, and one in five draws again from all of them, which may
    // give the same one.
    const usual = random.pick(data.shifts)
    for (let day = -62; day < 45; day++) {
      // Leaves about one day in twenty without any assignment, which is different from a day of
      // rest.
      if (random.chance(0.05)) continue
      // Adding 63, a multiple of 7, keeps the remainder from being negative without moving the
      // weekly rhythm: day -62 gives 1, just as day 1 does. Each person thus rests every seventh
      // day.
      const ScheduleNO =
        (day + 63) % 7 === dayOff ? REST : (random.chance(0.8) ? usual : random.pick(data.shifts)).ScheduleNO
      data.shiftAssignments.push({ StoreID, EmployeeID, ChargeDay: addDays(today, day), ScheduleNO })
    }
  }
}

function seedPrinting(data: MerchantData, { random, now, text, trade }: SeedContext) {
  data.labelTemplates = [
    { TemplateNO: newID(data, 'L'), TemplateDesc: text('饮品杯贴 40×30', 'Cup label 40 × 30') },
    { TemplateNO: newID(data, 'L'), TemplateDesc: text('商品价签 60×40', 'Price label 60 × 40') },
  ]
  // The kinds of printer a store gets: canyin has all three, lingshou has no kitchen printer, and
  // other trades only print at the till.
  const types = trade === 'canyin' ? ([1, 2, 3] as const) : trade === 'lingshou' ? ([1, 3] as const) : ([1] as const)
  const names = {
    1: text('前台小票机', 'Till printer'),
    2: text('后厨打印机', 'Kitchen printer'),
    3: text('标签机', 'Label printer'),
  }
  for (const { StoreID } of data.stores) {
    const printers = types.map((PrintType): Printer => {
      // The serial number is built from this ID without its first letter, padded to six digits, so
      // each printer gets its own.
      const PrintDeviceNO = newID(data, 'R')
      return {
        PrintDeviceNO,
        StoreID,
        PrintDeviceDesc: names[PrintType],
        PrintDeviceSN: `9600${PrintDeviceNO.slice(1).padStart(6, '0')}`,
        PrintDeviceKey: '',
        PrintDeviceBrand: 1,
        PrintType,
        PaperSize: PrintType === 2 ? 2 : 1,
        PlayMoney: 0,
        PrintTableGoods: 0,
        PrintQty: 1,
        PrintTemplateNO: PrintType === 3 ? data.labelTemplates[0]!.TemplateNO : '',
      }
    })
    data.printers.push(...printers)
    // Gives an empty string when the store has no printer of that kind.
    const numberOf = (type: number) => printers.find(({ PrintType }) => PrintType === type)?.PrintDeviceNO ?? ''
    if (trade === 'canyin') {
      // Goods that belong to a main item are left out, so only the main item is linked to
      // printers.
      const printed = data.goods.filter(({ MainGoodsID }) => !MainGoodsID)
      // Goods sold by the cup also get a label. This depends on the catalogue using the very same
      // word for SpecType in both languages.
      const links = printed.map(({ GoodsID, SpecType }) => ({
        StoreID,
        GoodsID,
        PrintDeviceNO: numberOf(2),
        LabelPrintDeviceNO: SpecType === text('杯', 'cup') ? numberOf(3) : '',
      }))
      data.goodsPrinters.push(...links)
    }
    // Twenty-four entries per store, 47 minutes apart, from 5 to 1086 minutes ago. About one in
    // ten has failed and carries a message.
    for (let entry = 0; entry < 24; entry++) {
      const { PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN, PrintDeviceBrand, PrintType } = random.pick(printers)
      const failed = random.chance(0.1)
      const title = {
        1: text('订单打印', 'Receipt'),
        2: text('后厨打印', 'Kitchen ticket'),
        3: text('标签打印', 'Label'),
      }[PrintType]
      data.printLog.push({
        LogID: newID(data, 'L'),
        ...{ StoreID, PrintDeviceNO, PrintDeviceDesc, PrintDeviceSN, PrintDeviceBrand },
        PrintTypeDesc: title,
        Outcome: failed ? 'failed' : 'printed',
        Message: failed ? text('打印机缺纸', 'Out of paper') : '',
        PrintData: `<b>${title}</b><br>${random.pick(data.goods).GoodsDesc} × ${random.int(1, 3)}`,
        CreateDate: addMinutes(now, -entry * 47 - 5),
      })
    }
  }
  // The entries were added store by store, each newest first, so they need sorting to be newest
  // first overall.
  data.printLog.sort((a, b) => b.CreateDate.localeCompare(a.CreateDate))
}

function seedMessages(data: MerchantData, { now, today, text, trade }: SeedContext) {
  const template = (Tag: number, TemplateName: string, Content: string, Message = '') => ({
    TemplateID: newID(data, 'X'),
    TemplateName,
    Content,
    Tag,
    Message,
    CreateDate: `${addDays(today, -90)} 11:00:00`,
  })
  // The order counts: the first two, both with Tag 0, are the ones the tasks below are sent with.
  data.smsTemplates = [
    template(
      0,
      text('周年庆', 'Anniversary'),
      text('店庆三天，会员到店全场九折，期待您的光临。', 'Three days of 10% off for members. See you soon!'),
    ),
    template(
      0,
      text('久未到店', 'We miss you'),
      text(
        '好久不见，为您留了一份小礼物，本月到店即可领取。',
        'It has been a while: a small gift is waiting for you this month.',
      ),
    ),
    template(
      1,
      text('新品到店', 'New arrivals'),
      text('新品已到店，欢迎来体验。', 'New things have arrived. Come and see.'),
    ),
    template(
      2,
      text('抽奖活动', 'Prize draw'),
      text('恭喜中奖！', 'You have won!'),
      text('内容涉及中奖信息', 'Prize messages are not allowed'),
    ),
  ]
  const [first, second] = data.smsTemplates
  // Members without a mobile number are dropped, as nothing could be sent to them.
  const mobiles = data.members.map(({ Mobile }) => Mobile).filter(Boolean)
  // count is an upper limit; with fewer numbers than that, the task goes to all there are.
  const task = (daysAgo: number, Tag: number, { TemplateID, TemplateName, Content }: SmsTemplate, count: number) => {
    const CreateDate = `${addDays(today, -daysAgo)} 15:20:00`
    const Mobile = mobiles.slice(0, count)
    return { PaperNO: newPaperNO(data, CreateDate), TemplateID, TemplateName, Content, Tag, Mobile, CreateDate }
  }
  data.smsTasks = [task(75, 1, first!, 40), task(40, 2, second!, 12), task(2, 0, first!, 25)]
  // One message per number of the oldest task, a minute apart, then reversed so that the newest
  // stands first.
  data.smsLog = data.smsTasks[0]!.Mobile.map((Mobile, index) => ({
    Mobile,
    CreateDate: addMinutes(data.smsTasks[0]!.CreateDate, index),
    Content: first!.Content,
    SmsSize: 1,
  })).reverse()
  data.smsBalance = trade === 'canyin' ? 18 : 860
  // The single top-up equals what is left plus what was sent, so the account adds up: with 40
  // messages logged, 860 left means 900 bought.
  data.smsTopUps = [{ PaperNO: 'welcome', Count: data.smsBalance + data.smsLog.length, isPaid: true }]

  data.homePageTemplateCates = [
    { CateNO: 'all-year', CateDesc: text('日常', 'All year'), PCateNO: '', SysVersion: '' },
    { CateNO: 'festival', CateDesc: text('节日', 'Festivals'), PCateNO: '', SysVersion: '' },
    { CateNO: 'spring', CateDesc: text('春节', 'New Year'), PCateNO: 'festival', SysVersion: '' },
  ]
  // Goes round the three categories in turn, so the first, fourth and seventh templates share one.
  // It must run after the categories are set.
  data.homePageTemplates = Array.from({ length: 14 }, (_, index) => ({
    TemplateNO: newID(data, 'W'),
    TemplateDesc: text(`首页模板 ${index + 1}`, `Home page ${index + 1}`),
    CateNO: data.homePageTemplateCates[index % 3]!.CateNO,
    ScreenUrl: pictureUrl('shop', index * 25),
    CreateDate: `${addDays(today, -200 + index)} 09:00:00`,
  }))
  // Uses the pictures of the first three templates, and the pages get older by 20,000 minutes,
  // nearly two weeks, each time.
  data.homePages = [0, 1, 1].map((Tag, index) => ({
    PageNO: newID(data, 'W'),
    Tag,
    ScreenUrl: data.homePageTemplates[index]!.ScreenUrl,
    CreateDate: addMinutes(now, -index * 20_000 - 3000),
    Approval: 0,
  }))
}

/** All that the settings pages show. Needs the catalogue and the members. */
export function seedSettings(data: MerchantData, context: SeedContext) {
  const { trade, text } = context
  // A copy, so that changes to this merchant's steps don't reach the shared constant.
  data.setUpSteps = [...SET_UP_CODES]
  // Merged into what is there, so names not listed here, PayDesc4 for one, stay as they are.
  Object.assign(data.payDesc, {
    PayDesc1: text('刷卡机', 'Card terminal'),
    PayDesc2: text('礼品券', 'Gift voucher'),
    PayDesc3: text('银行转账', 'Bank transfer'),
    PayDesc5: text('团购券', 'Market coupon'),
  })
  seedShifts(data, context)
  seedPrinting(data, context)
  seedMessages(data, context)
  if (trade === 'canyin') {
    for (const { StoreID } of data.stores) {
      // Each store gets its own three rules, because a rule is tied to one StoreID.
      data.feeRules.push(
        { StoreID, FeeType: 1, FeeDesc: text('配送费', 'Delivery'), Fee: 5, RuleType: 1, LEAmount: 60 },
        { StoreID, FeeType: 1, FeeDesc: text('打包费', 'Packaging'), Fee: 1, RuleType: 2, LEAmount: 0 },
        { StoreID, FeeType: 2, FeeDesc: text('打包费', 'Packaging'), Fee: 1, RuleType: 2, LEAmount: 0 },
      )
    }
  }
}

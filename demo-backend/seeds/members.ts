/*
 * Fills a merchant's data with made-up members and what hangs on them: grades, tags, body
 * measurements and reminders. The grades come first, because each member picks one. The members
 * are then made and sorted by the time they joined, and the later steps read that finished list.
 * The functions share the merchant's data, which they change in place, and one random source, so
 * an added or moved draw shifts the values drawn after it.
 */
import type { Member, MerchantData, Trade } from '../model'
import { newID } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { addDays, addMonths } from '../storeTime'
import type { SeedContext } from './context'

/**
 * How many members each trade gets. Two limits rest on these numbers: the odd names need at least
 * 41 members, and the phone numbers abroad last for 320.
 */
const counts: Record<Trade, number> = {
  mei: 260,
  canyin: 140,
  pet: 110,
  qmei: 90,
  lingshou: 160,
  fuzhuang: 100,
  jiaopei: 80,
}

/**
 * The spread turns the long text into surnames of one character; those of two characters stand
 * apart so that they stay whole.
 */
const chinese = {
  surnames: [
    ...'王李张刘陈杨黄赵吴周徐孙马朱胡林郭何高罗郑梁谢宋唐许邓冯韩曹曾彭萧蔡潘田董袁于余叶蒋杜苏魏程吕丁沈任姚卢傅钟',
    '欧阳',
    '司马',
    '上官',
  ],
  given:
    '安然 佳宁 若曦 子涵 雨桐 欣怡 思远 浩然 梓萱 诗琪 明轩 静怡 晓燕 丽娜 伟 强 敏 芳 娟 磊 洋 艳 勇 军 杰 涛 超 秀英 建国 志强 海燕 雪梅 婷婷 俊杰 一鸣 文博 可馨 语嫣 乐瑶 清扬 沐阳 书瑶 晨曦 雅琴 国栋 玉兰'.split(
      ' ',
    ),
}
const english = {
  surnames:
    'Abbott Baker Carver Dawson Ellery Finch Garner Hale Ingram Jarvis Keene Lowell Marsh Nolan Osborn Pruitt Quinn Rhodes Sutter Thorne Underhill Vance Wexler Yates Zeller Alvarez Okoye Nakamura Petrov Haddad'.split(
      ' ',
    ),
  given:
    'Ada Ben Clara Dylan Elise Frank Grace Hugo Iris Jonah Kira Leo Maya Noel Opal Paul Quentin Rosa Silas Tess Uma Victor Wren Xavier Yara Zane Amelia Omar Hana Mateo'.split(
      ' ',
    ),
}

/** Names that a screen must cope with: long, with marks that mean something in a page, or not there at all. */
const unusual = (text: SeedContext['text']) => [
  text('阿卜杜热西提·艾合买提江·买买提', 'Bartholomew Maximilian Featherstonehaugh-Cholmondeley'),
  text('<b>小明</b> & "小红"', '<i>Ann</i> & "Bob" O’Neill'),
  text('李雷$&{name}%20', 'Sam $& {name} %20'),
  '',
]

/**
 * Needs the members to be there already. Categories form a tree of two levels.
 */
function seedTags(data: MerchantData, { random, today, text }: SeedContext) {
  // Returns the new number, so that a call can serve as the parent of another category or as the
  // first argument of tags.
  const category = (CateDesc: string, CateUpNO = '', MemberTagType: 1 | 2 | 3 | 4 = 1, CateTips = '') => {
    const CateNO = newID(data, 'K')
    data.tagCategories.push({ CateNO, CateDesc, CateTips, CateUpNO, MemberTagType })
    return CateNO
  }
  const tags = (CateNO: string, ...names: string[]) =>
    data.tags.push(...names.map((TagDesc) => ({ TagNO: newID(data, 'N'), TagDesc, TagTips: '', CateNO })))

  const person = category(text('基本情况', 'About the customer'), '', 1, text('聊天时顺手记录', 'Noted in passing'))
  tags(
    category(text('职业', 'Work'), person),
    ...text('上班族,自由职业,学生,全职妈妈,已退休', 'Office,Freelance,Student,At home,Retired').split(','),
  )
  tags(
    category(text('来店原因', 'Found us by'), person),
    ...text('朋友介绍,路过,线上看到,老顾客', 'A friend,Walking by,Online,Known for years').split(','),
  )
  // Adds a tip to the tag made last, so this must directly follow the call that ends with the old
  // customers.
  data.tags.at(-1)!.TagTips = text('来店超过三年', 'A customer for more than three years')
  // Types 2, 3 and 4 get no tags of their own. Their category number is kept instead, and stored
  // below as the TagNO of a member's entry, with the value in the memo.
  const anniversary = category(text('纪念日', 'Anniversary'), person, 2)
  const habits = category(text('偏好与禁忌', 'Likes and dislikes'))
  tags(
    category(text('沟通方式', 'Contact'), habits),
    ...text('喜欢聊天,喜欢安静,只发消息,可以电话', 'Talkative,Quiet,Messages only,Calls are fine').split(','),
  )
  const dislikes = category(text('禁忌', 'To avoid'), habits, 3, text('过敏或不喜欢的', 'Allergies and dislikes'))
  const picture = category(text('参考照片', 'Picture'), habits, 4)

  for (const { MemberID } of data.members) {
    // About half the members stay without any tags or values.
    if (random.chance(0.5)) continue
    const some = random.some(data.tags, random.int(1, 5))
    data.memberTags.push(...some.map(({ TagNO }) => ({ MemberID, TagNO, MemberTagMemo: '' })))
    const value = (TagNO: string, MemberTagMemo: string) => data.memberTags.push({ MemberID, TagNO, MemberTagMemo })
    if (random.chance(0.2)) value(anniversary, addDays(today, -random.int(100, 4000)))
    if (random.chance(0.2))
      value(
        dislikes,
        random.pick(text('花生过敏,不喜欢香味,怕冷,赶时间', 'Peanuts,Strong scents,Cold rooms,Waiting').split(',')),
      )
    if (random.chance(0.05)) value(picture, pictureUrl('frame', random.int(0, 35) * 10))
  }
}

/**
 * Gives up to forty members a series of measurements. The numbers in BodyDesc and Body belong
 * together, and 3 is left out of both.
 */
function seedMeasurements(data: MerchantData, { random, today, text }: SeedContext) {
  data.bodyDesc = {
    BodyDesc1: text('体重 (kg)', 'Weight (kg)'),
    BodyDesc2: text('体脂率 (%)', 'Body fat (%)'),
    BodyDesc4: text('腰围 (cm)', 'Waist (cm)'),
    BodyDesc5: text('臀围 (cm)', 'Hips (cm)'),
  }
  for (const { MemberID } of data.members.slice(0, 40)) {
    const weight = random.int(46, 72)
    // Counts down to 0, so a member's rows run from oldest to newest. The shift of up to six days
    // is smaller than the 30-day step and cannot change that order.
    for (let month = random.int(2, 9); month >= 0; month--) {
      // Shrinks towards today, so the values tend to fall. With a weight of 60, month 5 and a draw
      // of 3 it is 2.3, which gives 62.3 kg and a waist of 74; the same draw at month 0 gives 60.3
      // kg.
      const more = month * 0.4 + random.int(0, 8) / 10
      data.measurements.push({
        MemberID,
        ChargeDay: addDays(today, -month * 30 - random.int(0, 6)),
        Body1: (weight + more).toFixed(1),
        Body2: (22 + more).toFixed(1),
        Body4: String(Math.round(weight * 1.2 + more)),
        ...(random.chance(0.8) && { Body5: String(Math.round(weight * 1.55 + more)) }),
      })
    }
  }
}

/**
 * Expects the merchant and its employees to be in the data, as members are assigned to both a
 * store and an employee.
 */
export function seedMembers(data: MerchantData, context: SeedContext) {
  const { random, today, trade, text } = context
  const isChina = data.merchant.RegisterCountry === 'CN'
  const grades = text('普通会员,银卡会员,金卡会员,黑金会员', 'Member,Silver,Gold,Founder').split(',')
  // The order matters: the first grade is the basic one, without dates, and later ones are rarer.
  data.memberGrades = grades.map((GradeDesc) => ({ GradeNO: newID(data, 'V'), GradeDesc }))

  const staff = data.employees.filter(({ Tag }) => !Tag)
  const count = counts[trade]
  const odd = unusual(text)
  for (let index = 0; index < count; index++) {
    const { surnames, given } = isChina ? chinese : english
    const [surname, first] = [random.pick(surnames), random.pick(given)]
    // The power favours recent days: a draw of 0.5 gives 297 days ago instead of 451.
    const joined = addDays(today, -1 - Math.floor(random.next() ** 1.6 * 900))
    // Both come from the same employee, so the member's store fits the person who looks after
    // them.
    const { EmployeeID, StoreID } = random.pick(staff)
    const month = String(random.int(1, 12)).padStart(2, '0')
    // Stops at 28 so that the day exists in February too.
    const day = String(random.int(1, 28)).padStart(2, '0')
    // Picks how many grades are open, then one of those. The first comes up in about 62 per cent
    // of cases, the last in 5.
    const GradeNO = random.pick(data.memberGrades.slice(0, random.pick([1, 1, 2, 3, 4]))).GradeNO
    const limited = GradeNO !== data.memberGrades[0]!.GradeNO
    const number = String(index + 1).padStart(4, '0')
    // The odd names go to indexes 7, 18, 29 and 40; elsewhere the lookup finds nothing, and ??
    // lets the empty name through. Abroad, the prefix changes after 64 members, before the last
    // two digits can repeat: index 100 gets 603 and the ending 01.
    const member: Member = {
      MemberID: newID(data, 'M'),
      PaperNO: '',
      UserName: odd[(index - 7) / 11] ?? (isChina ? surname + first : `${first} ${surname}`),
      NickName: random.chance(0.3) ? text(`${surname}${random.pick(['姐', '哥', '老师', '总'])}`, first) : '',
      // Numbers that nobody has: a test block at home, and the "555-01" ones abroad.
      Mobile: random.chance(0.06)
        ? ''
        : isChina
          ? `1390000${number}`
          : `1${[207, 603, 802, 413, 401][index >> 6]}55501${number.slice(2)}`,
      MemberNO: random.chance(0.6) ? `VIP${number}` : '',
      Mail: isChina ? '' : random.chance(0.7) ? `${first}.${surname}@mail.example`.toLowerCase() : '',
      Birth: random.chance(0.25) ? '' : `${random.int(1958, 2006)}-${month}-${day}`,
      HeadimgUrl: random.chance(0.4) ? pictureUrl('face', random.int(0, 35) * 10) : '',
      Subscribe: isChina && random.chance(0.4) ? 2 : 0,
      StoreID,
      EmployeeID: random.chance(0.2) ? '' : EmployeeID,
      GradeNO,
      GradeBegDate: limited ? joined : '',
      GradeEndDate: limited ? addMonths(joined, 36) : '',
      Points: 0,
      PointsByHand: 0,
      Memo: random.chance(0.15)
        ? random.pick(
            text(
              '老顾客，喜欢靠窗。,对价格敏感。,朋友很多，常介绍新客。',
              'Likes the window seat.,Looks for offers.,Brings friends along.',
            ).split(','),
          )
        : '',
      ChargeDay: joined,
      CreateDate: `${joined} ${String(random.int(10, 20))}:${String(random.int(0, 59)).padStart(2, '0')}:00`,
      plates:
        trade === 'qmei' && random.chance(0.9) ? [`江A${random.some([...'0123456789ABCDEFGH'], 5).join('')}`] : [],
    }
    data.members.push(member)
  }
  // The padded dates sort correctly as text. The numbers were given out before this, so MemberID
  // does not follow the joining order.
  data.members.sort((a, b) => a.CreateDate.localeCompare(b.CreateDate))

  seedTags(data, context)
  // Takes the members from the front of the list, so after the sort these are the ones who joined
  // first.
  if (trade === 'mei') seedMeasurements(data, context)
  // Picks an eighth of the count, 32 of 260, but leaves out members without an employee, as a
  // reminder needs someone to act on it. Dates from ten days back make some of them overdue.
  for (const { MemberID, EmployeeID } of random.some(data.members, Math.floor(count / 8))) {
    if (!EmployeeID) continue
    const RemindMemo = random.pick(
      text(
        '约下次到店,生日送礼,新品到了通知一下',
        'Ask for the next visit,Birthday gift,Tell about new arrivals',
      ).split(','),
    )
    data.reminders.push({ MemberID, EmployeeID, RemindDate: addDays(today, random.int(-10, 20)), RemindMemo })
  }
}

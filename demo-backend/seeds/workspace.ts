/*
 * Fills in the staff's side of the demo: service logs, finished follow-ups, opportunities, daily
 * summaries and disputed credits. It writes straight into `data` and plans nothing on the
 * timeline, so the orders it draws on must already be there. Logs and commission checks are
 * derived from those orders, while the other records start from members, employees and existing
 * follow-ups. The steps share the scene's random source but do not read each other's results.
 */
import { sum } from '../amounts'
import { writePictures } from '@/core/values/percentEscape'
import { SERVICE_LINES } from '../ledger/sales'
import { OPPORTUNITY, ORDER, type Opportunity } from '../model'
import { newID, newPaperNO } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { addDays, addMinutes } from '../storeTime'
import type { Scene } from './timeline'

/** Most visits have their log, written within the hour; the others are owed. */
function seedServiceLogs({ data, random, text, now, trade }: Scene) {
  const memos = text(
    '皮肤偏干，建议两周后再来。|第一次到店，手法要轻一些。|效果很好，客人很满意。|和客人聊了家里的情况，下次继续。',
    'Dry skin, come back in two weeks.|First visit, gentle pressure.|Very pleased with the result.',
  ).split('|')
  const drawing = trade === 'pet' ? 'bone' : trade === 'qmei' ? 'tyre' : 'face'
  // Keys of member and day, so several orders on one day lead to a single log.
  const written = new Set<string>()
  for (const { MemberID, ChargeDay, CreateDate, StoreID, Tag, lines } of data.orders) {
    // Only the first service line counts; the employee credited first on it becomes the writer of
    // the log.
    const [line] = lines.filter(({ Type }) => SERVICE_LINES.includes(Type))
    const at = addMinutes(CreateDate, random.int(20, 90))
    const visit = MemberID + ChargeDay
    // Skips orders without a credited service, unpaid ones, logs that would lie in the future and
    // days already covered. One in five of the remaining is left out as owed. Because the key is
    // stored only after this test, a second order of that day may still bring the log.
    if (!line?.credits.length || Tag !== ORDER.paid || at > now || written.has(visit) || random.chance(0.2)) continue
    written.add(visit)
    const picture = () => writePictures(random.chance(0.5) ? [pictureUrl(drawing, random.int(0, 35) * 10)] : [])
    data.serviceLogs.push({
      MemberID,
      ChargeDay,
      StoreID,
      EmployeeID: line.credits[0]!.EmployeeID,
      Memo: random.pick(memos),
      BeforePic: picture(),
      AfterPic: picture(),
      CreateDate: at,
    })
  }
}

function finishFollowUps({ data, random, today, text }: Scene) {
  for (const followUp of data.followUps) {
    // Follow-ups of today and later stay open, and so do about 15 percent of the past ones, which
    // then appear overdue.
    if (followUp.TrackDate >= today || random.chance(0.15)) continue
    followUp.FinishDate = `${followUp.TrackDate} 16:${random.int(10, 59)}:00`
    followUp.TrackMemo = random.pick(
      text('反馈不错,没有接电话,约了下次到店', 'Feels good,No answer,Booked again').split(','),
    )
    // Only first-day follow-ups that are more than 8 days old get a picture.
    const hasEvidence = followUp.Day === 1 && followUp.TrackDate < addDays(today, -8)
    if (hasEvidence) followUp.Pic = writePictures([pictureUrl('face', followUp.OrderIdx * 70)])
  }
}

/**
 * Repeats serve as weights: three in ten are at 0, two each at 1 and 2, and one each at 3, 4 and
 * 10.
 */
const STAGES = [0, 0, 0, 1, 1, 2, 2, 3, 4, 10] as const

function seedOpportunities({ data, random, text, today, now }: Scene) {
  const [first, second, ...own] = text(
    '升级储值卡,购买疗程,婚礼季,企业团购,转介绍',
    'Bigger card,Session package,Wedding season,Company order,Referral',
  ).split(',')
  const type = (TypeDesc: string, Type: number) => ({ RowID: newID(data, 'J'), TypeDesc, Type, HasDel: 0 as const })
  // The first two types have a Type of their own, 0 and 1; the remaining three share 2.
  data.opportunityTypes = [type(first!, 0), type(second!, 1), ...own.map((name) => type(name, 2))]
  for (const { MemberID, EmployeeID, StoreID } of random.some(data.members, 45)) {
    // Members without an employee are passed over, so fewer than 45 opportunities may result.
    if (!EmployeeID) continue
    const CreateDate = `${addDays(today, -random.int(1, 70))} 11:${random.int(10, 59)}:00`
    const StatusType = random.pick(STAGES)
    // Only stages 0 to 2 have dates, so a status of 3, 4 or 10 counts as having passed all three.
    const reached = Math.min(StatusType, 2)
    // Stages lie 2600 minutes apart, a little under two days. Sorting the date with `now` and
    // taking the first keeps a young opportunity from having a stage in the future. Stages not
    // reached give an empty string.
    const dateOf = (stage: number) => (stage > reached ? '' : [addMinutes(CreateDate, stage * 2600), now].sort()[0]!)
    // The first date that is not empty, from the highest stage down; CreateDate is the fallback.
    const latest = [dateOf(2), dateOf(1), CreateDate].find(Boolean)!
    // The checks fill two boxes per stage in order. With stage 1 reached and two extra there are
    // three: both boxes of stage 0 and the first of stage 1.
    const opportunity: Opportunity = {
      PaperNO: newPaperNO(data, CreateDate),
      MemberID,
      StoreID,
      EmployeeID,
      types: random.some(data.opportunityTypes, random.pick([1, 1, 2])).map(({ RowID }) => RowID),
      StatusType,
      EstimatedAmount: random.int(3, 60) * 100,
      memos: [text('聊到想要更多护理', 'Asked for more'), '', '', '', ''],
      stageDates: [0, 1, 2].map(dateOf),
      checks: Array.from({ length: reached + random.int(0, 2) }, (_, index) => ({
        StatusType: Math.min(reached, Math.floor(index / 2)),
        CheckIndex: index % 2,
        CreateDate: dateOf(Math.min(reached, Math.floor(index / 2))),
      })),
      CreateDate,
      LastUpdateDate: latest,
    }
    if (StatusType === OPPORTUNITY.lost) opportunity.memos[4] = text('预算不够', 'Over budget')
    data.opportunities.push(opportunity)
  }
}

function seedSummaries({ data, random, text, today }: Scene) {
  const captions = text('今日小结,客户反馈,明日计划,需要支持', 'Today,What customers said,Tomorrow,Help needed').split(
    ',',
  )
  // The first three captions are enabled, and only the very first asks for a minimum length.
  data.summaryCaptions = captions.map((Caption, index) => ({
    Caption,
    Enabled: index < 3 ? 1 : 0,
    MinLen: index ? 0 : 5,
  }))
  const contents = text(
    '今天接待顺利，完成了目标。|客人较少，整理了仓库。',
    'A good day, target reached.|Quiet, so we tidied up.',
  ).split('|')
  for (const { EmployeeID, Tag } of data.employees) {
    // Employees with a Tag start at 0 and so write nothing. The others cover the last 20 days up
    // to yesterday, with about 40 percent of the days missing.
    for (let ago = Tag ? 0 : 20; ago > 0; ago--) {
      if (random.chance(0.4)) continue
      const ChargeDay = addDays(today, -ago)
      data.workSummaries.push({
        EmployeeID,
        ChargeDay,
        Content: random.pick(contents),
        Content1: random.chance(0.5) ? text('环境很好', 'They like the place') : '',
        Content2: text('回访老客户', 'Call the regulars'),
        Content3: '',
        LastUpdateTime: `${ChargeDay} 20:${random.int(10, 59)}:00`,
      })
    }
  }
}

/** Credits that a manager changed: some are agreed to, some still wait for an answer. */
function seedCommissionChecks({ data, random }: Scene) {
  // Takes the last six orders with Tag 0 that have a line credited to more than one employee.
  const shared = data.orders
    .filter(({ Tag, lines }) => !Tag && lines.some(({ credits }) => credits.length > 1))
    .slice(-6)
  for (const { PaperNO, CreateDate, lines } of shared) {
    // The filter above guarantees that such a line exists; if there are several, the first is
    // used.
    const line = lines.find(({ credits }) => credits.length > 1)!
    const at = addMinutes(CreateDate, 1)
    // TipAmount is the total of the line, so credits of 30 and 20 give 50. The answers are copies,
    // which leaves the credits of the order as they were.
    data.commissionChecks.push({
      PaperNO: newPaperNO(data, at),
      RelPaperNO: PaperNO,
      OrderIdx: line.Idx,
      TipAmount: sum(...line.credits.map(({ TipAmount }) => TipAmount)),
      CreateDate: at,
      answers: line.credits.map((credit) => ({ ...credit, UpdateFlag: 'U', Tag: random.pick([0, 0, 2, 3]) })),
    })
  }
}

/** What employees write, plan and answer. Runs when the sales are there. */
export function seedWorkspace(scene: Scene) {
  seedServiceLogs(scene)
  finishFollowUps(scene)
  seedOpportunities(scene)
  seedSummaries(scene)
  seedCommissionChecks(scene)
}

/*
 * Builds the member page in one reply, from the member's row, spending, cards and packages, tags,
 * open opportunities and body measurements. The handler finds the member first and fixes the
 * store's current day once, so that the parts which depend on a date agree. Most lists are joined
 * from the books by MemberID, and grants of packages are reduced to rows with a state. The visits
 * of all members are needed too, since a member's class is relative to the others.
 */
import type { MemberDetail } from '@/members/hub/memberDetail'
import { rightsOf } from '../access'
import { openOpportunities } from '../ledger/duties'
import type { Grant, MerchantData } from '../model'
import { answerObject } from '../server'
import { settingOf } from '../settings/settings'
import { employeeName } from '../staff/names'
import { today } from '../storeTime'
import { wordsOf } from '../words'
import { rfmClass, visitsByMember, walletOf } from './figures'
import { findMember, memberRow } from './members'
import { tagCountsOf } from './tags'
import { spendingOf } from './spending'
import { lastDayOf, usesLeft } from './wallet'

/**
 * The eight names follow the order of the letters, so 'C', at place 2, gives 'To encourage'. Both
 * languages must keep that order, and no name may contain a comma.
 */
function rfmText(data: MerchantData, letter: string) {
  const names = wordsOf(data)(
    '高价值忠诚客户,潜力客户,需重点刺激客户,新增客户,需重点唤回客户,一般维护客户,高价值流失客户,流失客户',
    'Loyal,Promising,To encourage,New,To win back,To keep in touch,Almost lost,Lost',
  ).split(',')
  return `${letter} · ${names['ABCDEFGH'.indexOf(letter)]}`
}

function stateOf(data: MerchantData, grant: Grant, day: string) {
  const text = wordsOf(data)
  if (usesLeft(grant, day)) return { Tag: 0, TagDesc: '' }
  // Asks again as of the grant's own last day. With 3 of 5 uses taken and that day past, it has
  // expired; with all 5 taken it is used up, even if its time has run out as well.
  const hadUsesLeft = usesLeft(grant, lastDayOf(grant)) > 0
  return hadUsesLeft ? { Tag: 2, TagDesc: text('已过期', 'Expired') } : { Tag: 1, TagDesc: text('已用完', 'Used up') }
}

/** A package's services or goods. Alternatives share one count, so they make one row. Unlimited uses count as 0. */
function contentRows(data: MerchantData, MemberID: string, ContentType: Grant['ContentType'], day: string) {
  const nameOf = ({ ContentID }: Grant) =>
    ContentType === 2
      ? data.services.find(({ ProjectID }) => ProjectID === ContentID)?.ProjectDesc
      : data.goods.find(({ GoodsID }) => GoodsID === ContentID)?.GoodsDesc
  // Within a group the content is left out of the key, so alternatives fall together; without a
  // group each content keeps a row of its own.
  const keyOf = ({ PaperNO, GroupNO, ContentID }: Grant) => [PaperNO, GroupNO, GroupNO ? '' : ContentID].join()
  const grants = data.packageContents.filter((item) => item.MemberID === MemberID && item.ContentType === ContentType)
  // The map keeps the last grant for a key, and its count and state stand for the whole group.
  // That holds only while alternatives are counted together.
  return Array.from(new Map(grants.map((grant) => [keyOf(grant), grant])), ([key, grant]) => ({
    CardPaperNO: grant.PaperNO,
    name: grants
      .filter((other) => keyOf(other) === key)
      .map(nameOf)
      .join(' / '),
    Number: grant.NumberEnabled ? 0 : grant.Number,
    ConsumeNumber: grant.Used,
    ...stateOf(data, grant, day),
  }))
}

function cardSets(data: MerchantData, MemberID: string, day: string) {
  const { cards, packages, usablePackages } = walletOf(data, MemberID, day)
  // A set keeps the first place of each item, so usable packages lead and the others follow, both
  // in reverse order of the book. This relies on walletOf returning the same objects in both
  // lists; copies would show twice.
  const usableFirst = new Set([...usablePackages.toReversed(), ...packages.toReversed()])
  return {
    $2: Array.from(usableFirst, (item) => ({ ...item, EmployeeName: employeeName(data, item.EmployeeID) })),
    $3: contentRows(data, MemberID, 2, day).map(({ name, ...row }) => ({ ...row, ProjectDesc: name })),
    $4: contentRows(data, MemberID, 1, day).map(({ name, ...row }) => ({ ...row, GoodsDesc: name })),
    $6: cards.map((card) => ({
      ...card,
      Idx: card.CardIdx,
      CardDesc: data.cardProducts.find(({ CardID }) => CardID === card.CardID)?.CardDesc ?? '',
    })),
  }
}

/** The names of the measurements and the member's latest values, as one record. */
function bodyRecord({ bodyDesc, measurements }: MerchantData, MemberID: string) {
  const own = measurements.filter((item) => item.MemberID === MemberID)
  // Sorting is done on the filtered copy, so the book keeps its order. Without any measurement
  // this is an empty record, and every value below becomes ''.
  const latest: Record<string, string | undefined> = {
    ...own.sort((a, b) => a.ChargeDay.localeCompare(b.ChargeDay)).at(-1),
  }
  // A field named `XDesc` gives two entries: `_XDesc` with its name, and `XDesc` with the value
  // measured under `X`.
  return Object.fromEntries(
    Object.entries(bodyDesc).flatMap(([field, name]) => [
      [`_${field}`, name],
      [field, latest[field.replace('Desc', '')] ?? ''],
    ]),
  )
}

answerObject<MemberDetail>('APP_V2MemberDetail', 'staff', (parameters, data, caller) => {
  const member = findMember(data, parameters.MemberID)
  const { MemberID } = member
  const day = today(caller.store)
  const allVisits = visitsByMember(data, day)
  // Undefined for a member who has never bought anything, who then gets an empty class text.
  const visits = allVisits.get(MemberID)
  const { ModifyMemberInfo, ModifyMemberGrade } = rightsOf(caller.employee)
  // Going through the merchant's tags keeps their order and drops ticks whose tag no longer
  // exists.
  const ticked = new Set(data.memberTags.filter((tag) => tag.MemberID === MemberID).map(({ TagNO }) => TagNO))
  const tags = data.tags.filter(({ TagNO }) => ticked.has(TagNO))
  const typeName = (id: string) => data.opportunityTypes.find(({ RowID }) => RowID === id)?.TypeDesc
  return {
    ...memberRow(data, caller, member, visits),
    ...spendingOf(data, MemberID, caller.employee.EmployeeID, day),
    ...cardSets(data, MemberID, day),
    ModifyMemberInfo,
    ModifyMemberGrade,
    SysVersion: settingOf(data, 'SysVersion'),
    BodyDescEnabled: Number(settingOf(data, 'BodyDescEnabled')),
    RFM_ConsumeDesc: visits ? rfmText(data, rfmClass(visits, [...allVisits.values()], day)) : '',
    ...tagCountsOf(data, MemberID),
    $5: openOpportunities(data, {})
      .filter((item) => item.MemberID === MemberID)
      .map(({ types, EmployeeID, EstimatedAmount }) => ({
        OPPTypeDesc: types.map(typeName).join(','),
        EmpUserName: employeeName(data, EmployeeID),
        EstimatedAmount,
      })),
    $8: [bodyRecord(data, MemberID)],
    $9: tags.map(({ TagDesc }) => ({ TagDesc })),
  }
})

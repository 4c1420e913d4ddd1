import type { BalanceChange, GiftUse, PackageUse } from '@/members/cardLogs/cardLogs'
import { isAll, isSame, passes } from '../filters'
import { LINE, type CardMovement, type MemberCard, type MerchantData, type OrderLine, type UseMovement } from '../model'
import { answerQuery, type Parameters } from '../server'
import { employeeName } from '../staff/names'
import { wordsOf } from '../words'

/** The latest movements first. Their place in the book is their `RowID`, so it stays when others are added. */
const entriesOf = <Movement extends CardMovement | UseMovement>(
  book: Movement[],
  belongs: (movement: Movement) => boolean,
) => book.flatMap((movement, index) => (belongs(movement) ? { ...movement, RowID: index + 1 } : [])).reverse()

/** The lines of the order that made a movement. */
const linesOf = ({ orders }: MerchantData, { RelPaperNO }: CardMovement | UseMovement) =>
  orders.find(({ PaperNO }) => PaperNO === RelPaperNO)?.lines ?? []

/** Names those credited with the lines, as the member's history does, or else the movement's own employee. */
function namesOf(data: MerchantData, lines: OrderLine[], { EmployeeID }: CardMovement | UseMovement) {
  const credited = lines.flatMap(({ credits }) => credits.map((credit) => credit.EmployeeID))
  return [...new Set(credited.length ? credited : [EmployeeID])].map((id) => employeeName(data, id)).join(', ')
}

const isCard = (card: Pick<MemberCard, 'MemberID' | 'CardID' | 'CardIdx'>, wanted: Parameters) =>
  isSame(card.MemberID, wanted.MemberID) && isSame(card.CardID, wanted.CardID) && isSame(card.CardIdx, wanted.CardIdx)

answerQuery<BalanceChange>('APP_V2DebitCardConsumeLog', 'staff', (parameters, data) => {
  const text = wordsOf(data)
  const names = {
    1: text('充值', 'Top-up'),
    2: text('消费', 'Redemption'),
    3: text('充值作废', 'Top-up voided'),
    4: text('消费退回', 'Returned to card'),
  }
  // The filter 3 stands for both kinds of voided movements.
  const isWanted = ({ Type }: CardMovement) => isAll(parameters.Type) || isSame(Math.min(Type, 3), parameters.Type)
  // A void is the work of whoever voided the order, not of those who had served.
  const linesBehind = (entry: CardMovement) =>
    linesOf(data, entry).filter(({ Type, CardID, CardAmount }) =>
      entry.Type === 1 ? Type === LINE.topUp : entry.Type === 2 && CardAmount && passes(entry.CardID, CardID),
    )
  return entriesOf(data.cardMovements, (movement) => isCard(movement, parameters) && isWanted(movement)).map(
    (entry) => ({ ...entry, TypeDesc: names[entry.Type], EmpUserName: namesOf(data, linesBehind(entry), entry) }),
  )
})

function listUses(data: MerchantData, belongs: (use: UseMovement) => boolean): PackageUse[] {
  const text = wordsOf(data)
  return entriesOf(data.useMovements, belongs).map((use) => {
    const lines = linesOf(data, use).filter(
      ({ CardPaperNO, RelContentID }) => CardPaperNO === use.PaperNO && RelContentID === use.ContentID,
    )
    return {
      ...use,
      RelContentDesc: lines[0]?.RelContentName ?? '',
      EmpUserName: namesOf(data, lines, use),
      Tag: use.Voided ? 2 : 1,
      TagDesc: use.Voided ? text('已作废', 'Voided') : text('消费', 'Used'),
    }
  })
}

answerQuery<PackageUse>('APP_V2MemberTimesConsumeLog', 'staff', ({ CardPaperNO, MemberID }, data) =>
  listUses(data, (use) => isSame(use.PaperNO, CardPaperNO) && isSame(use.MemberID, MemberID)),
)

answerQuery<GiftUse>('APP_V2DebitCardGiveConsumeLog', 'staff', (parameters, data) => {
  const gifts = data.cardGifts.filter((gift) => isCard(gift, parameters))
  return listUses(data, (use) => gifts.some((gift) => gift.PaperNO === use.PaperNO && gift.ContentID === use.ContentID))
})
